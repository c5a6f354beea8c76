/** What other rooms ask of the boat's own map. */

import { operation } from "../base/operation";

/** Warns when there is no connection and the map of this place isn't on the device. */
export const warnWithoutMap = operation("warnWithoutMap", (): void => {});
