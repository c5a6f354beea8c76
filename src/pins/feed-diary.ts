/** When, where and how deep the boat dropped its bait: the two latest feedings, with the trips to pins among them. */

import { app } from "../app/state";
import { timeInOrder } from "../base/clock";
import { distKm, type StoredPoint } from "../base/geo";
import { attempt } from "../base/guard";
import {
  asList,
  isNumber,
  isRecord,
  keepSpare,
  readJson,
  readText,
  writeFlag,
  writeJson,
} from "../base/store";
import { isLatitude, isLongitude } from "../base/stored-positions";
import { requestBoatMap } from "../boat/am";
import { Auto, type Release, releases } from "../boat/auto";
import { Course } from "../boat/course";
import { Live } from "../boat/live";
import { texts } from "../texts";
import { pinDepthAt, pinLabel, savePins } from "./store";

interface FeedRecord {
  t: number;
  k: Release;
  la: number;
  lo: number;
  d: number | null;
  note: string;
}

interface FeedEvent {
  t: number;
  la: number;
  lo: number;
  d: number | null;
  note: string;
  k: Set<Release>;
}

export interface Feeding extends FeedEvent {
  /** From the diary, or from a trip to a pin. */
  src: "feed" | "go";
  /** Index of the pin there, −1 for none. Feedings without a pin are numbered in `no`. */
  pin: number;
  no: number;
}

interface FedSpot {
  la: number;
  lo: number;
  pin: number;
  no: number;
}

/** Releases belong together within this time and distance from the first one. */
const EVENT_TIME = 20_000;
const NEAR = 8;
const SAME_SPOT = 5;
const TRIP_TIME = 30 * 60_000;
const KEPT = 2;

export const metres = (a: StoredPoint, b: StoredPoint) => distKm([a.la, a.lo], [b.la, b.lo]) * 1000;
const together = (a: StoredPoint & { t: number }, b: StoredPoint & { t: number }) =>
  Math.abs(a.t - b.t) < EVENT_TIME && metres(a, b) < NEAR;

const orderOf = ({ t }: { t: number }) => timeInOrder(t);

/** Reads a stored entry; empty when its time, position or release is missing. */
function readEntry(value: unknown): FeedRecord[] {
  if (!isRecord(value)) return [];
  const { t, la, lo, d, note } = value;
  const k = releases.find((release) => release === value.k);
  if (!k || !isNumber(t) || !isLatitude(la) || !isLongitude(lo)) return [];
  return [{ ...value, t, k, la, lo, d: isNumber(d) ? d : null, note: String(note ?? "") }];
}

/** Cached, because the boat's map reads it in every frame; null when outdated. */
let shown: readonly Feeding[] | null = null;

export const FeedDiary = {
  k: "qlm-feedlog",

  on: () => readText("qlm-feedon") !== "0",
  set(on: boolean): boolean {
    FeedDiary.changed();
    return writeFlag("qlm-feedon", on);
  },

  get: (): FeedRecord[] => readJson<unknown[]>(FeedDiary.k, asList, []).flatMap(readEntry),
  put(list: FeedRecord[]): boolean {
    FeedDiary.changed();
    const readable = readText(FeedDiary.k) === null || readJson(FeedDiary.k, asList, null) !== null;
    return (readable || keepSpare(FeedDiary.k)) && writeJson(FeedDiary.k, FeedDiary.trim(list));
  },

  /** The records of the two feedings that were begun last. */
  trim(list: FeedRecord[]): FeedRecord[] {
    const events: FeedRecord[][] = [];
    for (const record of list.toSorted((a, b) => orderOf(a) - orderOf(b))) {
      const event = events.find(([first]) => together(first, record));
      if (event) event.push(record);
      else events.push([record]);
    }
    return events.slice(-KEPT).flat();
  },

  /**
   * Records one release. It must never throw, because it runs inside the handling of the boat's status. A release on the
   * bank, or by a simulated boat, is no feeding.
   */
  add(k: Release): void {
    const { boat, st, simulated } = Auto;
    if (!boat || st?.water === false || simulated) return;
    const at = { la: boat.lat, lo: boat.lon };
    attempt("feeding diary", () => note(k, at));
    attempt("spot's last feeding", () => noteAtPin(k, at));
  },

  events(): FeedEvent[] {
    const events: FeedEvent[] = [];
    for (const record of FeedDiary.get()) {
      const event = events.find((first) => together(first, record));
      if (event) event.k.add(record.k);
      else events.push({ ...record, k: new Set([record.k]) });
    }
    return events;
  },

  /** The latest feedings, the newest first. */
  last2(): Feeding[] {
    const all: Feeding[] = FeedDiary.events().map((event) => ({ ...event, src: "feed", pin: -1, no: 0 }));
    for (const pin of app.currentPins) {
      const { go } = pin;
      const t = go?.t;
      const ordered = releases.filter((release) => go?.[release]);
      // The trip was stopped before it dropped anything.
      if (ordered.length && go?.fed?.length === 0) continue;
      if (!t || all.some((entry) => Math.abs(entry.t - t) < TRIP_TIME && metres(entry, pin) < NEAR)) continue;
      const k = new Set(go?.fed ?? ordered);
      all.push({ t, la: pin.la, lo: pin.lo, d: null, note: "", k, src: "go", pin: -1, no: 0 });
    }
    const last = all.toSorted((a, b) => orderOf(b) - orderOf(a)).slice(0, KEPT);
    numberSpots(last);
    return last;
  },

  /**
   * For the boat's map: the latest feedings while the diary is on, one for each pin. The newest comes last, so that it
   * is drawn on top. Cached until the next change.
   */
  shown: (): readonly Feeding[] => {
    const isNewest = ({ pin }: Feeding, i: number, all: Feeding[]) =>
      pin < 0 || all.findIndex((other) => other.pin === pin) === i;
    shown ??= FeedDiary.on() ? FeedDiary.last2().filter(isNewest).toReversed() : [];
    return shown;
  },

  /** The diary or a pin has changed. */
  changed(): void {
    shown = null;
  },

  /** The positions in the diary, in the order in which they were first used. */
  spots(): FedSpot[] {
    const spots: FedSpot[] = [];
    for (const { la, lo } of FeedDiary.get()) {
      if (!spots.some((spot) => metres(spot, { la, lo }) < SAME_SPOT)) spots.push({ la, lo, pin: -1, no: 0 });
    }
    numberSpots(spots);
    return spots;
  },

  /** Index of the nearest pin there, −1 for none. */
  pinAt(la: number, lo: number): number {
    let nearest = -1;
    let least = NEAR;
    app.currentPins.forEach((pin, i) => {
      const distance = metres(pin, { la, lo });
      if (distance < least) {
        least = distance;
        nearest = i;
      }
    });
    return nearest;
  },

  where(la: number, lo: number): string {
    const i = FeedDiary.pinAt(la, lo);
    if (i >= 0) return `${i + 1}. ${pinLabel(app.currentPins[i], i)}`;
    const spot = FeedDiary.spots().find((other) => other.pin < 0 && metres(other, { la, lo }) < SAME_SPOT);
    return texts.pins.diary.blind + (spot ? ` V${spot.no}` : "");
  },

  ago(t: number): string {
    const minutes = Math.max(0, Date.now() - t) / 60_000;
    if (minutes < 60) return `${Math.round(minutes)} min`;
    return minutes < 2880 ? `${Math.round(minutes / 60)} h` : `${Math.round(minutes / 1440)} d`;
  },

  /** Removes one feeding: its records, and the time of a pin's trip that counts as this feeding. True when a pin has changed. */
  remove(entry: FeedEvent): boolean {
    FeedDiary.put(FeedDiary.get().filter((record) => !together(entry, record)));
    let changed = false;
    for (const { go, ...pin } of app.currentPins) {
      if (!go?.t || metres(pin, entry) >= NEAR || Math.abs(go.t - entry.t) >= TRIP_TIME) continue;
      delete go.t;
      delete go.fed;
      changed = true;
    }
    return changed;
  },
};

/** The spot itself keeps what was released there, also when the diary is off or has newer feedings. */
function noteAtPin(k: Release, at: StoredPoint): void {
  const near = app.currentPins.filter((pin) => pin.go && metres(pin, at) < NEAR);
  const pin = near.find((other) => other === Course.trip?.t.pin) ?? near[0];
  if (!pin?.go) return;
  const t = Date.now();
  const { t: before = 0, fed = [] } = pin.go;
  const isSame = Math.abs(t - before) < EVENT_TIME;
  pin.go = { ...pin.go, t: isSame ? before : t, fed: isSame ? [...fed, k] : [k] };
  savePins();
}

function numberSpots(list: FedSpot[]): void {
  let no = 0;
  for (const entry of list) {
    entry.pin = FeedDiary.pinAt(entry.la, entry.lo);
    if (entry.pin < 0) entry.no = ++no;
  }
}

function note(k: Release, at: StoredPoint): void {
  if (!FeedDiary.on()) return;
  const live = Live.on ? Live.last?.d : undefined;
  const depth = isNumber(live) ? live : pinDepthAt(at.la, at.lo);
  const i = app.currentPins.findIndex((pin) => metres(pin, at) < NEAR);
  const pinNote = i < 0 ? "" : `${app.currentPins[i].note || texts.pins.spot} ${i + 1}`;
  const record: FeedRecord = {
    t: Date.now(),
    k,
    ...at,
    d: depth ? Math.round(depth * 100) / 100 : null,
    note: pinNote || (Course.trip?.t.note ?? ""),
  };
  FeedDiary.put([...FeedDiary.get(), record]);
  requestBoatMap();
}
