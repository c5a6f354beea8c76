/** What happens to the angler's spots. */

import { news } from "../base/operation";

/** Event: other spots are shown, or their details have changed. */
export const pinsChanged = news();
