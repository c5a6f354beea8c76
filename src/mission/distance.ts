/** How far two places on the water are apart. */

import { distKm } from "../base/geo";
import type { Place } from "./members";

export const kmBetween = (a: Place, b: Place) => distKm([a.lat, a.lon], [b.lat, b.lon]);
export const metresBetween = (a: Place, b: Place) => kmBetween(a, b) * 1000;
