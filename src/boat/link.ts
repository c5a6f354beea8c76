/**
 * The link to the boat: it connects by itself, greets the boat, asks for its status twice a second, and cleans up when the
 * link goes. Only the shell says that the link is down; silence alone never does.
 */

import { boatNeedsPage, freePage } from "../app/dialogs";
import { hasAccess } from "../app/session";
import { app } from "../app/state";
import { readBase64 } from "../base/base64";
import { after, every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { query } from "../base/dom";
import { attempt } from "../base/guard";
import { texts } from "../texts";
import { requestBoatMap } from "./am";
import { Auto } from "./auto";
import { showBoatType } from "./boat-type";
import { beamFrame, boatStartFrames, Command, makeBoatFrame } from "./frames";
import { noticeSilence } from "./link-quality";
import { isNoticeShown, panelMessage } from "./messages";
import { boatChanged, boatGreeted, linkBack, linkLost, wifiJoined } from "./news";
import { Mil } from "./odometer";
import { forgetHalfFrames, receive } from "./receive";
import { RemoteButtons } from "./remote-buttons";
import { bringStop } from "./screen";
import { BOAT_ADDRESS, canConnect, closeLink, openLink, trySend } from "./shell-boat";
import { isStopping, stopGivenUp } from "./stop";

const TRY_EVERY = 8000;
/** While a stop hasn't reached the boat, connecting is tried this often, until so many ms after the link broke. */
const HURRY = { every: 1000, until: 60_000 };
const FIRST_TRY = 1500;
const ODOMETER_EVERY = 20_000;
const START_FRAME_PAUSE = 60;
const POLL = 500;
const AFTER_WIFI = 600;

let endPoll = () => {};
let endHurry = () => {};
let linkedAt = 0;
/** Raised whenever the shell reports the link's state, which ends an older greeting. */
let greeting = 0;

export function setUpLink(): void {
  every(ODOMETER_EVERY, () => Mil.ask());
  every(TRY_EVERY, connectByItself);
  after(FIRST_TRY, connectByItself);
  query("#autoConn")?.addEventListener("click", toggleLink);
  boatNeedsPage.perform(() => Auto.connected || app.boatMode);
}

export function connectByItself(): void {
  if (Auto.auto && !Auto.connected && !Auto._try && canConnect()) tryLink();
}

/** The connect button; pressed while connected, it disconnects. */
export function toggleLink(): void {
  if (!canConnect()) {
    panelMessage(texts.boat.onlyInApp);
    return;
  }
  if (Auto.connected) {
    Auto.auto = false;
    disconnect();
    return;
  }
  Auto.auto = true;
  panelMessage(`${texts.boat.connecting} (${BOAT_ADDRESS})…`);
  tryLink();
}

/** The shell reports the result of each attempt. If the call itself fails there is none: the next tick tries again. */
function tryLink(): void {
  Auto._try = true;
  try {
    openLink();
  } catch (error) {
    Auto._try = false;
    console.warn("boat: connect:", error);
  }
}

/** The link counts as up until the shell reports its end, but the boat is no longer polled. */
export function disconnect(): void {
  greeting++;
  endPoll();
  closeLink();
}

/** What the shell calls, published as `QLMBoat`. */
export const QLMBoat = {
  onConnect(up: boolean): void {
    const before = Auto.connected;
    if (before && !up) attempt("boat: link lost", linkLost);
    if (!before && up) attempt("boat: link back", linkBack);
    Auto._try = false;
    Auto.connected = up;
    greeting++;
    if (up && !before) attempt("boat: new link", beginLink);
    if (!up && before) attempt("boat: end of the link", endLink);
    attempt("boat: state", boatChanged);
    if (up) {
      attempt("boat: panel", showBoat);
      greet(greeting, 0);
      return;
    }
    if (before) panelMessage(texts.boat.disconnected);
    // Each failed attempt says this anew: it must not replace the rarer warning that the boat is out there alone.
    else if (Auto.active && Auto.auto && !isNoticeShown()) panelMessage(texts.boat.looking);
  },

  /** Received bytes as base64 text. Errors must not reach the shell. */
  rx(text: string): void {
    attempt("boat: received", () => {
      const read = readBase64(text);
      if (read) receive(read.bytes.subarray(0, read.length));
    });
  },
};

function beginLink(): void {
  linkedAt = steadyNow();
  forgetHalfFrames();
  RemoteButtons.forget();
  Object.assign(Auto, { st: null, homePt: null, ledsL: null, _sonManual: false, _sonN: 0, _sonT: 0 });
  Object.assign(Auto, { _pt: 0, _sent: 0, _rep: 0, _lastHb: Number.NEGATIVE_INFINITY, rtt: null });
  Mil.begin();
}

/** Nothing may cover STOP from now on. */
function showBoat(): void {
  freePage();
  if (hasAccess()) bringStop();
}

function endLink(): void {
  endPoll();
  Mil.end();
  // The search for the boat begins at its last known position, even if this link brought none.
  Auto.lastSeen = Auto.simulated ? null : Auto.lastPosition;
  Auto._lost = Auto.simulated ? Number.NEGATIVE_INFINITY : steadyNow();
  endHurry();
  if (!Auto.simulated) endHurry = every(HURRY.every, hurry);
  Auto.boat = null;
  requestBoatMap();
}

function hurry(): void {
  if (Auto.connected || steadyNow() - Auto._lost > HURRY.until) endHurry();
  else if (isStopping() || stopGivenUp()) connectByItself();
}

/** Sends the start frames one after another, then the beam, and begins to poll the status. Ends with the link. */
function greet(mine: number, i: number): void {
  if (mine !== greeting || !Auto.connected) return;
  if (i < boatStartFrames.length) {
    trySend(boatStartFrames[i]);
    after(START_FRAME_PAUSE, () => greet(mine, i + 1));
    return;
  }
  trySend(beamFrame(Auto.beam));
  endPoll();
  endPoll = every(POLL, askStatus);
  panelMessage(`${texts.boat.connected} ${Auto.beam}°.`);
  // Last: a listener may have a more important message about the new link.
  attempt("boat: greeted", boatGreeted);
}

function askStatus(): void {
  attempt("boat: silence", () => noticeSilence(linkedAt));
  Auto._pt ||= steadyNow();
  Auto._sent++;
  trySend(makeBoatFrame(Command.status));
}

const BOATS = /^sulvato/i;
const DOROZ = /^sulvato doroz/i;

/** What the shell tells of the tablet's Wi-Fi, published as `QLMWifi`. */
export const QLMWifi = {
  ssid(name: string): void {
    if (BOATS.test(name)) chooseType(name);
  },

  on(up: boolean, name: string): void {
    if (!up) return;
    if (BOATS.test(name)) chooseType(name);
    // After the angler has disconnected the boat, the app doesn't connect by itself.
    if (Auto.auto && !Auto.connected) panelMessage(texts.boat.wifi);
    Auto._try = false;
    after(AFTER_WIFI, connectByItself);
    wifiJoined();
  },
};

function chooseType(name: string): void {
  Auto.boatIsDoroz = DOROZ.test(name);
  showBoatType();
}
