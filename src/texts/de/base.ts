/*
 * Supplies two German basics, the compass points and the phrase for time gone by.
 */
import type { Texts } from "..";

/**
 * Eight points clockwise from north, 45° apart: index 2 is east (O), 90°.
 */
export const base: Texts["base"] = {
  compass: ["N", "NO", "O", "SO", "S", "SW", "W", "NW"],
  // The span must already be in the dative, as in "2 Tagen".
  ago: (span) => `vor ${span}`,
};
