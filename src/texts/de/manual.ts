/*
 * Supplies the German title, picture note and buttons of the manual.
 */
import type { Texts } from "..";

export const manual: Texts["manual"] = {
  title: "Anleitung – QLM Rize dur",
  noPicture: "Das Bild lädt, sobald die App einmal mit Internet geöffnet war.",
  back: "← Zurück",
  next: "Weiter →",
  done: "Fertig",
};
