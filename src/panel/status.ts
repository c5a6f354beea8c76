/** The head of the panel: the three batteries, and the boat's state as short facts. */

import { html, query, render, setText } from "../base/dom";
import { attempt } from "../base/guard";
import { celsius, figure } from "../base/units";
import { Auto, type LinkQuality } from "../boat/auto";
import { answerTime } from "../boat/link-quality";
import { boatChanged } from "../boat/news";
import type { BoatStatus } from "../boat/status";
import { batteryRate } from "../mission/battery";
import { isHomeAutomatic, isHomeReady, savedHome } from "../mission/home";
import { texts } from "../texts";
import { type Charge, charges, levelClass } from "./batteries";

/**
 * Turns the state in `Auto` into three battery tiles and a row of chips. `setUpStatus` makes
 * `showStatus` follow `boatChanged`; the levels come from `charges`, the chips from `facts`, which
 * ends with those of `linkChips`. `tabBat` feeds the same path: it puts the browser's battery into
 * `Auto.tab` and calls `boatChanged`. A tile or row that isn't in the page is skipped, so drawing
 * may happen before the panel exists. A chip's look serves as its CSS class and is empty for a
 * plain one.
 */
type Chip = readonly [look: LinkQuality | "", text: string];

export function setUpStatus(): void {
  boatChanged.also(() => attempt("boat: batteries", showStatus));
  tabBat();
  // Many browsers don't offer the tablet's battery.
  for (const charge of document.querySelectorAll<HTMLElement>("#batTab, #qbTab")) {
    charge.hidden = !navigator.getBattery;
  }
}

export function showStatus(): void {
  const { boat, ctl, tab } = charges();
  // Per cent divided by per cent per kilometre: 80 % at about 4.47 % per km gives 17.9 km.
  const range = texts.panel.batteries.range(figure(boat.level / batteryRate(), 1));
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

/**
 * A level outside 0 to 100, or `NaN`, means that none is known: the tile shows a dash, no note and
 * no class. While charging, the note gives way to the word for it.
 */
function showBattery(id: string, { level, charging }: Charge, note = ""): void {
  const tile = query(`#${id}`);
  if (!tile) return;
  const valid = level >= 0 && level <= 100;
  const isCharging = valid && charging;
  setText(tile.querySelector("b"), valid ? `${Math.round(level)} %${isCharging ? " ⚡" : ""}` : "—");
  setText(tile.querySelector("small"), isCharging ? texts.panel.batteries.charging : valid ? note : "");
  // Replaces the whole attribute, so a class added to the tile elsewhere would be lost at the next
  // drawing.
  tile.className = valid ? levelClass(level) : "";
}

function facts(): Chip[] {
  const words = texts.panel.facts;
  const { connected, st } = Auto;
  // The connection is tested first, so that a status left from before isn't shown once the link
  // has gone.
  if (!connected) return [["", words.notConnected]];
  if (!st) return [["", words.waiting]];
  const list: Chip[] = [st.water ? ["ok", words.inWater] : ["bad", words.outOfWater]];
  if (st.paused) list.push(["warn", words.paused]);
  if (st.calib) list.push(["warn", words.compass]);
  // `emerg` counts from 1, and 0 means none: 3 takes `causes[2]`.
  if (st.emerg) list.push(["bad", `${words.emergency} ${words.causes[st.emerg - 1]}`]);
  if (isHomeReady()) list.push(["ok", words.homeReady]);
  else if (savedHome()) list.push(["warn", words.homeWritten]);
  else list.push(["bad", isHomeAutomatic() ? words.noHome : words.noHomeHere]);
  return [...list, ...linkChips(st)];
}

export function linkChips({ gps, hdop, wt }: BoatStatus): Chip[] {
  const words = texts.panel.facts;
  const list: Chip[] = [];
  // Empty when there is no finite figure, so that the chips show neither "NaN" nor empty brackets.
  const precision = Number.isFinite(hdop) ? `HDOP ${figure(hdop, 1)}` : "";
  // A `gps` of null matches none of the three cases and gives no chip.
  if (gps === 2) list.push(["ok", `GPS ✓ ${precision}`.trim()]);
  else if (gps === 1) list.push(["warn", words.gpsWeak + (precision && ` (${precision})`)]);
  else if (gps === 0) list.push(["bad", words.noGps]);
  const { linkQ, rtt, loss } = Auto;
  if (linkQ && rtt !== null) {
    const dropouts = loss ? ` · ${words.dropouts} ${loss} %` : "";
    const answer = `${words.answer} ${Math.round(answerTime())} ms`;
    list.push([linkQ, `${words.link} ${words.linkIs[linkQ]} · ${answer}${dropouts}`]);
  }
  // `NaN` fails the comparison, too, and both limits are themselves left out.
  if (wt > 0 && wt < 40) list.push(["ok", `${words.water} ${celsius(wt, 1)}`]);
  return list;
}

/** The browser's `BatteryManager`. */
interface TabletBattery extends EventTarget {
  /**
   * From 0 to 1, not in per cent.
   */
  level: number;
  charging: boolean;
}

declare global {
  interface Navigator {
    getBattery?(): Promise<TabletBattery>;
  }
}

/** Asks the browser for the tablet's battery. Runs at each opening of the panel until there is an answer. */
export function tabBat(): void {
  if (Auto.tab) return;
  attempt("tablet battery", () => navigator.getBattery?.())
    ?.then((battery) => {
      // Two calls may have been waiting for an answer at once; the later one must not add the
      // listeners again.
      if (Auto.tab) return;
      Auto.tab = battery;
      for (const change of ["levelchange", "chargingchange"]) {
        // The browser keeps this same object up to date, so drawing again is enough.
        battery.addEventListener(change, () => boatChanged());
      }
      boatChanged();
    })
    .catch((error) => console.info("tablet battery:", error));
}
