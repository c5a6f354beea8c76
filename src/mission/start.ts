/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpBattery } from "./battery";
import { setUpEditor } from "./editor";
import { followBoat } from "./follow-boat";
import { setUpGuard } from "./guard";
import { setUpPlan } from "./plan";
import { setUpResume } from "./resume";
import { setUpRideLog } from "./ride-log";
import { setUpProgress } from "./scan-course";
import { setUpScanStart } from "./scan-start";
import { setUpSpotTrips } from "./spot-trips";
import { setUpBoatTrips } from "./trip";
import { setUpTripDialog } from "./trip-dialog";
import { setUpWayHomeControls } from "./way-home-controls";
import { setUpZones } from "./zones";
import { setUpZonesDialog } from "./zones-dialog";

export const mission: SetUpSteps = [
  ["battery", setUpBattery],
  ["zones", setUpZones],
  ["list of zones", setUpZonesDialog],
  ["ways home", setUpWayHomeControls],
  ["plan", setUpPlan],
  ["trips", setUpBoatTrips],
  ["trips' dialog", setUpTripDialog],
  ["trips to spots", setUpSpotTrips],
  ["editor", setUpEditor],
  ["orders", setUpScanStart],
  ["progress", setUpProgress],
  ["unfinished one", setUpResume],
  ["ride log", setUpRideLog],
  ["watchdog", setUpGuard],
  ["what the boat tells", followBoat],
];
