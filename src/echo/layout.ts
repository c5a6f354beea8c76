/** The frame around each sonar picture, in CSS pixels. */

import { textSize } from "../base/text-size";
import { isOn } from "../map/option-values";
import type { EchoPane } from "./state";

/** The times stand below the picture, the depths beside it ("14.8 ft" must fit), and the flasher beside these. */
const timesHeight = () => 6 + 10 * textSize();
export const depthsWidth = () => 8 + 48 * textSize();
export const ECHO_FLASHER_W = 56;
/** The depths that the view locked to the bottom shows, in metres below the bottom. */
export const ECHO_LOCK_RANGE = [-1, 0.5] as const;

/** Width that is kept free beside the picture. */
const echoRightWidth = ({ main }: EchoPane) => depthsWidth() + (main && isOn("xFlash") ? ECHO_FLASHER_W : 0);

/** Size of the picture in its pane. */
export const pictureWidth = (pane: EchoPane, width: number) => Math.max(10, width - echoRightWidth(pane));
export const pictureHeight = (height: number) => Math.max(40, height - timesHeight() - 2);

/** Colours of small, medium and large fish. */
export const fishColours = ["#ffd43b", "#ff922b", "#e03131"] as const;
