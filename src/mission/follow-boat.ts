/** What the missions do with what the boat tells. One step that fails leaves the others running. */

import { after } from "../base/beat";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { Auto, type BoatPosition } from "../boat/auto";
import { believedPlace } from "../boat/belief";
import { followDriver } from "../boat/driver";
import {
  boatBattery,
  boatChanged,
  boatGreeted,
  boatPosition,
  boatSilent,
  homeConfirmed,
  linkBack,
  linkLost,
  released,
  remotePressed,
  statusCame,
} from "../boat/news";
import { finishStop } from "../boat/unheard-stop";
import { addWay, learnRate } from "./battery";
import { noticeEmergencyReturn } from "./emergency";
import { checkHome, takeConfirmedHome } from "./home";
import { keepWay, takeUpSeen } from "./kept-way";
import { endLoss, followLoss } from "./lost-link";
import { offerRest } from "./mission-store";
import { obeyRemote } from "./remote-presses";
import { logLostLink, logRide } from "./ride-log";
import { followProgress } from "./scan-course";
import { followTrip, noteRelease } from "./trip";
import { watchZones } from "./zones";

const HOME_CHECK = 3000;
/** By then a boat has told its home after the link came up. */
const FIRST_HOME_CHECK = 3500;

let homeChecked = Number.NEGATIVE_INFINITY;
let endFirstCheck = () => {};

export function followBoat(): void {
  linkLost.also(() => {
    endFirstCheck();
    followLoss();
  });
  linkBack.also(() => {
    endFirstCheck();
    endFirstCheck = after(FIRST_HOME_CHECK, () => attempt("home", checkHome));
  });
  boatGreeted.also(endLoss);
  boatPosition.also(followPosition);
  boatBattery.also(learnRate);
  statusCame.also(() => {
    attempt("unheard stop", finishStop);
    attempt("driver", followDriver);
    attempt("trip", followTrip);
    attempt("kept way", keepWay);
    attempt("kept way", takeUpSeen);
    attempt("ride log", logRide);
  });
  boatSilent.also(logLostLink);
  homeConfirmed.also(takeConfirmedHome);
  released.also((release) => attempt("trip", () => noteRelease(release)));
  remotePressed.also(obeyRemote);
  boatChanged.also(offerRest);
}

function followPosition(told: BoatPosition): void {
  const place = believedPlace() ?? told;
  attempt("zones", () => watchZones(place));
  // A simulated battery lasts three times as long: learned from it, a real boat would be called home too late.
  if (told.src === "tcp" && !Auto.simulated) attempt("battery", () => addWay(place));
  const now = steadyNow();
  if (now - homeChecked > HOME_CHECK) {
    homeChecked = now;
    attempt("home", checkHome);
  }
  attempt("emergency return", noticeEmergencyReturn);
  attempt("progress", followProgress);
}
