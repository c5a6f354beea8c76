import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Kostenlos registrieren",
  logIn: "Anmelden",
  mapAfterApproval: "Die Bodenkarte öffnest du erst, wenn dein Konto freigegeben ist",
  backup: (scans: number) =>
    `Scans vom Tablet werden automatisch im Ordner Download/QLM-zaloha gesichert (gesicherte Scans: ${scans}). Wiederherstellen kannst du sie über „Scans hinzufügen (CSV / ZIP)“.`,
};
