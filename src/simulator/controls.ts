/** The simulator's controls in the autopilot panel, for administrators and in test mode. */

import { part } from "../app/parts";
import { isAdmin, testMode } from "../app/session";
import { options } from "../base/controls";
import { html, query, render, setText } from "../base/dom";
import { icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";
import { Auto } from "../boat/auto";
import { panelMessage } from "../boat/messages";
import { boatChanged } from "../boat/news";
import { texts } from "../texts";
import { Sim } from "./sim";

/**
 * The running simulation reads the chosen value back from #apSimK at every tick, and takes 10 when
 * that isn't a number other than 0.
 */
const SPEEDS = [1, 5, 10, 30];
const ORDER = 90;

/** The simulation itself is loaded at its first start. */
const simulator = () => part(() => import("./run"));

/**
 * Call it once: each further call would add another row and another listener.
 */
export function setUpSimulator(): void {
  const more = query('[data-buttons="more"]');
  if (!more || !(testMode() || isAdmin())) return;
  const row = document.createElement("div");
  row.className = "adv simulator";
  render(controls(), row);
  insertInOrder(more, row, ORDER);
  // Starting and ending both announce boatChanged, which keeps the caption right however the
  // simulation ends; the call below sets it for the first time.
  boatChanged.also(showSimulator);
  showSimulator();
}

const controls = () => html`
  <button id="apSim" type="button" @click=${toggle}>${icon("flask-conical")} <span class="caption"></span></button>
  <label>${texts.simulator.speed} <select id="apSimK">${options(
    SPEEDS.map((k) => [k, `×${k}`] as const),
    Sim.k,
  )}</select></label>
  <label title=${texts.simulator.realTip}><input id="apSimReal" type="checkbox" /> ${texts.simulator.real}</label>
`;

async function toggle(): Promise<void> {
  try {
    const { start, stop } = await simulator();
    // Read only after the module has loaded, so a press that waited acts on the present state. A
    // second press during the start reaches start() as well, which then returns at once.
    if (Auto.simulated) stop();
    else await start();
  } catch (error) {
    console.warn("simulator:", error);
    panelMessage(texts.simulator.failed);
  }
}

/** The button says what it will do. */
function showSimulator(): void {
  const button = query("#apSim");
  if (!button) return;
  const { begin, end } = texts.simulator;
  button.classList.toggle("on", Auto.simulated);
  setText(button.querySelector(".caption"), Auto.simulated ? end : begin);
}
