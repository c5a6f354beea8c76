/*
 * Supplies the German button labels for moving through a guide.
 */
import type { Texts } from "..";

export const guides: Texts["guides"] = {
  back: "Zurück",
  next: "Weiter",
  end: "Beenden",
  done: "Fertig",
};
