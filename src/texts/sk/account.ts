import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Registrácia zadarmo",
  logIn: "Prihlásiť sa",
  ended:
    "Tvoje prihlásenie vypršalo. Čo teraz pridáš, ostane v tomto zariadení a do účtu sa uloží, keď sa znova prihlásiš.",
  local: "Bez prihlásenia skeny, ktoré pridáš, po zatvorení stránky zmiznú.",
  mapAfterApproval: "Mapu dna otvoríš až po schválení účtu",
  backup: (scans: number) =>
    `Skeny z tabletu sa samy zálohujú do priečinka Download/QLM-zaloha (zálohovaných skenov: ${scans}). Obnovíš ich cez „Pridať skeny (CSV / ZIP)“.`,
};
