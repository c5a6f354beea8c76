export const account = {
  signUp: "Free sign-up",
  logIn: "Log in",
  ended:
    "Your sign-in has ended. What you add now stays on this device, and goes into your account once you sign in again.",
  local: "Without signing in, the scans that you add are gone when this page is closed.",
  mapAfterApproval: "You can open the bottom map only after your account is approved",
  backup: (scans: number) =>
    `Scans from the tablet are backed up automatically to the folder Download/QLM-zaloha (scans backed up: ${scans}). You can restore them via “Add scans”.`,
};
