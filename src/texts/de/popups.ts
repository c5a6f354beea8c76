/*
 * Holds the short German phrases shown in map popups around distances and depths.
 */
import type { Texts } from "..";

/**
 * The fromSwim text ends in a colon and fromTablet does not, so the two are not interchangeable
 * beside a number.
 */
export const popups: Texts["popups"] = {
  outside: "außerhalb des gemessenen Bereichs",
  fromSwim: "vom Angelplatz:",
  fromTablet: "vom Tablet",
  close: "Schließen",
};
