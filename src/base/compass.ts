/** Directions in the letters of the page's language. */

import { texts } from "../texts";

/** One of eight directions, from degrees clockwise from north; a dash when the degrees aren't known. */
export const compassPoint = (degrees: number) =>
  texts.base.compass[Math.round((((degrees % 360) + 360) % 360) / 45) % 8] ?? "–";
