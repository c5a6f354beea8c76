/** Marks a spot on the live sonar: it lies where the boat was at that ping. */

import { showMessage } from "../app/message";
import { type PinKind, pinKinds } from "../app/pin";
import { app } from "../app/state";
import { besidePoint } from "../base/beside";
import { byId, html, query, render } from "../base/dom";
import { attempt } from "../base/guard";
import { U } from "../base/units";
import { type EchoColumn, Live } from "../boat/live";
import { kindIcon } from "../pins/icons";
import { addPin, tellNotStored } from "../pins/store";
import { texts } from "../texts";
import { buildLiveMap } from "./build";
import { shownDepths } from "./echogram";
import { redrawLiveEcho } from "./news";

/**
 * Pixels by which the menu's bounds lie inside the canvas on each side.
 */
const MARGIN = 4;
/** Space between the finger and the menu. */
const BESIDE = 8;
/** The live map shows a new spot after this time. */
const ON_MAP = 50;
/**
 * Length of the buzz in ms: once when the menu is asked for, and again when a pin was kept.
 */
const VIBRATION = 40;

export function closePingMenu(): void {
  const menu = query("#lvMenu");
  if (menu) menu.hidden = true;
}

/** Opens the menu for a ping, beside the finger that is held on the picture. */
export function openPingMenu(column: EchoColumn | null, x: number, y: number): void {
  // It comes before the position check, so that the finger feels the hold even when only a message
  // follows.
  attempt("vibration", () => navigator.vibrate?.(VIBRATION));
  // An undefined coordinate becomes NaN and spoils the sum, so one test covers both. The pins made
  // from this menu rely on it.
  if (!column || !Number.isFinite(Number(column.la) + Number(column.lo))) {
    showMessage(texts.live.echogram.noPosition);
    return;
  }
  const { width, height } = byId<HTMLCanvasElement>("lvEcho");
  const depths = shownDepths();
  // The height in the picture becomes a depth: with a top of 2 m, 10 m shown and a canvas 200
  // high, y = 50 gives 4.5 m. The menu must be filled and visible before it is measured below,
  // because a hidden element has size 0.
  show(column, depths.top + (y / height) * depths.metres);
  const menu = byId("lvMenu");
  const size = { width: menu.offsetWidth, height: menu.offsetHeight };
  const bounds = { left: MARGIN, top: MARGIN, right: width - MARGIN, bottom: height - MARGIN };
  const [left, top] = besidePoint(x, y, size, bounds, { gap: BESIDE, top: y - size.height / 2 + 12 });
  menu.style.left = `${left}px`;
  menu.style.top = `${top}px`;
}

function show(column: EchoColumn, tapped: number): void {
  const words = texts.live.ping;
  const ago = Math.round((Date.now() - column.t) / 1000);
  // A missing depth falls back to NaN, so undefined and NaN both read as a dash.
  const depth = (metres = Number.NaN) => (Number.isFinite(metres) ? U.d(metres, 2) : "—");
  const heading = `${words.spot} ${depth(column.d)} · ${texts.live.echogram.tapped} ${depth(tapped)} · ${texts.base.ago(`${ago} s`)}`;
  // Closes the menu before the choice runs; the close button passes an empty choice.
  const choose = (run: () => void) => () => {
    closePingMenu();
    run();
  };
  render(
    html`
      <p>${heading}</p>
      ${pinKinds.map(
        (kind) =>
          html`<button type="button" @click=${choose(() => mark(column, kind))}>${kindIcon(kind)} ${texts.pins.kinds[kind]}</button>`,
      )}
      <button class="x" type="button" @click=${choose(() => {})}>${texts.app.dialogs.close}</button>
    `,
    byId("lvMenu"),
  );
  byId("lvMenu").hidden = false;
  byId("lvMenu").scrollTop = 0;
}

function mark(column: EchoColumn, kind: PinKind): void {
  const { la = 0, lo = 0, d = Number.NaN, t } = column;
  const label = texts.pins.kinds[kind];
  // An unknown depth is stored as 0, while the message below shows a dash for it.
  const isKept = addPin({ la, lo, d: Number.isFinite(d) ? d : 0, note: label, k: kind, t });
  // Set before the redraw, and even when the pin couldn't be stored.
  column.mark = kind;
  redrawLiveEcho();
  if (Live.recording && !app.boatMode) setTimeout(() => buildLiveMap(true), ON_MAP);
  if (!isKept) {
    tellNotStored();
    return;
  }
  const depth = Number.isFinite(d) ? U.d(d, 2) : "—";
  showMessage(texts.live.echogram.marked(label, depth));
  attempt("vibration", () => navigator.vibrate?.(VIBRATION));
}
