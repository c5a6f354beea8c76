/** What other rooms ask of the missions. */

import { operation } from "../base/operation";

/** Drops the boat's planned area and route. */
export const clearBoatPlan = operation((): void => {});
