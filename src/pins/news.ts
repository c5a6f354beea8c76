/** What happens to the angler's spots. */

import { news } from "../base/operation";

/** Others are shown, or what is told of them has changed. */
export const pinsChanged = news();
