/** The frame around each sonar picture, in CSS pixels. */

import { isOn } from "../map/option-values";
import type { EchoPane } from "./state";

/** Below the picture the times, beside it the depths ("14.8 ft" must fit), and beside these one ping alone, the flasher. */
const ECHO_TIME_AXIS_H = 16;
export const ECHO_SCALE_W = 56;
export const ECHO_FLASHER_W = 56;
/** What the view that is locked to the bottom shows, in metres below it. */
export const ECHO_LOCK_RANGE = [-1, 0.5] as const;

/** Width that is kept free beside the picture. */
const echoRightWidth = ({ main }: EchoPane) => ECHO_SCALE_W + (main && isOn("xFlash") ? ECHO_FLASHER_W : 0);

/** Size of the picture in its pane. */
export const pictureWidth = (pane: EchoPane, width: number) => Math.max(10, width - echoRightWidth(pane));
export const pictureHeight = (height: number) => Math.max(40, height - ECHO_TIME_AXIS_H - 2);

/** Colours of small, medium and large fish. */
export const fishColours = ["#ffd43b", "#ff922b", "#e03131"] as const;
