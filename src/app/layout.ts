/** Changes of the page's layout. */

import { news } from "../base/operation";

/** The map and the recorded sonar may have another size than before: their canvases must be fitted to it. */
export const pageRearranged = news();
