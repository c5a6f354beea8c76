import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Registrácia zadarmo",
  logIn: "Prihlásiť sa",
  mapAfterApproval: "Mapu dna otvoríš až po schválení účtu",
  backup: (scans: number) =>
    `Skeny z tabletu sa samy zálohujú do priečinka Download/QLM-zaloha (zálohovaných skenov: ${scans}). Obnovíš ich cez „Pridať skeny (CSV / ZIP)“.`,
};
