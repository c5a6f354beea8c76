/** What the angler draws and chooses on the boat's map. The area of a scan lies in `Auto.rect`. */

import type { LatLon } from "../base/geo";
import type { GoTarget } from "./course";

export type EditorMode = "area" | "poly" | "route" | "zone" | "back" | "goto" | "home";

/** The editor of the boat's map: one mode at a time, null for none. */
export const Ed = {
  mode: null as EditorMode | null,
  /** The corners or points being drawn, and the home being placed. */
  pts: null as LatLon[] | null,
  home: null as LatLon | null,
  /** The selected corner, −1 for none, and how far the stripes of a polygon are turned, in radians. */
  _sel: -1,
  th: 0,
};

/** Where the boat is to be sent; a trip under way has its own target. */
export const Go = {
  target: null as GoTarget | null,
};
