/**
 * The large objects that several rooms build together: each is created here once, with what is known before its room has
 * filled it in. Everybody reads them at the moment of use.
 */

import { AM, type TabletFix } from "../automap/am";
import { Auto } from "../boat/auto";
import { Live } from "../live/live";
import { Go } from "../mission/members";

export { AM, Auto, Go, Live, type TabletFix };

/** The page must not go away by itself now: the user may need STOP at any moment. */
export const isAtWork = () => Auto.connected || Auto.scanning || Live.on;
