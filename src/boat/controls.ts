/** The boat's direct commands: one press is one frame, and the buttons show what is on. */

import { QDlg } from "../app/dialogs";
import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import { Live } from "../live/live";
import { boatComesHome, boatGoesOn, letGo, mayGoOn } from "../mission/orders";
import { recordScan } from "../mission/progress";
import { askReturn, comeHome, watchReturn } from "../mission/way-back";
import { texts } from "../texts";
import { Auto } from "./auto";
import { setUpBoatType } from "./boat-type";
import { BoatCmd, type BoatCmdName, beamFrame, Command, cmdFrame, makeBoatFrame, toHex } from "./frames";
import { panelMessage } from "./messages";
import { controlsShown } from "./news";
import { RemoteButtons } from "./remote-buttons";
import { sendFrame, trySend } from "./shell-boat";
import { newOrder } from "./stop";

const SONAR_AGAIN = 3000;
/**
 * "Pause" turns into "Continue" under the finger when the boat stops, and a second tap would let go what the first one holds:
 * a press so soon was meant for the other one.
 */
const JUST_CHANGED = 700;

/** What keeps the boat where it is, as it was shown last, and since when. */
const never = { on: false, since: Number.NEGATIVE_INFINITY };
const shown = { paused: never, hold: never };

export function setUpControls(): void {
  Auto.act.perform(act);
  Auto.sonar.perform(sonar);
  Auto.renderCtl.perform(renderCtl);

  for (const button of commandButtons()) {
    button.addEventListener("click", () => void Auto.act(button.dataset.act as BoatCmdName, button));
  }
  query("#apSonar")?.addEventListener("click", () => void Auto.sonar());
  query("#autoDisc")?.addEventListener("click", () => void askDisconnect());
  setUpBoatType();
  Auto.renderCtl();
}

const commandButtons = () => document.querySelectorAll<HTMLButtonElement>("#autoPanel [data-act]");

/** The state that a toggle shows and inverts. */
function stateOf(toggle: string | undefined): boolean {
  if (toggle === "hold") return Auto.hold;
  if (toggle === "leds") return Auto.ledsL === true;
  if (toggle === "paused") return Auto.st?.paused === true;
  return toggle === "stealth" && Auto.st?.stealth === true;
}

async function act(name: BoatCmdName, control?: HTMLElement, confirmed = false): Promise<boolean> {
  const toggle = control?.dataset.tog;
  const on = toggle ? !stateOf(toggle) : true;
  // "Continue" ends both; a boat that only holds its position drives on without that as well.
  const goesOn = !on && (name === "PAUSE" || (name === "HOLD" && !Auto.st?.paused));
  if (!on && hasJustChanged(toggle)) return false;
  if (goesOn && !mayGoOn()) return false;
  if (name === "HOME") {
    const planned = await askReturn(confirmed);
    if (!planned) return false;
    if (planned.way !== "classic") {
      letGo(() => comeHome(planned));
      return true;
    }
  }
  if (name === "HOME" || name === "PAUSE" || name === "HOLD") newOrder();

  const { hold, ledsL } = Auto;
  try {
    if (goesOn && name === "PAUSE" && Auto.hold) sendFrame(cmdFrame(BoatCmd.HOLD, false));
    if (name === "HOLD") Auto.hold = on;
    if (toggle === "leds") Auto.ledsL = on;
    sendFrame(cmdFrame(BoatCmd[name], on));
    // Not before the new order is out: until then the stop must go on.
    if (name === "HOME") {
      boatComesHome();
      watchReturn();
    }
    if (goesOn) boatGoesOn();
  } catch (error) {
    Object.assign(Auto, { hold, ledsL });
    console.warn("boat: command:", error);
    panelMessage(texts.boat.notSent);
    Auto.renderCtl();
    return false;
  }
  if (goesOn) recordScan();
  const sent = toHex(Uint8Array.of(BoatCmd[name]));
  panelMessage(`${captionOf(name, control)} – ${outcome(toggle, on)} (AC ${sent} 0${on ? 1 : 0})`);
  Auto.renderCtl();
  return true;
}

const hasJustChanged = (toggle: string | undefined) =>
  (toggle === "paused" || toggle === "hold") && steadyNow() - shown[toggle].since < JUST_CHANGED;

function outcome(toggle: string | undefined, on: boolean): string {
  const { sent, on: switchedOn, off } = texts.boat;
  return toggle ? (on ? switchedOn : off) : sent;
}

/** What the button says, without the caption of its state. */
function captionOf(name: string, control?: HTMLElement): string {
  if (!control) return name;
  const copy = control.cloneNode(true) as HTMLElement;
  for (const part of copy.querySelectorAll(".tst, svg")) part.remove();
  return copy.textContent?.replace(/\s+/g, " ").trim() || name;
}

async function sonar(): Promise<boolean> {
  const words = texts.boat;
  if (!Auto.connected) {
    panelMessage(words.connectFirst);
    return false;
  }
  Auto._sonManual = true;
  const on = Auto.st?.sonar !== true;
  if (!on && Auto.scanning && !(await QDlg.confirm(words.sonarAsk, { ok: words.turnOff }))) return false;
  const sent = trySend(makeBoatFrame(Command.sonar, [on ? 1 : 0]));
  panelMessage(
    sent ? `${words.sonar} – ${on ? words.turningOn : words.turningOff} (05 0${on ? 1 : 0})` : words.notSent,
  );
  return sent;
}

/** While measuring, a sonar that is off is switched on again, unless the angler switched it himself. */
export function sonarEnsure(): void {
  const now = steadyNow();
  if (Auto.st?.sonar !== false || !Auto.connected || Auto._sonManual || !Live.on) return;
  if (now - Auto._sonT < SONAR_AGAIN) return;
  Auto._sonT = now;
  Auto._sonN++;
  trySend(makeBoatFrame(Command.sonar, [1]));
  if (Auto._sonN === 1) panelMessage(texts.boat.sonarOn);
}

/** Tells the boat the beam that is set. */
export const sendBeam = () => Auto.connected && trySend(beamFrame(Auto.beam));

/** Runs after every status: only what has changed is written. */
function renderCtl(): void {
  const { connected, st } = Auto;
  for (const toggle of ["paused", "hold"] as const) {
    const on = stateOf(toggle);
    if (on !== shown[toggle].on) shown[toggle] = { on, since: steadyNow() };
  }
  setText(query("#autoPause .caption"), shown.paused.on ? texts.boat.goOn : texts.boat.pause);
  setText(query("#autoConn .caption"), connected ? texts.boat.disconnectBoat : texts.boat.connect);
  query("#autoDot")?.classList.toggle("on", connected);
  hide("#autoConn", connected);
  hide("#autoDisc", !connected);
  controlsShown();
  for (const button of commandButtons()) {
    button.disabled = !connected;
    if (!button.dataset.tog) continue;
    const on = stateOf(button.dataset.tog);
    button.classList.toggle("on", on);
    if (button.id !== "autoPause") caption(button, connected, on);
  }
  const sonarButton = query<HTMLButtonElement>("#apSonar");
  if (sonarButton) {
    const on = st?.sonar !== false;
    sonarButton.disabled = !connected;
    sonarButton.classList.toggle("on", on);
    caption(sonarButton, connected, on);
  }
  RemoteButtons.render();
}

function hide(selector: string, hidden: boolean): void {
  const element = query(selector);
  if (element) element.hidden = hidden;
}

function caption(button: HTMLElement, connected: boolean, on: boolean): void {
  let state = button.querySelector(".tst");
  if (!state) {
    state = document.createElement("small");
    state.className = "tst";
    button.append(state);
  }
  setText(state, connected ? (on ? texts.boat.on : texts.boat.off) : "");
}

async function askDisconnect(): Promise<void> {
  const { disconnectAsk, disconnect } = texts.boat;
  if (
    Auto.connected &&
    (await QDlg.confirm(disconnectAsk, { ok: disconnect, danger: true })) &&
    Auto.connected
  )
    Auto.connect();
}
