/** What other rooms ask of the boat's own map. */

import { operation } from "../base/operation";

/** Repaints the boat's own map. */
export const requestBoatMap = operation("requestBoatMap", (): void => {});
/** A notice over the boat's map; empty takes it away. */
export const boatToast = operation("boatToast", (_text: string, _shownFor?: number): void => {});
/** A remark there: it never takes the place of a notice that stays, such as an alarm. */
export const boatRemark = operation("boatRemark", (_text: string, _shownFor: number): void => {});
/** Warns when there is no connection and the map of this place isn't on the device. */
export const warnWithoutMap = operation("warnWithoutMap", (): void => {});
