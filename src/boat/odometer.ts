/** The boat's odometer, and the diary of its rides. Each connection is one ride. */

import { ageOf } from "../base/clock";
import { html, nothing, query, render } from "../base/dom";
import { fmtDateTime, fmtShortMoment } from "../base/moments";
import {
  asList,
  asRecord,
  isNumber,
  isRecord,
  keepSpare,
  readJson,
  readText,
  removeKey,
  writeJson,
} from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { figure, kilometres, withComma } from "../base/units";
import { texts } from "../texts";
import { Auto } from "./auto";
import { Command, makeBoatFrame } from "./frames";
import { trySend } from "./shell-boat";

/**
 * Three separate entries: the latest reading, the finished rides, and the ride in progress, which
 * is rewritten at each reading so that `load` can finish it after a restart.
 */
const READING = "qlm-mileage";
const RIDES = "qlm-trips";
const OPEN = "qlm-mtrip";

/**
 * In metres, so 100,000 km. A reading above this is taken for garbage and ignored.
 */
const FARTHEST = 100_000_000;
/**
 * In metres; a shorter ride leaves no entry in the diary.
 */
const SHORTEST_RIDE = 50;
const MOST_RIDES = 200;
const SHOWN_RIDES = 6;
const CURRENT = 60_000;

/**
 * Start and end in epoch ms, and the distance between them in metres.
 */
interface OdometerRide {
  t0: number;
  t1: number;
  d: number;
}

/**
 * Leaves out single malformed rides but keeps the others; null means that the value is no list at
 * all.
 */
const readRides = (value: unknown): OdometerRide[] | null =>
  asList(value)?.filter(
    (ride): ride is OdometerRide =>
      isRecord(ride) && isNumber(ride.t0) && isNumber(ride.t1) && isNumber(ride.d),
  ) ?? null;

export const Mil = {
  /** The reading in metres, and when it came. */
  m: null as number | null,
  t: 0,
  /** Reading and time at the start of the open ride. */
  s0: null as number | null,
  st: 0,
  /** How long the boat has been switched on, and at work, in seconds. */
  on: null as number | null,
  act: null as number | null,
  log: [] as OdometerRide[],

  /** Ends a ride that was still open when the app was closed, at its last reading. */
  load(): void {
    // Must come before `s0` is set, because `readStored` leaves the reading alone while a ride is
    // open. The diary must be there too, since `end` puts the ride in front of it and saves the
    // whole list.
    readStored();
    const { s0, st, m, t } = readJson(OPEN, asRecord, {});
    if (!isNumber(s0) || !isNumber(m)) return;
    Mil.s0 = s0;
    Mil.st = Number(st) || 0;
    // A missing or zero time becomes undefined, so that `end` falls back to the present time.
    Mil.end(m, Number(t) || undefined);
  },

  // Only sends the question. The answer arrives later as a frame and goes to `rx`.
  ask(): void {
    if (Auto.connected) trySend(makeBoatFrame(Command.odometer, [3]));
  },

  // Closes what is still open, then waits: the new ride starts with the first reading that `rx`
  // gets, as the distance at the start isn't known before.
  begin(): void {
    Mil.end();
    Mil.s0 = null;
    Mil.st = 0;
  },

  // Does nothing without an open ride, so it may be called twice. A distance under 50 m, or a
  // negative one after the odometer went back, clears the ride without logging it.
  end(reading?: number, time = Date.now()): void {
    if (Mil.s0 === null) return;
    const d = (reading ?? Mil.m ?? 0) - Mil.s0;
    if (d >= SHORTEST_RIDE) {
      Mil.log = [{ t0: Mil.st, t1: time, d }, ...Mil.log].slice(0, MOST_RIDES);
      // A missing entry or a list may be overwritten. Anything else is first put aside by
      // `keepSpare`; if that fails, nothing is written and the ride stays in memory only.
      const readable = readText(RIDES) === null || readJson(RIDES, asList, null) !== null;
      if (readable || keepSpare(RIDES)) writeJson(RIDES, Mil.log);
    }
    Mil.s0 = null;
    Mil.st = 0;
    // If this entry stayed, the next `load` would log the same ride again.
    removeKey(OPEN);
    Mil.render();
  },

  // The caller must pass at least four bytes, or reading the distance throws. A value out of range
  // returns before anything has changed.
  rx(payload: Uint8Array): void {
    // The payload may be a part of a larger buffer, so the view has to start at its offset.
    const bytes = new DataView(payload.buffer, payload.byteOffset, payload.length);
    const m = bytes.getFloat32(0, true);
    // Written as a negated range so that NaN, which fails both comparisons, is turned away as
    // well.
    if (!(m >= 0 && m <= FARTHEST)) return;
    if (payload.length >= 16) {
      Mil.on = bytes.getUint32(4, true);
      Mil.act = bytes.getUint32(12, true);
    }
    Mil.m = m;
    Mil.t = Date.now();
    // The first reading after `begin` or `end` opens the ride, which therefore starts at 0 m.
    if (Mil.s0 === null) {
      Mil.s0 = m;
      Mil.st = Mil.t;
    }
    const { t, on, act, s0, st } = Mil;
    writeJson(READING, { m, t, on, act });
    writeJson(OPEN, { s0, st, m, t });
    Mil.render();
  },

  /** Metres of today: rides count for the day on which they end. */
  today(): number {
    const today = new Date().toDateString();
    const isToday = (t: number) => new Date(t).toDateString() === today;
    let sum = 0;
    for (const { t1, d } of Mil.log) if (isToday(t1)) sum += d;
    // The open ride has no end yet, so it counts by its start: one begun at 23:30 adds nothing
    // after midnight until it is over.
    if (Mil.s0 !== null && Mil.m !== null && isToday(Mil.st)) sum += Math.max(0, Mil.m - Mil.s0);
    return sum;
  },

  km: (metres: number | null) => (metres === null ? "—" : `${kilometres(metres)} km`),
  hrs: (seconds: number | null) => (seconds === null ? "—" : `${withComma(figure(seconds / 3600, 1))} h`),

  // Without the card on the page nothing is drawn, so `rx` and `end` can call this at any time.
  // The other two elements must exist wherever `#qMil` does.
  render(): void {
    const value = query("#qMil");
    if (!value) return;
    value.textContent = Mil.km(Mil.m);
    render(howOld(), query("#qMilT")!);
    render(Mil.m === null ? nothing : figures(), query("#qMilX")!);
  },
};

/** Keeps the reading while a ride is open: it came from the connected boat. */
function readStored(): void {
  const { m, t, on, act } = readJson(READING, asRecord, {});
  if (isNumber(m) && Mil.s0 === null) {
    Mil.m = m;
    Mil.t = Number(t) || 0;
    // A stored 0 becomes null as well, which hides the row.
    Mil.on = Number(on) || null;
    Mil.act = Number(act) || null;
  }
  Mil.log = readJson(RIDES, readRides, []);
}

function howOld(): string {
  const words = texts.boat.odometer;
  if (Mil.m === null) return words.unknown;
  // Both are needed: after a reconnection, an old reading is still shown with its date until a new
  // one comes.
  if (Auto.connected && ageOf(Mil.t) < CURRENT) return words.current;
  return words.lastRead(fmtDateTime(Mil.t));
}

function figures() {
  const words = texts.boat.odometer;
  // Never below zero, even if the odometer went back during the ride.
  const ride = Mil.s0 === null || Mil.m === null ? 0 : Math.max(0, Mil.m - Mil.s0);
  const row = (label: string, value: string) => html`<div><span>${label}</span> <b>${value}</b></div>`;
  return html`
    ${row(words.ride, Mil.km(ride))} ${row(words.today, Mil.km(Mil.today()))}
    ${Mil.on === null ? nothing : row(words.on, Mil.hrs(Mil.on))}
    ${Mil.act === null ? nothing : row(words.act, Mil.hrs(Mil.act))}
    ${Mil.log.length ? html`<h4>${words.diary}</h4>` : nothing}
    ${Mil.log.slice(0, SHOWN_RIDES).map(({ t0, d }) => row(fmtShortMoment(t0), Mil.km(d)))}
  `;
}

export function setUpOdometer(): void {
  Mil.load();
  Mil.render();
  // When the diary or the reading was changed from elsewhere, memory must follow, or the next
  // `end` would overwrite the stored rides with an outdated list.
  storedChanged.also((keys) => {
    if (!keys.includes(RIDES) && !keys.includes(READING)) return;
    readStored();
    Mil.render();
  });
  query("#qMilB")?.addEventListener("click", () => {
    Mil.ask();
    // Refreshes the age of the figures at once; a reply from the boat draws the card again through
    // `rx`.
    Mil.render();
  });
}
