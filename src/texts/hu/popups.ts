/*
 * Holds short Hungarian fragments for map popups.
 */
import type { Texts } from "..";

/**
 * fromSwim already ends in a colon; fromTablet does not.
 */
export const popups: Texts["popups"] = {
  outside: "a mért területen kívül",
  fromSwim: "az állástól:",
  fromTablet: "a tablettől",
  close: "Bezárás",
};
