/*
 * Gives the German wording of the general dialogs and of notices about parts that could not be
 * loaded or changes that could not be stored.
 */
import type { Texts } from "..";

/**
 * partMissing advises trying again with internet, while partOutdated asks for an update, so they
 * are not interchangeable.
 */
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
  partMissing: "Das konnte nicht geladen werden. Versuch es mit Internet noch einmal.",
  partOutdated: "Die App hat eine neue Version. Aktualisiere sie, dann öffnet sich das.",
  storesNothing:
    "Nicht gespeichert: Dieser Browser lässt die App nichts speichern. Du kannst es in seinen Einstellungen erlauben.",
  understood: "Verstanden",
};
