import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Ingyenes regisztráció",
  logIn: "Bejelentkezés",
  ended:
    "A bejelentkezésed lejárt. Amit most hozzáadsz, ezen az eszközön marad, és a fiókodba kerül, amint újra bejelentkezel.",
  local: "Bejelentkezés nélkül a hozzáadott felvételek eltűnnek, amikor bezárod az oldalt.",
  mapAfterApproval: "A fenéktérképet csak a fiókod jóváhagyása után nyithatod meg",
  backup: (scans: number) =>
    `A tablet felvételei maguktól mentésre kerülnek a Download/QLM-zaloha mappába (mentett felvételek: ${scans}). Itt állíthatod vissza őket: „Felvételek hozzáadása (CSV / ZIP)”.`,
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
