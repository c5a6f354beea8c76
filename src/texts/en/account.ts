/**
 * Holds the English wording for signing up, signing in, waiting for approval and signing out.
 * `waitingWhy` is one sentence in two pieces, so that something can stand between them; neither
 * piece has a space at the joint. The texts for an ended sign-in, for guests and for waiting users
 * also stand under `account` in app.ts, so a change belongs in both places.
 */
export const account = {
  signUp: "Free sign-up",
  logIn: "Log in",
  ended:
    "Your sign-in has ended. What you add now stays on this device, and goes into your account once you sign in again.",
  local: "Without signing in, the scans that you add are gone when this page is closed.",
  mapAfterApproval: "You can open the bottom map only after your account is approved",
  // The count stands after a colon, so no plural form is needed: 1 gives "scans backed up: 1". The
  // folder is spelled out in the sentence and has to match the one that is written to.
  backup: (scans: number) =>
    `Scans from the tablet are backed up automatically to the folder Download/QLM-zaloha (scans backed up: ${scans}). You can restore them via “Add scans”.`,
  signOut: "Sign out",
  signOutAsk: "Sign out of QLM Rize dur? Scans saved on the tablet stay there.",
  signOutOk: "Sign out",
  guest: "The bottom map opens once you have signed in and your account is approved.",
  guestNext: "Sign in or sign up, then ask the administrator to approve you.",
  waiting: "Your account is waiting for the administrator's approval.",
  waitingNext: "Once you have access, you can open bottom maps and control the boat.",
  approvedOnly: "For approved accounts only",
  approvedOnlyWhy:
    "The bottom map, the sonar, 3D and the autopilot are only for users whom the administrator has approved. Sign up or sign in, then ask the administrator to approve you.",
  register: "Sign up",
  waitingTitle: "Waiting for approval",
  waitingWhy: [
    "Your account",
    "doesn't have access to bottom maps yet. Once the administrator approves it, you can open scans and control the boat.",
  ],
};
