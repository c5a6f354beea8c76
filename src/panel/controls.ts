/** The boat's direct commands: one press is one frame, and the buttons show what is on. */

import { QDlg } from "../app/dialogs";
import { steadyNow } from "../base/clock";
import { query, setHidden, setText } from "../base/dom";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { BoatCmd, type BoatCmdName, cmdFrame, toHex } from "../boat/frames";
import { toggleLink } from "../boat/link";
import { panelMessage } from "../boat/messages";
import { boatChanged } from "../boat/news";
import { RemoteButtons } from "../boat/remote-buttons";
import { sendFrame } from "../boat/shell-boat";
import { switchSonar } from "../boat/sonar";
import { letGoFrames, mayHoldPosition } from "../boat/standing";
import { haltBoat, isStopAwaited, newOrder } from "../boat/stop";
import { askReturn, comeHome, watchReturn } from "../mission/call-home";
import { boatComesHome, boatGoesOn, letGo, mayGoOn } from "../mission/orders";
import { recordRest } from "../mission/scan-run";
import { texts } from "../texts";
import { isPaused } from "./boat-state";

/**
 * "Pause" turns into "Continue" when the boat stops, and a second tap would let the boat go again. A press within so many ms of
 * the change is ignored.
 */
const JUST_CHANGED = 700;

/** The state that each toggle shows, and since when. */
const never = { on: false, since: Number.NEGATIVE_INFINITY };
const shown = { paused: never, hold: never };

export function setUpControls(): void {
  boatChanged.also(() => attempt("boat: buttons", showControls));
  for (const button of commandButtons()) {
    button.addEventListener("click", () => void commandBoat(button.dataset.act as BoatCmdName, button));
  }
  query("#apSonar")?.addEventListener("click", () => void switchSonar());
  query("#autoDisc")?.addEventListener("click", () => void askDisconnect());
  showControls();
}

const commandButtons = () => document.querySelectorAll<HTMLButtonElement>("#autoPanel [data-act]");

/** The state that a toggle shows and inverts. */
function stateOf(toggle: string | undefined): boolean {
  if (toggle === "hold") return Auto.hold;
  if (toggle === "leds") return Auto.ledsL === true;
  if (toggle === "paused") return isPaused();
  return toggle === "stealth" && Auto.st?.stealth === true;
}

/** True when the command went out. `control` is the pressed button, whose state is toggled; `confirmed` skips the question. */
export async function commandBoat(
  name: BoatCmdName,
  control?: HTMLElement,
  confirmed = false,
): Promise<boolean> {
  // A boat that hasn't obeyed its STOP yet gets that again: a single order would end the stop, and may go unheard as well.
  if ((name === "PAUSE" || name === "HOLD") && isStopAwaited() && !Auto.st?.paused) {
    haltBoat();
    return true;
  }
  const toggle = control?.dataset.tog;
  const on = toggle ? !stateOf(toggle) : true;
  // "Continue" ends the pause and the hold. Ending the hold alone lets the boat go only when it doesn't pause.
  const goesOn = !on && (name === "PAUSE" || (name === "HOLD" && !Auto.st?.paused));
  if (!on && hasJustChanged(toggle)) return false;
  // On a new link nobody knows yet where the boat is, and so what lies in its way.
  if (goesOn && !Auto.st) {
    panelMessage(texts.panel.facts.waiting);
    return false;
  }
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
    if (name === "HOLD") Auto.hold = on;
    if (toggle === "leds") Auto.ledsL = on;
    const frames =
      goesOn && name === "PAUSE" && mayHoldPosition() ? letGoFrames : [cmdFrame(BoatCmd[name], on)];
    for (const frame of frames) sendFrame(frame);
    // Only after the frame was sent: if that fails, a repeated stop must go on.
    if (name === "HOME") {
      boatComesHome();
      watchReturn(false);
    }
    if (goesOn) boatGoesOn();
  } catch (error) {
    Object.assign(Auto, { hold, ledsL });
    console.warn("boat: command:", error);
    panelMessage(texts.boat.notSent);
    boatChanged();
    return false;
  }
  if (goesOn) recordRest();
  const sent = toHex(Uint8Array.of(BoatCmd[name]));
  panelMessage(`${captionOf(name, control)} – ${outcome(toggle, on)} (AC ${sent} 0${on ? 1 : 0})`);
  boatChanged();
  return true;
}

const hasJustChanged = (toggle: string | undefined) =>
  (toggle === "paused" || toggle === "hold") && steadyNow() - shown[toggle].since < JUST_CHANGED;

function outcome(toggle: string | undefined, on: boolean): string {
  const { sent } = texts.panel;
  const { on: switchedOn, off } = texts.boat;
  // Ending a pause is "Continue", for which "off" would be wrong.
  if (toggle === "paused" && !on) return sent;
  return toggle ? (on ? switchedOn : off) : sent;
}

/** The button's text without its state. */
function captionOf(name: string, control?: HTMLElement): string {
  if (!control) return name;
  const copy = control.cloneNode(true) as HTMLElement;
  for (const part of copy.querySelectorAll(".tst, svg")) part.remove();
  return copy.textContent?.replace(/\s+/g, " ").trim() || name;
}

/** Runs after every status, and changes only what is different. */
export function showControls(): void {
  const { connected, st } = Auto;
  for (const toggle of ["paused", "hold"] as const) {
    const on = stateOf(toggle);
    if (on !== shown[toggle].on) shown[toggle] = { on, since: steadyNow() };
  }
  setText(query("#autoPause .caption"), shown.paused.on ? texts.panel.goOn : texts.panel.pause);
  setText(query("#autoConn .caption"), connected ? texts.panel.disconnectBoat : texts.panel.connect);
  query("#autoDot")?.classList.toggle("on", connected);
  hide("#autoConn", connected);
  hide("#autoDisc", !connected);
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

const hide = (selector: string, hidden: boolean) => setHidden(query(selector), hidden);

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
  const { disconnectAsk, disconnect } = texts.panel;
  if (!Auto.connected || !(await QDlg.confirm(disconnectAsk, { ok: disconnect, danger: true }))) return;
  // If the link has broken meanwhile, this would connect again.
  if (Auto.connected) toggleLink();
}
