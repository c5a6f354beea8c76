/** The best known position, for a map without scans. */

import { app } from "../app/state";
import { attempt } from "../base/guard";
import { Live } from "../boat/live";
import { anglersPosition, currentPlace } from "../places/sess";

export interface PlainPosition {
  lat: number;
  lon: number;
}

/**
 * The first source that knows something wins: the angler, the live boat, the middle of the pins,
 * the current place. Null when none does.
 */
export function bestPosition(): PlainPosition | null {
  const here = attempt("position", () => anglersPosition());
  if (here) return here;
  if (Live.on && Live.last && Number.isFinite(Live.last.la)) return { lat: Live.last.la, lon: Live.last.lo };
  const pins = app.currentPins;
  if (pins.length) {
    // Pins at latitudes 48.0 and 48.2 give 48.1. The check of the length above keeps this from
    // dividing by zero.
    const mean = (of: "la" | "lo") => pins.reduce((sum, pin) => sum + pin[of], 0) / pins.length;
    return { lat: mean("la"), lon: mean("lo") };
  }
  const place = currentPlace();
  // Compared with null, not by truth, so that a coordinate of 0 still counts.
  return place?.lat != null && place.lon != null ? { lat: place.lat, lon: place.lon } : null;
}
