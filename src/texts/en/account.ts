export const account = {
  signUp: "Free sign-up",
  logIn: "Log in",
  mapAfterApproval: "You can open the bottom map only after your account is approved",
  backup: (scans: number) =>
    `Scans from the tablet are backed up automatically to the folder Download/QLM-zaloha (scans backed up: ${scans}). You can restore them via “Add scans”.`,
};
