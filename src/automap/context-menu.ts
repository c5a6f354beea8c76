/** The menu of the boat's map: for a spot that was tapped, and for any point that a finger was held on. */

import { QDlg } from "../app/dialogs";
import { notStored } from "../app/not-stored";
import { type Pin, type PinKind, pinKinds } from "../app/pin";
import { app } from "../app/state";
import { besidePoint } from "../base/beside";
import { byId, html, nothing, query, render, type TemplateResult } from "../base/dom";
import { letRead } from "../base/glance";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { U } from "../base/units";
import { AM, type CanvasPoint, depthOnBoatMap, requestBoatMap } from "../boat/am";
import { panelMessage } from "../boat/messages";
import { closeBoatMode } from "../boat/screen";
import { drawTapped } from "../map/markers";
import { distFromDevice } from "../map/popups";
import { openTrip } from "../mission/trip";
import { addPointFromCoords } from "../pins/coordinates";
import { kindIcon, MARKER_HEAD } from "../pins/icons";
import { showPin } from "../pins/list";
import { QLM_PLACE } from "../pins/spot-link";
import { addPin, kindOf, removePin, savePins } from "../pins/store";
import { texts } from "../texts";

const SPOT_REACH = 32;
/** Space between the finger and the menu, and between the menu and the map's edge. */
const BESIDE = 28;
const MARGIN = 6;

/** The point that the menu is open for; null when it is open for a spot. */
let marked: { la: number; lo: number } | null = null;

export function drawMarkedPoint(ctx: CanvasRenderingContext2D): void {
  if (marked) drawTapped(ctx, ...AM.toS(...AM.xy(marked.la, marked.lo)));
}

export const MapMenu = {
  /** Opens the menu for a point of the canvas. */
  menu(at: CanvasPoint): void {
    const pin = app.currentPins[MapMenu.hit(at)];
    attempt("vibration", () => navigator.vibrate?.(40));
    const { lat, lon } = AM.ll(...AM.toW(...at));
    if (pin) showPinMenu(pin);
    else showPointMenu(lat, lon);
    moveBeside(at);
    marked = pin ? null : { la: lat, lo: lon };
    requestBoatMap();
  },

  /** Index of the spot whose tip, or icon `head` pixels above it, is nearest to a point of the canvas; −1 for none. */
  hit([x, y]: CanvasPoint, reach = SPOT_REACH, head = MARKER_HEAD): number {
    let found = -1;
    let least = reach;
    app.currentPins.forEach((pin, i) => {
      const [px, py] = AM.toS(...AM.xy(pin.la, pin.lo));
      const distance = Math.min(Math.hypot(px - x, py - y), Math.hypot(px - x, py - head - y));
      if (distance >= least) return;
      least = distance;
      found = i;
    });
    return found;
  },

  close(): void {
    const box = query("#apMenu");
    if (box) box.hidden = true;
    if (marked) requestBoatMap();
    marked = null;
  },

  /** Shows a point on the bottom map, which lies behind the boat mode. Without a bottom map, the boat's map moves there. */
  openMap(la: number, lo: number): void {
    attempt("boat map: place", () => {
      if (app.grid) {
        closeBoatMode();
        showPin({ la, lo });
        return;
      }
      [AM.cx, AM.cy] = AM.xy(la, lo);
      requestBoatMap();
    });
  },

  /** Offers the kinds for a spot, without moving the menu. */
  kinds(pin: Pin): void {
    show(
      html`<b>${texts.automap.changeIcon}</b>`,
      pinKinds.map((kind) => [kindIcon(kind), texts.pins.kinds[kind], () => changeKind(pin, kind)]),
    );
    const { offsetLeft, offsetTop } = byId("apMenu");
    moveTo(offsetLeft, offsetTop);
  },
};

type Entry = [drawing: Node, label: string, run: () => void];

function show(heading: TemplateResult, entries: Entry[]): void {
  const box = byId("apMenu");
  const choose = (run: () => void) => () => {
    MapMenu.close();
    run();
  };
  render(
    html`
      <p>${heading}</p>
      ${entries.map(([drawing, label, run]) => html`<button type="button" @click=${choose(run)}>${drawing} ${label}</button>`)}
      <button class="x" type="button" @click=${choose(() => {})}>${texts.app.dialogs.close}</button>
    `,
    box,
  );
  box.hidden = false;
  box.scrollTop = 0;
  // The finger that has opened the menu may still be down.
  letRead(box);
}

function moveBeside([x, y]: CanvasPoint): void {
  const { offsetWidth: width, offsetHeight: height } = byId("apMenu");
  const bounds = { left: MARGIN, top: MARGIN, right: AM.W - MARGIN, bottom: AM.H - MARGIN };
  moveTo(...besidePoint(x, y, { width, height }, bounds, { gap: BESIDE, top: y - height / 2 }));
}

/** Moves the menu there, or as near as the map's edges allow. */
function moveTo(left: number, top: number): void {
  const { offsetWidth: width, offsetHeight: height, style } = byId("apMenu");
  style.left = `${Math.max(MARGIN, Math.min(left, AM.W - width - MARGIN))}px`;
  style.top = `${Math.max(MARGIN, Math.min(top, AM.H - height - MARGIN))}px`;
}

function showPinMenu(pin: Pin): void {
  const words = texts.automap.menu;
  const kind = kindOf(pin);
  const name = pin.note || (kind ? texts.pins.kinds[kind] : texts.pins.spot);
  const entries: Entry[] = [
    [icon("navigation"), words.send, () => openTrip(pin)],
    [icon("share-2"), texts.pins.link.title, () => void QLM_PLACE.share(pin.la, pin.lo, name, pin.k)],
    [icon("map"), words.openMap, () => MapMenu.openMap(pin.la, pin.lo)],
    [icon("repeat"), words.changeIcon, () => MapMenu.kinds(pin)],
    [icon("trash-2"), words.delete, () => void deletePin(pin)],
  ];
  show(heading(name, pin.d ? U.d(pin.d, 2) : "", pin.la, pin.lo), entries);
}

function showPointMenu(la: number, lo: number): void {
  const depth = depthOnBoatMap(la, lo);
  const known = Number.isNaN(depth) ? "" : `${texts.map.depth} ${U.d(depth, 2)}`;
  show(heading(texts.automap.mark, known, la, lo), [
    ...pinKinds.map((kind): Entry => {
      const label = texts.pins.kinds[kind];
      return [
        kindIcon(kind),
        label,
        () => saveSpot({ la, lo, d: Math.round(100 * depth) / 100 || 0, note: label, k: kind }),
      ];
    }),
    [
      icon("share-2"),
      texts.automap.menu.shareHere,
      () => void QLM_PLACE.share(la, lo, texts.pins.link.spot, "miesto"),
    ],
    [icon("map"), texts.automap.menu.openMap, () => MapMenu.openMap(la, lo)],
    [icon("map-pin-plus"), `${texts.pins.fromCoordinates}…`, () => void addPointFromCoords()],
  ]);
}

function heading(name: string, depth: string, la: number, lo: number): TemplateResult {
  const away = distFromDevice(la, lo);
  return html`<b>${name}</b>${depth && ` · ${depth}`}${away ? html`<small>📍 ${away}</small>` : nothing}`;
}

function saveSpot(pin: Pin): void {
  const stored = addPin({ ...pin, t: Date.now() });
  panelMessage(stored ? texts.automap.menu.saved(pin.note ?? "") : notStored(texts.pins.notStored));
}

async function deletePin(pin: Pin): Promise<void> {
  const isSure = await QDlg.confirm(texts.automap.menu.deleteAsk, { danger: true });
  // The account may have removed the spot while the question was open.
  if (isSure && app.currentPins.includes(pin)) removePin(pin);
}

/** Keeps a name that the angler has written; a name that came from the old kind changes with it. */
function changeKind(pin: Pin, kind: PinKind): void {
  const { kinds } = texts.pins;
  if (!pin.note || Object.values(kinds).includes(pin.note)) pin.note = kinds[kind];
  pin.k = kind;
  savePins();
}
