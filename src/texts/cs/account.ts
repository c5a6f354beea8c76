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
};
