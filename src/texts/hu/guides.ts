/*
 * Labels the buttons that step through a guide in Hungarian, as fixed strings.
 */
import type { Texts } from "..";

export const guides: Texts["guides"] = {
  back: "Vissza",
  next: "Tovább",
  end: "Vége",
  done: "Kész",
};
