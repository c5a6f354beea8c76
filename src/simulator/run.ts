/**
 * The simulator: puts a simulated boat onto the angler's own lake. It replaces the shell's boat interface, so that the rest of
 * the app talks to it as to a real boat, and restores the interface at its end.
 */

import { QDlg } from "../app/dialogs";
import { endLoading, showLoading } from "../app/loading";
import { beginAtScans } from "../automap/begin";
import { after, every } from "../base/beat";
import { sleep } from "../base/breathe";
import { steadyNow } from "../base/clock";
import { query } from "../base/dom";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, type Doing } from "../boat/course";
import { makeBoatFrame } from "../boat/frames";
import { QLMBoat, toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { boatChanged } from "../boat/news";
import { closeLink } from "../boat/shell-boat";
import { endFollowing, endStopping } from "../boat/stop";
import { isAtWork } from "../live/at-work";
import { takeFix } from "../live/intake";
import { takePing } from "../live/pings";
import { stopMeasuring } from "../live/recording";
import { texts } from "../texts";
import { type Answer, answerTo, launched, sail } from "./boat";
import { between, echo, moveFish, simulatedDepth, world, xy } from "./bottom";
import { echoRef, indexRef, loadRef } from "./reference";
import { type FeedItem, Sim } from "./sim";

const TICK = 100;
const ANSWER = 20;
const CONNECTING = 80;
const DISCONNECTING = 50;
const MOST_STEPS = 6;
/** The shell's answer to an attempt that was broken off comes within this time. */
const LAST_ANSWER = 1000;
/** At the water the data come in batches, so many ms apart, and the position is off by as many metres. */
const [SHORTEST_GAP, LONGEST_GAP] = [300, 2500];
const GPS_ERROR = 0.8;

let starting = false;
let endTicking = () => {};
/** The shell's own interfaces, while the simulator replaces them. */
let kept: Pick<Window, "DozirizArer" | "AndroidLive"> = {};

/** Leaves out the method that closes the app, so that nothing offers to close it while the simulator runs. */
const boatLink: BoatLink = {
  connect: () => void after(CONNECTING, () => Auto.simulated && QLMBoat.onConnect(true)),
  disconnect: () => void after(DISCONNECTING, end),
  send: (hex) => rx(hex),
};

export async function start(): Promise<void> {
  if (Auto.simulated || starting) return;
  starting = true;
  try {
    const refusal = await launch();
    if (refusal) void QDlg.alert(refusal);
  } finally {
    starting = false;
  }
}

/** A real boat that is out of reach may still drive or be recorded: STOP and the samples would then be the simulator's. */
function realBoatAtWork(): string | null {
  if (Auto.connected) return texts.simulator.realBoat;
  if (Live.recording && !Live.sim) return texts.simulator.recordingRuns;
  return isAtWork() ? texts.boat.stopByHand : null;
}

/** Returns the reason when there can be no simulation now. */
async function launch(): Promise<string | null> {
  const words = texts.simulator;
  const refusal = realBoatAtWork();
  if (refusal) return refusal;
  showLoading(words.loading);
  const reference = await loadRef();
  endLoading(true);
  await endAttempt();
  // The real boat may have answered meanwhile, and must keep its link.
  const change = realBoatAtWork();
  if (change) return change;

  const first = Sim.ref && reference?.prep.pts[0];
  if (first) {
    AM.origin(first.la, first.lo, true);
    AM.follow = true;
  } else beginAtScans();
  if (!first && !Number.isFinite(AM.lat0)) return words.noPosition;
  const { lat, lon } = first ? { lat: first.la, lon: first.lo } : AM.ll(AM.cx, AM.cy);
  Object.assign(Sim, launched(lat, lon), { lat0: lat, lon0: lon });
  forgetOrders();
  Object.assign(Auto, { simulated: true, pace: Sim.k });
  world();
  indexRef();

  // End the real boat's preview, or it would take the simulated data for its own.
  if (Live.on) void stopMeasuring();
  const { DozirizArer, AndroidLive } = window;
  kept = { DozirizArer, AndroidLive };
  Object.assign(window, { DozirizArer: boatLink, AndroidLive: {} });
  endTicking = every(TICK, step);
  boatChanged();
  Auto.auto = true;
  toggleLink();
  return null;
}

/** Waits for the shell's answer to a running attempt to connect: a later answer would end the simulated link. */
async function endAttempt(): Promise<void> {
  if (Auto._try) closeLink();
  for (let waited = 0; Auto._try && waited < LAST_ANSWER; waited += TICK) {
    await sleep(TICK);
  }
}

export function stop(): void {
  if (Auto.simulated) boatLink.disconnect?.();
}

/** Forgets this boat's mission, hold and STOP, because another boat follows. Returns what this one was doing. */
function forgetOrders(): Doing {
  endStopping();
  Auto.hold = false;
  return Course.isHome();
}

export function end(): void {
  if (!Auto.simulated) return;
  endFollowing(forgetOrders());
  QLMBoat.onConnect(false);
  Object.assign(Auto, { simulated: false, pace: 1 });
  endTicking();
  Object.assign(window, kept);
  boatChanged();
  if (Live.on && Live.sim) void stopMeasuring();
  panelMessage(texts.simulator.ended);
}

/** One frame of the app, as lower-case hexadecimal text. */
export function rx(hex: string): void {
  const [, command, length, ...rest] = (hex.match(/../g) ?? []).map((byte) => Number.parseInt(byte, 16));
  const answer = answerTo(Sim, { command, payload: Uint8Array.from(rest.slice(0, length)) });
  if (answer) send(answer);
}

/** Answers asynchronously, as a real boat does. */
export function send({ command, payload }: Answer): void {
  const text = btoa(String.fromCharCode(...makeBoatFrame(command, payload)));
  after(ANSWER, () => Auto.connected && QLMBoat.rx(text));
}

export function step(): void {
  Sim.k = Number(query<HTMLSelectElement>("#apSimK")?.value) || 10;
  Auto.pace = Sim.k;
  const steps = Math.min(MOST_STEPS, Math.max(1, Math.round(Sim.k / 2)));
  for (let i = 0; i < steps; i++) sub(((TICK / 1000) * Sim.k) / steps);
}

export function sub(seconds: number): void {
  const reached = sail(Sim, seconds);
  if (reached) send(reached);
  if (!Live.on || Sim.sonarOff) return;
  const { lat, lon, spd: speed } = Sim;
  const item: FeedItem = {
    t: Date.now(),
    o: { lat, lon, depth: simulatedDepth(...xy()), temp: 15.4, speed, sats: 12, fix: 1 },
    col: echoRef() ?? echo(),
  };
  moveFish(seconds);
  if (query<HTMLInputElement>("#apSimReal")?.checked) feedLate(item);
  else {
    takeFix(item.o);
    takePing(item.col);
  }
}

/** As at the water: the position is inaccurate, and the data come late, many at once. */
function feedLate(item: FeedItem): void {
  const { o } = item;
  o.lat = Sim.lat + between(-GPS_ERROR, GPS_ERROR) / AM.ky;
  o.lon = Sim.lon + between(-GPS_ERROR, GPS_ERROR) / AM.kx;
  o.sats = 9;
  Sim.q.push(item);
  const now = steadyNow();
  if (now <= Sim.qT) return;
  Sim.qT = now + between(SHORTEST_GAP, LONGEST_GAP);
  for (const late of Sim.q.splice(0)) {
    takeFix(late.o, late.t);
    takePing(late.col, late.t);
  }
}
