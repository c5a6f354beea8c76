import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Registrace zdarma",
  logIn: "Přihlásit se",
  ended:
    "Tvoje přihlášení vypršelo. Co teď přidáš, zůstane v tomto zařízení a do účtu se uloží, až se znovu přihlásíš.",
  local: "Bez přihlášení skeny, které přidáš, po zavření stránky zmizí.",
  mapAfterApproval: "Mapu dna otevřeš až po schválení účtu",
  backup: (scans: number) =>
    `Skeny z tabletu se samy zálohují do složky Download/QLM-zaloha (zálohovaných skenů: ${scans}). Obnovíš je přes „Přidat skeny (CSV / ZIP)“.`,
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
