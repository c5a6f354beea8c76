/**
 * The point that the boat comes home to. It is stored in the boat; the app writes it, by itself or when the angler sets it, and
 * remembers one home for each stretch of shore.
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

/** Two points so near to each other, in km, are the same home; or the boat lies beside the tablet. */
const SAME = 0.01;
const QUERY_AFTER = 600;
/** So many ms after it was written the boat has confirmed its new home. */
const CONFIRMED = 3000;
const QUERY_EVERY = 15_000;
const SAVED_EVERY = 15_000;
const NEW_EVERY = 8000;
/** An older fix of the tablet may come from another shore. */
const FRESH_FIX = 60_000;
/** The app sets a new home by itself only by a fix better than this, in metres. */
const NEW_HOME = 25;
/** A saved home is chosen only by a fix better than this, in metres: saved homes are at least so far apart. */
const SAVED_HOME = 1000 * HomeStore.R;
const NOTICE = 7000;

/**
 * Where a new home comes from: the angler sets it by hand, it was saved for this shore, the boat lies beside the tablet, or the
 * simulator sets it.
 */
type HomeReason = "rucne" | "ulozeny" | "tablet10" | "sim";

const isSame = (a: LatLon | null, b: LatLon | null) => a !== null && b !== null && kmBetween(a, b) <= SAME;

const tabletFix = () => (Tablet.age() <= FRESH_FIX ? Tablet.fix : null);

/** Null when the fix may be wrong by so many metres. */
function fixBetterThan(metres: number): LatLon | null {
  const fix = tabletFix();
  return fix && !(fix.acc && fix.acc >= metres) ? fix : null;
}

/**
 * A position on the angler's shore, by which its home is found: the tablet's, else the boat's. On a mission the boat may pass
 * other shores. The boat's own home doesn't count, as that is what must be checked.
 */
export function shorePosition(): LatLon | null {
  return tabletFix() ?? (isAway() ? null : Auto.boat);
}

/** The home that was set by hand since the start, and where the angler stood then. */
let byHand: { home: LatLon; from: LatLon } | null = null;

/** The saved home of this shore. One set by hand counts until the angler goes elsewhere, even if an older one is nearer. */
export function savedHome(): LatLon | null {
  const here = shorePosition();
  if (here && byHand && kmBetween(here, byHand.from) < HomeStore.R) return byHand.home;
  return HomeStore.near(here);
}

/** Whether this is a home of this shore. When two saved homes are near, both are. */
function isHomeHere(home: LatLon | null): boolean {
  const here = shorePosition();
  if (!home || !here) return false;
  const saved = savedHome();
  if (isSame(home, saved)) return true;
  if (byHand?.home === saved) return false;
  return kmBetween(home, here) < HomeStore.R && HomeStore.all().some((other) => isSame(home, other));
}

/** The boat's home, if it was right when the tablet last had a fix. */
let trusted: LatLon | null = null;

/** The boat's home is a known one of this shore. One from elsewhere would send the boat across the lake. */
export function isHomeReady(): boolean {
  const { homePt } = Auto;
  if (Auto.simulated) return Auto.hasHome;
  if (isSame(homePt, byHand?.home ?? null) || isHomeHere(homePt)) trusted = homePt;
  // Without a fix, as in a tent, a home that was right stays right until the boat reports another one.
  else if (tabletFix()) trusted = null;
  return isSame(homePt, trusted);
}

/** The app sets a home for a boat beside the tablet until the angler has set one by hand. */
export const isHomeAutomatic = () => byHand === null;

function howToGetHome(): string {
  const words = texts.mission.home;
  if (fixBetterThan(SAVED_HOME) && savedHome()) return words.writing;
  return isHomeAutomatic() && fixBetterThan(NEW_HOME) ? words.first : words.again;
}

/** Tells how the boat gets its home, and tries to set it at once. Returns false for the caller to return. */
export function tellHomeNeeded(): false {
  const text = howToGetHome();
  panelMessage(text);
  attempt("trip: message", () => tellOfTrip(text));
  // After `tellOfTrip`, whose notice would go sooner.
  boatToast(text, NOTICE);
  checkHome(true);
  return false;
}

/** Writes a home into the boat. Without a reason the angler is asked first. */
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
  // A simulated boat's home must not replace the real one.
  if (!Auto.simulated) keepHome(home, how);
  write(home, how);
}

function keepHome(home: LatLon, how: HomeReason): void {
  if (how === "rucne") {
    byHand = { home, from: shorePosition() ?? home };
    tellUnlessStored(HomeStore.put(home.lat, home.lon, true));
  } else if (how === "tablet10") HomeStore.put(home.lat, home.lon);
}

/** The home that was written last, until the boat has confirmed it. */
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

/** Ignores other homes than the awaited one: the boat may still report its old home. */
export function takeConfirmedHome(home: LatLon): void {
  if (!awaited || !isSame(home, awaited.home)) return;
  const words = texts.mission.home;
  endPatience();
  panelMessage(words.verified(words.how[awaited.how], coordinates(home.lat, home.lon)));
  awaited = null;
}

let asked = Number.NEGATIVE_INFINITY;
let written = Number.NEGATIVE_INFINITY;

/** Writes the home of this shore into the boat if it has another one. `force` does so at once: the angler is waiting. */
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
  const isBeside = !byHand && st?.gps !== 0 && isSame(boat, fixBetterThan(NEW_HOME));
  if (boat && isBeside && now - written > NEW_EVERY) writeNow(boat, "tablet10");
}
