/** Hands each frame from the boat to the code that reads it. */

import { after } from "../base/beat";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { fmtClockSeconds } from "../base/moments";
import { texts } from "../texts";
import { requestBoatMap } from "./am";
import { Auto, type Release, releases } from "./auto";
import { releaseWords } from "./boat-type";
import { Deframer, type ReceivedFrame } from "./deframer";
import { Command, toHex } from "./frames";
import { rateLink } from "./link-quality";
import { panelMessage } from "./messages";
import { boatBattery, boatChanged, homeConfirmed, released, statusCame, waypointReached } from "./news";
import { Mil } from "./odometer";
import { takePosition } from "./position";
import { RemoteButtons } from "./remote-buttons";
import { keepSonarOn } from "./sonar";
import { notePause } from "./standing";
import { type BoatStatus, isSomewhere, positionAt, readStatus, SHORTEST_STATUS } from "./status";
import { QLMBeep } from "./tones";

/**
 * Pause in ms between the boat's answer to a route frame and the next step of the upload.
 */
const ACKNOWLEDGED = 60;

/**
 * Shared by all chunks of bytes, so what is left of a broken link has to be cleared before the
 * bytes of another one come.
 */
const deframer = new Deframer();
export const forgetHalfFrames = () => deframer.clear();

export function receive(bytes: Uint8Array): void {
  // Each frame has its own `attempt`, so that an error in one is handled apart from those that
  // came with it.
  for (const frame of deframer.take(bytes)) attempt("boat: frame", () => takeFrame(frame));
}

/**
 * Each branch checks the length before its reader touches the bytes; a frame that is too short or
 * has another command is ignored. A waypoint's index has its low byte first: 44 and 1 give 300,
 * and a missing second byte counts as 0.
 */
export function takeFrame({ command, payload }: ReceivedFrame): void {
  const { length } = payload;
  if (command === Command.odometer && length >= 4) Mil.rx(payload);
  else if (command === Command.route) {
    // Held here so that the step can be compared after the pause: it runs only if it is still the
    // one waiting.
    const next = Auto._rq;
    // A stop or another route may have replaced the upload meanwhile.
    if (next) after(ACKNOWLEDGED, () => Auto._rq === next && next());
  } else if (command === Command.waypoint && length) waypointReached(payload[0] + 256 * (payload[1] ?? 0));
  else if (command === Command.home && length >= 8) takeHome(payload);
  else if (command === Command.remoteButton && length >= 4) RemoteButtons.rx(payload);
  else if (command === Command.status && length >= SHORTEST_STATUS) takeStatus(payload);
}

function takeHome(payload: Uint8Array): void {
  const home = positionAt(payload, 0);
  if (!isSomewhere(home)) return;
  // Stored before the event, so that listeners and the map find the new home in `Auto`.
  Auto.homePt = home;
  homeConfirmed(home);
  requestBoatMap();
}

/**
 * The order matters: `Auto` is filled first, then the position is taken, then changes are
 * announced, and `statusCame` comes after them, when its listeners can rely on all of it. The
 * steps run in separate attempts, so that a failing listener doesn't hold up the rest.
 */
function takeStatus(payload: Uint8Array): void {
  const now = steadyNow();
  const { st, lat, lon, ...report } = readStatus(payload);
  // Must be read before `Auto` is overwritten below, or there would be no old status to compare
  // with.
  const before = Auto.st;
  const bat = { ...report.bat, t: Date.now() };
  Object.assign(Auto, { st, bat, _lastHb: now, _hb: toHex(payload.subarray(0, 5)) });
  // The first status after a question gives the round trip. Clearing the mark keeps later ones
  // from being measured against the same question.
  if (Auto._pt) {
    Auto.rtt = now - Auto._pt;
    Auto._pt = 0;
  }
  Auto._rep++;
  rateLink();
  // Filled only while empty, so later statuses don't change it.
  Auto.ledsL ??= st.leds;
  notePause(st.paused, !before);
  if (!Auto.simulated) attempt("boat: battery", () => boatBattery(bat));
  attempt("boat: state", boatChanged);
  attempt("boat: position", () => takePosition(lat, lon, "tcp"));
  noticeChanges(before, st);
  attempt("boat: status", statusCame);
  keepSonarOn();
}

/** Raises events for what has changed. The first status of a connection has nothing to compare with. */
export function noticeChanges(before: BoatStatus | null, now: BoatStatus): void {
  if (!before) return;
  // Only the step from dry to wet resets these counters, not each status that reports water.
  if (now.water && !before.water) Object.assign(Auto, { _sonN: 0, _sonT: 0 });
  for (const release of releases) {
    // A release that stays set in the following statuses is told once; it must have been unset
    // before it can be told again.
    if (now[release] && !before[release]) attempt("boat: release", () => tellReleased(release));
  }
}

export function tellReleased(release: Release): void {
  QLMBeep.play();
  attempt("vibration", () => navigator.vibrate?.([300, 120, 300]));
  const dropped = releaseWords(release, texts.boat.releases);
  // The time with its seconds makes the text differ from that of an earlier release, and
  // `panelMessage` shows only a changed text over the map.
  panelMessage(`✅ ${texts.boat.dropped} ${dropped} (${fmtClockSeconds(Date.now())})`);
  released(release);
  requestBoatMap();
}
