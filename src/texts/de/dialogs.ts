import type { Texts } from "..";

export const dialogs: Texts["dialogs"] = {
  cancel: "Abbrechen",
  save: "Speichern",
  remove: "Löschen",
  yes: "Ja",
  closeMessage: "Meldung schließen",
  enterValue: "Wert eingeben",
  notice: "Wichtiger Hinweis",
  sure: "Bist du sicher?",
  confirm: "Aktion bestätigen",
  partMissing: "Das konnte nicht geladen werden. Versuche es mit Internet noch einmal.",
  storesNothing:
    "Nicht gespeichert: Dieser Browser lässt die App nichts speichern. Du kannst es in seinen Einstellungen erlauben.",
};
