import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Registrace zdarma",
  logIn: "Přihlásit se",
  mapAfterApproval: "Mapu dna otevřeš až po schválení účtu",
  backup: (scans: number) =>
    `Skeny z tabletu se samy zálohují do složky Download/QLM-zaloha (zálohovaných skenů: ${scans}). Obnovíš je přes „Přidat skeny (CSV / ZIP)“.`,
};
