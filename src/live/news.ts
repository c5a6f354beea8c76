/** What the live recorder tells, and the paintings of its sonar that go together. */

import { news } from "../base/operation";

/** A measurement begins: `Live` says which kind. Whoever keeps something of the last one clears it here. */
export const measurementBegins = news();
/** A measurement has ended; what it recorded is being saved. */
export const measurementEnded = news();
/** The picture shows another time: `Live.eoff`. */
export const echoScrolled = news();
/** A recording has taken over what an earlier one had measured. */
export const recordingContinued = news();
/** What was recorded is a scan of this device. */
export const recordingSaved = news();
/** Paints the live sonar again from what it has shown. */
export const redrawLiveEcho = news();
