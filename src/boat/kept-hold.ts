/**
 * No status tells that the boat holds its position: only the page knows that has told it to. One that starts anew, after the
 * system has ended it on a locked tablet, remembers that as long as the boat still stands there.
 */

import { ageOf, steadyNow } from "../base/clock";
import { metresBetween } from "../base/geo";
import { asRecord, readJson, removeKey, writeJson } from "../base/store";
import { readPlace } from "../base/stored-places";
import { Auto } from "./auto";
import { believedPlace } from "./belief";
import { boatChanged, statusCame } from "./news";
import { hasStood } from "./standing";

const KEY = "qlm-held";
const KEPT = 3 * 3_600_000;
const NOTE_EVERY = 30_000;
/** It drifts within so many metres, and drives back. */
const DRIFTS = 13;

/** This page knows by itself whether the boat holds its position: it has given it an order, and not to a simulated one. */
let knows = false;
let stopsBefore = 0;
let wasSimulated = false;
/** When that was noted last, by `steadyNow`; null for not at all. An earlier page may have. */
let noted: number | null = Number.NEGATIVE_INFINITY;

export function setUpKeptHold(): void {
  statusCame.also(() => {
    const { simulated, stops } = Auto;
    if (simulated !== wasSimulated) {
      wasSimulated = simulated;
      knows = false;
      stopsBefore = stops;
    }
    if (simulated) return;
    knows ||= Auto.hold || stops > stopsBefore || remember();
    if (knows) noteHold();
  });
}

function noteHold(): void {
  const place = believedPlace();
  if (!Auto.hold) {
    if (noted !== null) removeKey(KEY);
    noted = null;
  } else if (place && steadyNow() - (noted ?? Number.NEGATIVE_INFINITY) > NOTE_EVERY) {
    noted = steadyNow();
    writeJson(KEY, { ...place, t: Date.now() });
  }
}

/** False as long as the boat may still show that it stands there. */
function remember(): boolean {
  const record = readJson(KEY, asRecord, null);
  const held = readPlace(record);
  if (!held || ageOf(Number(record?.t)) > KEPT) return true;
  const place = believedPlace();
  if (!place) return false;
  if (!Auto.st?.water || metresBetween(held, place) > DRIFTS) return true;
  if (!hasStood()) return false;
  Auto.hold = true;
  boatChanged();
  return true;
}
