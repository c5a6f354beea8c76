/** What the files of the live sonar, and other rooms, ask of it. */

import { news, operation } from "../base/operation";

/** A measurement begins: `Live` says which kind. Whoever keeps something of the last one clears it here. */
export const measurementBegins = news();
/** A measurement has ended; what it recorded is being saved. */
export const measurementEnded = news();
/** The picture shows another time: `Live.eoff`. */
export const echoScrolled = news();
/** What the recording of the scan lacks that is under way or has just ended, in words for the angler; empty when nothing. */
export const whatScanLacks = operation("whatScanLacks", (): string => "");
/** Shows the latest figures in a moment. */
export const renderLivePanel = operation("renderLivePanel", (): void => {});
/** Paints the live sonar again from what it has shown. */
export const redrawLiveEcho = operation("redrawLiveEcho", (): void => {});
