/**
 * The point that the boat comes home to. The boat keeps it itself; the app writes it there, by the angler's hand or by
 * itself, and remembers one for each place on the shore.
 */

import { QDlg } from "../app/dialogs";
import { tellUnlessStored } from "../app/not-stored";
import { Tablet } from "../app/tablet";
import { after } from "../base/beat";
import { steadyNow } from "../base/clock";
import { kmBetween, type LatLon } from "../base/geo";
import { attempt } from "../base/guard";
import { coordinates } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { isAway } from "../boat/course";
import { Command, makeBoatFrame, positionBytes } from "../boat/frames";
import { HomeStore } from "../boat/homes";
import { boatToast, panelMessage } from "../boat/messages";
import { trySend } from "../boat/shell-boat";
import { texts } from "../texts";
import { tellOfTrip } from "./trip-dialog";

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
/** In metres: by itself the app makes a new home only by a better fix than this. */
const NEW_HOME = 25;
/** A better one than this tells whose place the tablet is at: saved homes lie farther apart. */
const SAVED_HOME = 1000 * HomeStore.R;
const NOTICE = 7000;

/**
 * Who sets the home, as the callers say it: the angler by hand, the home saved for this place, the boat that lies beside the
 * tablet, the simulator.
 */
type HomeReason = "rucne" | "ulozeny" | "tablet10" | "sim";

const isSame = (a: LatLon | null, b: LatLon | null) => a !== null && b !== null && kmBetween(a, b) <= SAME;

const tabletFix = () => (Tablet.age() <= FRESH_FIX ? Tablet.fix : null);

/** Null where it errs by so many metres, or more. */
function fixBetterThan(metres: number): LatLon | null {
  const fix = tabletFix();
  return fix && !(fix.acc && fix.acc >= metres) ? fix : null;
}

/**
 * Where the angler is: by his tablet, else by the boat as long as it lies with him. Away on its own it passes the homes of
 * other shores.
 */
export function anglersPlace(): LatLon | null {
  const fix = tabletFix();
  if (fix) return fix;
  return Auto.boat?.lat && !isAway() ? Auto.boat : null;
}

/** The home that was set by hand since the start, and where the angler stood then. */
let byHand: { home: LatLon; from: LatLon } | null = null;

/** The home of this place: the one set by hand counts until the angler goes elsewhere, also where an older one is nearer. */
export function savedHome(): LatLon | null {
  const here = anglersPlace();
  if (here && byHand && kmBetween(here, byHand.from) < HomeStore.R) return byHand.home;
  return HomeStore.near(here);
}

/** Whether this is a home of this place: of two that lie near to each other both are. */
function isHomeHere(home: LatLon | null): boolean {
  const here = anglersPlace();
  if (!home || !here) return false;
  const saved = savedHome();
  if (isSame(home, saved) || byHand?.home === saved) return isSame(home, saved);
  return kmBetween(home, here) < HomeStore.R && HomeStore.all().some((other) => isSame(home, other));
}

/** The boat's home that was right when the tablet last knew its place. */
let trusted: LatLon | null = null;

/** The boat's home is one that the app knows at this place: one from elsewhere would send the boat across the lake. */
export function isHomeReady(): boolean {
  const { homePt } = Auto;
  if (Auto.simulated) return Auto.hasHome;
  if (isSame(homePt, byHand?.home ?? null) || isHomeHere(homePt)) trusted = homePt;
  // In a tent there is no fix: what was right stays right as long as the boat tells nothing else.
  else if (tabletFix()) trusted = null;
  return isSame(homePt, trusted);
}

/** A boat beside the tablet gets a home by itself, until the angler has set one by hand. */
export const isHomeAutomatic = () => byHand === null;

/** Tells how the boat gets its home, and tries again at once. Always false: so the caller may refuse. */
export function tellHomeNeeded(): false {
  const words = texts.mission.home;
  const isWritten = fixBetterThan(SAVED_HOME) !== null && savedHome() !== null;
  const text = isWritten
    ? words.writing
    : isHomeAutomatic() && fixBetterThan(NEW_HOME)
      ? words.first
      : words.again;
  panelMessage(text);
  attempt("trip: message", () => tellOfTrip(text));
  // Last: it stands longer than the trip's remark.
  boatToast(text, NOTICE);
  checkHome(true);
  return false;
}

/** Writes it into the boat; without a reason it asks before. */
export async function setHome(home: LatLon, reason?: HomeReason): Promise<void> {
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
  // What is practised leaves the real boat's home alone.
  if (!Auto.simulated) keepHome(home, how);
  write(home, how);
}

function keepHome(home: LatLon, how: HomeReason): void {
  if (how === "rucne") {
    byHand = { home, from: anglersPlace() ?? home };
    tellUnlessStored(HomeStore.put(home.lat, home.lon, true));
  } else if (how === "tablet10") HomeStore.put(home.lat, home.lon);
}

/** What was written last, until the boat has told it back. */
let awaited: { home: LatLon; how: HomeReason } | null = null;
let endPatience = () => {};

function write(home: LatLon, how: HomeReason): void {
  const words = texts.mission.home;
  endPatience();
  awaited = null;
  if (!trySend(makeBoatFrame(Command.home, positionBytes(home.lat, home.lon)))) {
    panelMessage(texts.boat.notSent);
    return;
  }
  awaited = { home, how };
  panelMessage(words.setting);
  after(QUERY_AFTER, askBoat);
  endPatience = after(CONFIRMED, () => Auto.connected && panelMessage(words.notTaken));
}

const askBoat = () => trySend(makeBoatFrame(Command.home));

/** The boat may still tell its old home. */
export function takeConfirmedHome(home: LatLon): void {
  if (!awaited || !isSame(home, awaited.home)) return;
  const words = texts.mission.home;
  endPatience();
  panelMessage(words.verified(words.how[awaited.how], coordinates(home.lat, home.lon)));
  awaited = null;
}

let asked = Number.NEGATIVE_INFINITY;
let written = Number.NEGATIVE_INFINITY;

/** Keeps the boat's home in line with this place. Forced, it writes that at once: the angler is waiting for it. */
export function checkHome(force = false): void {
  if (!Auto.connected) return;
  const now = steadyNow();
  const { homePt, st, boat } = Auto;
  if (!homePt && st?.gps && now - asked > QUERY_EVERY) {
    asked = now;
    askBoat();
  }
  if (isAway() && !force) return;
  const writeNow = (home: LatLon, reason: HomeReason) => {
    written = now;
    void setHome(home, reason);
  };
  if (Auto.simulated) {
    if (!Auto.hasHome && boat && now - written > NEW_EVERY) writeNow(boat, "sim");
    return;
  }
  if (!fixBetterThan(SAVED_HOME) || isHomeHere(homePt)) return;
  const home = savedHome();
  if (home) {
    if (force || now - written > SAVED_EVERY) writeNow(home, "ulozeny");
    return;
  }
  // A home that the angler has set himself stays.
  const isBeside = !byHand && st?.gps !== 0 && isSame(boat, fixBetterThan(NEW_HOME));
  if (boat && isBeside && now - written > NEW_EVERY) writeNow(boat, "tablet10");
}
