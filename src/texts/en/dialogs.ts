export const dialogs = {
  cancel: "Cancel",
  save: "Save",
  remove: "Delete",
  yes: "Yes",
  closeMessage: "Close message",
  enterValue: "Enter a value",
  notice: "Important notice",
  sure: "Are you sure?",
  confirm: "Confirm action",
  partMissing: "This could not be loaded. Try again with internet.",
};
