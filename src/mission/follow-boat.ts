/** Connects the missions to the boat's events. */

import { after } from "../base/beat";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { followDriver } from "../boat/driver";
import {
  boatBattery,
  boatChanged,
  boatGreeted,
  boatPosition,
  boatSilent,
  boatStopped,
  homeConfirmed,
  linkBack,
  linkLost,
  released,
  remotePressed,
  scanStopped,
  statusCame,
} from "../boat/news";
import { finishStop } from "../boat/unheard-stop";
import { noticeArrival } from "./arrival";
import { addWay, learnRate } from "./battery";
import { noticeEmergencyReturn } from "./emergency";
import { checkHome, takeConfirmedHome } from "./home";
import { keepStop, keepWay, takeUpSeen } from "./kept-way";
import { endLoss, followLoss } from "./lost-link";
import { offerRest } from "./mission-store";
import { obeyRemote } from "./remote-presses";
import { logLostLink, logRide } from "./ride-log";
import { followProgress } from "./scan-course";
import { noticeEnd } from "./scan-run";
import { followTrip, noteRelease } from "./trip";
import { watchZones } from "./zones";

const HOME_CHECK = 3000;
/** So many ms after the link came up the boat has reported its home. */
const FIRST_HOME_CHECK = 3500;

/** Need only the boat's position: while the link is lost they follow that of the live feed. */
const positionSteps = [watchZones, noticeArrival, noticeEnd, followProgress];
/** Run after each status in this order. `followDriver` comes first: the others ask who steers the boat. */
const steps = [
  ...[followDriver, finishStop, noticeEmergencyReturn],
  ...positionSteps,
  ...[followTrip, keepWay, takeUpSeen, checkHomeAgain, measureWay, logRide],
];

export function followBoat(): void {
  let endFirstCheck = () => {};
  linkLost.also(() => {
    endFirstCheck();
    followLoss();
  });
  linkBack.also(() => {
    endFirstCheck();
    endFirstCheck = after(FIRST_HOME_CHECK, () => attempt("home", checkHome));
  });
  boatGreeted.also(endLoss);
  boatBattery.also(learnRate);
  for (const step of steps) statusCame.also(step);
  for (const step of positionSteps) boatPosition.also(() => Auto.connected || step());
  boatSilent.also(logLostLink);
  homeConfirmed.also(takeConfirmedHome);
  released.also((release) => attempt("trip", () => noteRelease(release)));
  remotePressed.also(obeyRemote);
  boatChanged.also(offerRest);
  for (const stop of [boatStopped, scanStopped]) stop.also(keepStop);
}

let homeChecked = Number.NEGATIVE_INFINITY;

function checkHomeAgain(): void {
  const now = steadyNow();
  if (now - homeChecked <= HOME_CHECK) return;
  homeChecked = now;
  checkHome();
}

/** Skips a simulated boat: its battery lasts three times as long, and a real one would be called home too late. */
function measureWay(): void {
  const position = believedPosition();
  if (position && !Auto.simulated) addWay(position);
}
