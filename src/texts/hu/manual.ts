/*
 * Labels the manual and its page buttons in Hungarian, with a notice for pictures not yet loaded.
 */
import type { Texts } from "..";

export const manual: Texts["manual"] = {
  title: "Útmutató – QLM Rize dur",
  noPicture: "A kép akkor töltődik be, ha az appot egyszer internettel nyitod meg.",
  back: "← Vissza",
  next: "Tovább →",
  done: "Kész",
};
