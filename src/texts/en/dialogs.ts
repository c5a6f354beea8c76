/**
 * Holds the English button labels and general messages of the dialogs. The same wording stands in
 * app.ts, partly under `dialogs` there, so edit both.
 */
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
  partOutdated: "The app has a new version. Refresh it, then this will open.",
  storesNothing:
    "Not saved: this browser doesn't let the app store anything. You can allow it in the browser's settings.",
  understood: "Got it",
};
