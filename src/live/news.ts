/** Events of the live recorder, and the repaint that all its sonar pictures share. */

import { news } from "../base/operation";

/** A measurement begins: `Live` says which kind. Listeners clear what they keep of the last one. */
export const measurementBegins = news();
/** A measurement has ended; what it recorded is being saved. */
export const measurementEnded = news();
/** The angler has scrolled the sonar's picture to another time: `Live.eoff`. */
export const echoScrolled = news();
/** A recording has begun, and knows its key: that of the earlier one whose samples it has taken over, or a new one. */
export const recordingBegun = news();
/** A recording was saved as a scan of this device. */
export const recordingSaved = news();
/** Paints the live sonar again from what it has shown. */
export const redrawLiveEcho = news();
