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
};
