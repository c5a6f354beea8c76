/**
 * The point that the boat comes home to. The boat keeps it itself; the app writes it there, by the angler's hand or by
 * itself, and remembers one for each place on the shore.
 */

import { QDlg } from "../app/dialogs";
import { Tablet } from "../app/tablet";
import { steadyNow } from "../base/clock";
import { kmBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { asList, isNumber, isRecord, keepSpare, readJson, writeJson } from "../base/store";
import { coordinates } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Command, makeBoatFrame, positionBytes } from "../boat/frames";
import { boatToast, panelMessage } from "../boat/messages";
import { trySend } from "../boat/shell-boat";
import { Sim } from "../boat/simulator/sim";
import { tellUnlessStored } from "../places/sess";
import { texts } from "../texts";
import { Go, Guard, Home, type HomeReason, type Place } from "./members";
import { savedHomeNear } from "./operations";
import { readPlace, readWhole } from "./stored-places";

const KEY = "qlm-homes";
/** How far the homes of two places are apart at least, in km. */
const APART = 0.06;
/** Within so many km two homes are the same, or the boat lies beside the tablet. */
const SAME = 0.01;
const QUERY_AFTER = 600;
/** By then a boat has told a home that it took. */
const CONFIRMED = 3000;
const QUERY_EVERY = 15_000;
const SAVED_EVERY = 15_000;
const NEW_EVERY = 8000;
/** An older fix of the tablet may come from another shore. */
const FRESH_FIX = 60_000;
/** The boat's home is set by a better fix than this only, in metres. */
const GOOD_ACCURACY = 25;
const NOTICE = 7000;

export interface SavedHome extends Place {
  /** When it was stored, epoch ms. */
  t: number;
}

export const HomeStore = {
  k: KEY,
  R: APART,

  all: (): SavedHome[] => readJson(KEY, readHomes, []),

  near(place: Place | null, km = APART): SavedHome | null {
    let nearest: SavedHome | null = null;
    let distance = km;
    for (const home of Number.isFinite(place?.lat) ? HomeStore.all() : []) {
      const away = kmBetween(home, place!);
      if (away >= distance) continue;
      distance = away;
      nearest = home;
    }
    return nearest;
  },

  /** Takes the place of the homes around it. False when there is no room for it. */
  put(lat: number, lon: number): boolean {
    const homes = HomeStore.all();
    if (!readWhole(KEY, homes.length) && !keepSpare(KEY)) return false;
    const home = { lat, lon, t: Date.now() };
    return writeJson(KEY, [...homes.filter((other) => kmBetween(other, home) >= APART), home]);
  },
};

const readHomes = (value: unknown): SavedHome[] | null =>
  asList(value)?.flatMap((entry) => {
    const place = readPlace(entry);
    return place && isRecord(entry) ? [{ ...entry, ...place, t: isNumber(entry.t) ? entry.t : 0 }] : [];
  }) ?? null;

export function setUpHome(): void {
  Home.set.perform((lat, lon, reason) => void set({ lat, lon }, reason));
  Home.ref.perform(reference);
  Home.saved.perform(saved);
  Home.ready.perform(isReady);
  Home.automatic.perform(() => byHand === null);
  Home.need.perform(tellNeed);
  Home.check.perform(check);
  Home.confirmed.perform(takeWord);
  savedHomeNear.perform((place, km) => HomeStore.near(place, km));
}

const isSame = (a: Place | null, b: Place | null) => a !== null && b !== null && kmBetween(a, b) <= SAME;

const tabletFix = () => (Tablet.age() <= FRESH_FIX ? Tablet.fix : null);

/** Away on its own the boat passes the homes of other shores. */
const isAway = () => Guard.busy() || Auto.mission === "home";

/** Where the angler is: by his tablet, else by the boat as long as it lies with him. */
function reference(): Place | null {
  const fix = tabletFix();
  if (fix) return fix;
  return Auto.boat?.lat && !isAway() ? Auto.boat : null;
}

/** The home that was set by hand since the start, and where the angler stood then. */
let byHand: { home: Place; from: Place } | null = null;

/** The home of this place: the one set by hand counts until the angler goes elsewhere, also where an older one is nearer. */
function saved(): Place | null {
  const here = reference();
  if (here && byHand && kmBetween(here, byHand.from) < APART) return byHand.home;
  return HomeStore.near(here);
}

/** The boat's home that was right when the tablet last knew its place. */
let trusted: Place | null = null;

/** A home from elsewhere would send the boat across the lake. */
function isReady(): boolean {
  const { homePt } = Auto;
  if (Sim.on) return Auto.hasHome;
  if (isSame(homePt, byHand?.home ?? null) || isSame(homePt, saved())) trusted = homePt;
  // In a tent there is no fix: what was right stays right as long as the boat tells nothing else.
  else if (tabletFix() || !homePt) trusted = null;
  return homePt !== null && trusted === homePt;
}

function tellNeed(): false {
  const words = texts.mission.home;
  const text = saved() ? words.writing : Home.automatic() ? words.first : words.again;
  panelMessage(text);
  boatToast(text, NOTICE);
  attempt("trip: message", () => Go.msg(text));
  Home.check(true);
  return false;
}

async function set(home: Place, reason?: HomeReason): Promise<void> {
  const words = texts.mission.home;
  if (!Auto.connected) {
    panelMessage(texts.boat.connectFirst);
    return;
  }
  if (
    !reason &&
    !(await QDlg.confirm(words.ask(coordinates(home.lat, home.lon)), { ok: words.set, icon: "sailboat" }))
  ) {
    requestBoatMap();
    return;
  }
  const how = reason ?? "rucne";
  if (how === "rucne") {
    byHand = { home, from: reference() ?? home };
    tellUnlessStored(HomeStore.put(home.lat, home.lon));
  } else if (how === "tablet10") HomeStore.put(home.lat, home.lon);
  write(home, how);
}

/** What was written last, until the boat has told it back. */
let awaited: { home: Place; how: HomeReason } | null = null;
let patience: ReturnType<typeof setTimeout> | undefined;

function write(home: Place, how: HomeReason): void {
  const words = texts.mission.home;
  clearTimeout(patience);
  awaited = null;
  if (!trySend(makeBoatFrame(Command.home, positionBytes(home.lat, home.lon)))) {
    panelMessage(texts.boat.notSent);
    return;
  }
  awaited = { home, how };
  panelMessage(words.setting);
  setTimeout(askBoat, QUERY_AFTER);
  patience = setTimeout(() => Auto.connected && panelMessage(words.notTaken), CONFIRMED);
}

const askBoat = () => trySend(makeBoatFrame(Command.home));

/** The boat may still tell its old home. */
function takeWord(home: Place): void {
  if (!awaited || !isSame(home, awaited.home)) return;
  const words = texts.mission.home;
  clearTimeout(patience);
  panelMessage(words.verified(words.how[awaited.how], coordinates(home.lat, home.lon)));
  awaited = null;
}

let asked = Number.NEGATIVE_INFINITY;
let written = Number.NEGATIVE_INFINITY;

/** Keeps the boat's home in line with this place. Whoever forces it needs the home now. */
function check(force = false): void {
  if (!Auto.connected) return;
  const now = steadyNow();
  const { homePt, st, boat } = Auto;
  if (!homePt && st?.gps && now - asked > QUERY_EVERY) {
    asked = now;
    askBoat();
  }
  if (isAway() && !force) return;
  const writeNow = (home: Place, reason: HomeReason) => {
    written = now;
    Home.set(home.lat, home.lon, reason);
  };
  if (Sim.on) {
    if (!Auto.hasHome && boat && now - written > NEW_EVERY) writeNow(boat, "sim");
    return;
  }
  const home = saved();
  if (home) {
    if (!isSame(homePt, home) && (force || now - written > SAVED_EVERY)) writeNow(home, "ulozeny");
    return;
  }
  if (boat && isBesideTablet(boat) && now - written > NEW_EVERY) writeNow(boat, "tablet10");
}

/** Then the boat lies where the angler wants it back. A home that he has set himself stays. */
function isBesideTablet(boat: Place): boolean {
  const fix = tabletFix();
  const isGood = fix !== null && !(fix.acc && fix.acc >= GOOD_ACCURACY);
  return isGood && !byHand && Auto.st?.gps !== 0 && isSame(boat, fix);
}
