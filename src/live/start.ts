/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpAtWork } from "./at-work";
import { setUpLiveBuild } from "./build";
import { setUpCutOffRecordings } from "./cut-off";
import { setUpDepthGauge } from "./depth-gauge";
import { setUpDownscan } from "./downscan";
import { setUpEchogram } from "./echogram";
import { setUpEchogramGestures } from "./echogram-gestures";
import { setUpIntake } from "./intake";
import { setUpJoinMode } from "./join-mode";
import { setUpLive3d } from "./model-switch";
import { setUpOldScans } from "./old-scans";
import { setUpPacketStats } from "./packet-stats";
import { setUpLivePanel } from "./panel";
import { setUpPings } from "./pings";
import { setUpRecording } from "./recording";
import { setUpScanRecording } from "./scan-recording";
import { setUpUnsaved } from "./unsaved";
import { measureWithBoat } from "./with-boat";

/**
 * Pairs of a label and a function that is handed over uncalled: loading this list sets up nothing
 * yet. A new part of the folder needs its entry here, or its timers and handlers aren't registered
 * by this list. Without `setUpScanRecording`, for example, the check each second that lets a
 * scan's recording go on would be missing, and without `setUpUnsaved` the new try every 60 seconds
 * for recordings that found no space.
 */
export const live: SetUpSteps = [
  ["leaving: the boat", setUpAtWork],
  ["pings", setUpPings],
  ["picture", setUpEchogram],
  ["gestures", setUpEchogramGestures],
  ["downscan", setUpDownscan],
  ["panel", setUpLivePanel],
  ["gauge", setUpDepthGauge],
  ["3-D model", setUpLive3d],
  ["feed", setUpIntake],
  ["diagnosis", setUpPacketStats],
  ["same day", setUpJoinMode],
  ["recording", setUpRecording],
  ["unsaved recordings", setUpUnsaved],
  ["recording of a scan", setUpScanRecording],
  ["with the boat", measureWithBoat],
  ["map", setUpLiveBuild],
  ["old recordings", setUpOldScans],
  ["cut-off recordings", setUpCutOffRecordings],
];
