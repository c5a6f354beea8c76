/** The head of the panel: the three batteries, the boat's state as short facts, and how good the link is. */

import { html, query, render, setText } from "../base/dom";
import { attempt } from "../base/guard";
import { Auto, type LinkQuality } from "../boat/auto";
import { SILENCE } from "../boat/link";
import type { BoatStatus } from "../boat/status";
import { Home, QLMBat } from "../mission/members";
import { texts } from "../texts";
import { type Charge, charges, levelClass } from "./batteries";

/** Losses are counted over this time at least; of so few requests they say nothing. */
const LOSS_WINDOW = 10_000;
const FEW = 4;
/** Percent of lost answers and ms to the answer above which the link is weak, or bad. */
const WEAK = { loss: 8, answer: 600 };
const BAD = { loss: 25, answer: 1500 };
const LISTENING = 400;

type Chip = readonly [look: LinkQuality | "", text: string];

let lossSince = 0;

export function setUpStatus(): void {
  Auto.renderBat.perform(renderBat);
  setInterval(listen, LISTENING);
}

function renderBat(): void {
  const { boat, ctl, tab } = charges();
  const range = texts.panel.batteries.range((boat.level / QLMBat.rate()).toFixed(1));
  showBattery("batBoat", boat, range);
  showBattery("batCtl", ctl);
  showBattery("batTab", tab);
  const row = query("#apState");
  if (row)
    render(
      facts().map(([look, text]) => html`<span class="chip ${look}">${text}</span>`),
      row,
    );
}

function showBattery(id: string, { level, charging }: Charge, note = ""): void {
  const tile = query(`#${id}`);
  if (!tile) return;
  const valid = level >= 0 && level <= 100;
  const charges = valid && charging;
  setText(tile.querySelector("b"), valid ? `${Math.round(level)} %${charges ? " ⚡" : ""}` : "—");
  setText(tile.querySelector("small"), charges ? texts.panel.batteries.charging : valid ? note : "");
  tile.className = valid ? levelClass(level) : "";
}

function facts(): Chip[] {
  const words = texts.panel.facts;
  const { connected, st } = Auto;
  if (!connected) return [["", words.notConnected]];
  if (!st) return [["", words.waiting]];
  const list: Chip[] = [st.water ? ["ok", words.inWater] : ["bad", words.outOfWater]];
  if (st.paused) list.push(["warn", words.paused]);
  if (st.calib) list.push(["warn", words.compass]);
  if (st.emerg) list.push(["bad", `${words.emergency} ${words.causes[st.emerg - 1]}`]);
  if (Home.ready()) list.push(["ok", words.homeReady]);
  else if (Home.saved()) list.push(["warn", words.homeWritten]);
  else list.push(["bad", Home.automatic() ? words.noHome : words.noHomeHere]);
  return [...list, ...linkChips(st)];
}

/** Also counts the losses, and rates the link. */
function linkChips({ gps, hdop, wt }: BoatStatus): Chip[] {
  const words = texts.panel.facts;
  const now = Date.now();
  if (now - lossSince > LOSS_WINDOW) countLosses(now);
  const list: Chip[] = [];
  const precision = Number.isFinite(hdop) ? `HDOP ${hdop.toFixed(1)}` : "";
  if (gps === 2) list.push(["ok", `GPS ✓ ${precision}`.trim()]);
  else if (gps === 1) list.push(["warn", words.gpsWeak + (precision && ` (${precision})`)]);
  else if (gps === 0) list.push(["bad", words.noGps]);
  if (Auto.rtt !== null) {
    // A request that still waits tells more than the last one that was answered.
    const answer = Math.max(Auto.rtt, Auto._pt ? now - Auto._pt : 0);
    Auto.linkQ = qualityOf(Auto.loss, answer);
    const dropouts = Auto.loss ? ` · ${words.dropouts} ${Auto.loss} %` : "";
    const quality = words.linkIs[Auto.linkQ];
    list.push([Auto.linkQ, `${words.link} ${quality} · ${words.answer} ${Math.round(answer)} ms${dropouts}`]);
  }
  if (wt > 0 && wt < 40) list.push(["ok", `${words.water} ${wt.toFixed(1)} °C`]);
  return list;
}

function countLosses(now: number): void {
  const { _sent: sent, _rep: answered } = Auto;
  Auto.loss = sent <= FEW ? 0 : Math.max(0, Math.round((1 - answered / sent) * 100));
  Auto._sent = 0;
  Auto._rep = 0;
  lossSince = now;
}

function qualityOf(loss: number, answer: number): LinkQuality {
  if (loss > BAD.loss || answer > BAD.answer) return "bad";
  return loss > WEAK.loss || answer > WEAK.answer ? "warn" : "ok";
}

/** When the link came up, 0 while it is down. */
let linkedAt = 0;

/** A boat that has fallen silent tells nobody: without a status for a while the link counts as bad. */
function listen(): void {
  const now = Date.now();
  linkedAt = Auto.connected ? linkedAt || now : 0;
  if (!linkedAt || now - Math.max(linkedAt, Auto._lastHb) <= SILENCE) return;
  Auto.renderBat();
  Auto.linkQ = "bad";
}

/** The battery as the browser tells it. */
interface TabletBattery extends EventTarget {
  level: number;
  charging: boolean;
}

declare global {
  interface Navigator {
    getBattery?(): Promise<TabletBattery>;
  }
}

/** Asks for the tablet's battery; where there is no answer, the next opening of the panel asks again. */
export function tabBat(): void {
  if (Auto.tab) return;
  attempt("tablet battery", () => navigator.getBattery?.())
    ?.then((battery) => {
      if (Auto.tab) return;
      Auto.tab = battery;
      for (const change of ["levelchange", "chargingchange"]) {
        battery.addEventListener(change, () => Auto.renderBat());
      }
      Auto.renderBat();
    })
    .catch((error) => console.info("tablet battery:", error));
}
