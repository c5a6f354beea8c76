/** The map and the recorded sonar share the page with much else. */

import { news } from "../base/operation";

/** They may have more room than before, or less: whoever stands there fits in. */
export const pageRearranged = news();
