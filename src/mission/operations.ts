/** What other rooms ask of the missions. */

import type { LatLon } from "../base/geo";
import { operation } from "../base/operation";

/** Leaves the editor of areas, routes and targets: what is being drawn there is dropped. */
export const leaveEditor = operation("leaveEditor", (): void => {});
/** Somebody is drawing there. */
export const isDrawing = operation("isDrawing", (): boolean => false);
/** Drops the boat's planned area and route. */
export const clearBoatPlan = operation("clearBoatPlan", (): void => {});
/** The saved home of the boat that is nearest to a place, within so many kilometres. */
export const savedHomeNear = operation(
  "savedHomeNear",
  (_place: { lat: number; lon: number }, _km: number): { lat: number; lon: number } | null => null,
);
/** The areas that the boat must not enter, each by its corners. */
export const noGoZones = operation("noGoZones", (): readonly { pts: readonly LatLon[] }[] => []);
