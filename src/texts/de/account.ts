import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Kostenlos registrieren",
  logIn: "Anmelden",
  ended:
    "Deine Anmeldung ist abgelaufen. Was du jetzt hinzufügst, bleibt auf diesem Gerät und kommt in dein Konto, sobald du dich wieder anmeldest.",
  local: "Ohne Anmeldung sind hinzugefügte Scans weg, sobald du diese Seite schließt.",
  mapAfterApproval: "Die Bodenkarte öffnest du erst, wenn dein Konto freigegeben ist",
  backup: (scans: number) =>
    `Scans vom Tablet werden automatisch im Ordner Download/QLM-zaloha gesichert (gesicherte Scans: ${scans}). Wiederherstellen kannst du sie über „Scans hinzufügen (CSV / ZIP)“.`,
  signOut: "Sign out",
  signOutAsk: "Sign out of QLM Rize dur? Scans saved on the tablet stay there.",
  signOutOk: "Sign out",
  guest: "The bottom map opens once you have signed in and your account is approved.",
  guestNext: "Sign in or sign up, then ask the administrator to approve you.",
  waiting: "Your account is waiting for the administrator's approval.",
  waitingNext: "Once you have access, you can open bottom maps and control the boat.",
  approvedOnly: "For approved accounts only",
  approvedOnlyWhy:
    "Only users approved by the administrator can use the bottom map, sonar, 3D and the autopilot. Sign up or sign in, then ask the administrator to approve you.",
  register: "Sign up",
  waitingTitle: "Waiting for approval",
  waitingWhy: [
    "Your account",
    "has no access to bottom maps yet. Once the administrator approves it, you can open scans and control the boat.",
  ],
};
