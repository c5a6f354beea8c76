/**
 * The popup of a tapped point or pin, with the actions that other folders register. Order for a point: edge 10, sonar
 * 20, boat 30, new spot 40, swim 50; for a pin: boat 10, sonar 20, profile 40, copy 50, delete 60.
 */

import "./popups.css";
import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import { besidePoint } from "../base/beside";
import { byId, html, nothing, render, type TemplateResult } from "../base/dom";
import { distKm } from "../base/geo";
import { letRead } from "../base/glance";
import { type IconName, icon } from "../base/icons";
import { closeByEscape } from "../base/keys";
import { coordinates, U, wayText } from "../base/units";
import { type DepthGrid, latitudeOf, longitudeOf, toLocal } from "../scan/grid";
import { type Ride, rideNear } from "../scan/trips";
import { texts } from "../texts";
import { drawMap } from "./drawing";
import { addOverlay } from "./layers";
import { drawTapped } from "./markers";
import { measuring } from "./measuring";
import { compose } from "./overlays";
import { swimVector } from "./swim-way";
import { gridX, gridY, pointToScreen, type ScreenPoint, screenToCanvas, view } from "./view";

/** Middle of a marker's head above its tip, and how far from it a tap still counts. */
const PIN_HEAD_LIFT_PX = 26;
const PIN_HIT_RADIUS_PX = 26;
/** A ride passed here when it came closer than this, in metres. */
const RIDE_REACH = 8;
const MARGIN = 6;

/** A tapped point. `la` and `lo` stay valid; the other fields are worked out again when the grid has changed. */
export interface TappedPoint {
  la: number;
  lo: number;
  /** In the metres of the current grid. */
  x: number;
  y: number;
  /** The cell's middle and depth; null outside the measured area. */
  cell: { la: number; lo: number; d: number } | null;
  /** The ride that passed here: its trip and the time. */
  ride: Ride | null;
}

interface Action<Subject> {
  order: number;
  icon: IconName;
  label: () => string;
  /** When missing, the action is always offered. */
  when?: (subject: Subject) => boolean;
  run: (subject: Subject) => void;
}
type PointAction = Action<TappedPoint>;
type PinAction = Action<Pin>;

const pointActions: PointAction[] = [];
const pinActions: PinAction[] = [];

export const addPointAction = (action: PointAction) => insert(pointActions, action);
export const addPinAction = (action: PinAction) => insert(pinActions, action);

function insert<T extends { order: number }>(actions: T[], action: T): void {
  actions.push(action);
  actions.sort((a, b) => a.order - b.order);
}

/** The tapped point that the popup is about; null for a pin. */
let tapped: { la: number; lo: number } | null = null;

export function setUpPopups(): void {
  closeByEscape(byId("mpop"), closeMapPopup);
  addOverlay({
    order: 155,
    draw: (ctx) => tapped && drawTapped(ctx, ...pointToScreen(tapped.la, tapped.lo)),
  });
}

export function closeMapPopup(): void {
  byId("mpop").hidden = true;
  if (!tapped) return;
  tapped = null;
  compose();
}

/** A tap or long press on the map. */
export function showPointPopup(tap: ScreenPoint): void {
  const grid = app.grid;
  if (!grid) return;
  const [px, py] = screenToCanvas(tap.clientX, tap.clientY);
  const x = gridX(px);
  const y = gridY(py);
  if (measuring.on) {
    measuring.points.push({ x, y });
    drawMap();
    return;
  }
  const pin = pinAtPx(px, py);
  if (pin) {
    open(
      tap,
      pinContent(pin),
      actionsOf(pinActions, pin, () => pin),
    );
    return;
  }
  const point = pointAt(grid, latitudeOf(grid, y), longitudeOf(grid, x));
  open(tap, ...pointPopup(grid, point));
  tapped = point;
  compose();
}

/** What the grid knows about a point. */
export function pointAt(grid: DepthGrid, la: number, lo: number): TappedPoint {
  const { x, y } = toLocal(grid, { la, lo });
  const i = Math.floor((x - grid.xmin) / grid.step + 0.5);
  const j = Math.floor((y - grid.ymin) / grid.step + 0.5);
  const inside = i >= 0 && j >= 0 && i < grid.nx && j < grid.ny;
  const d = inside ? grid.z[j * grid.nx + i] : Number.NaN;
  const cell = Number.isNaN(d)
    ? null
    : {
        la: latitudeOf(grid, grid.ymin + j * grid.step),
        lo: longitudeOf(grid, grid.xmin + i * grid.step),
        d,
      };
  return { la, lo, x, y, cell, ride: rideNear(grid, x, y, RIDE_REACH, 2) };
}

function pointPopup(grid: DepthGrid, point: TappedPoint): [TemplateResult, TemplateResult[]] {
  const way = swimVector(point);
  const content = html`
    <b>${point.cell ? U.d(point.cell.d, 2) : texts.map.popups.outside}</b>
    ${way ? html`<span>${texts.map.popups.fromSwim} ${way.txt}</span>` : nothing}
  `;
  // A live map gets a new grid every few seconds, with other metres and other trips.
  const now = () =>
    app.grid && app.grid !== grid
      ? sameMoment(pointAt(app.grid, point.la, point.lo), point, app.grid)
      : point;
  return [content, actionsOf(pointActions, point, now)];
}

/** Finds the offered ride again: in the new grid its trip may have another index. */
function sameMoment(point: TappedPoint, { ride }: TappedPoint, { trips }: DepthGrid): TappedPoint {
  const ti = ride ? trips.findIndex(({ t0, t1 }) => t0 <= ride.t && ride.t <= t1) : -1;
  return ride && ti >= 0 ? { ...point, ride: { ti, t: ride.t } } : point;
}

function pinContent(pin: Pin): TemplateResult {
  const way = swimVector(pin);
  const away = distFromDevice(pin.la, pin.lo);
  return html`
    <span class="title"><b>${texts.map.spot} ${app.currentPins.indexOf(pin) + 1}</b>${pin.d ? ` · ${U.d(pin.d, 2)}` : ""}</span>
    ${pin.note ? html`<span>${pin.note}</span>` : nothing}
    ${way ? html`<span>${texts.map.popups.fromSwim} ${way.txt}</span>` : nothing}
    ${away ? html`<span>📍 ${away}</span>` : nothing}
    <code>${coordinates(pin.la, pin.lo)}</code>
  `;
}

function actionsOf<Subject>(
  actions: Action<Subject>[],
  subject: Subject,
  now: () => Subject,
): TemplateResult[] {
  return actions
    .filter(({ when }) => !when || when(subject))
    .map(({ icon: drawing, label, run }) => {
      const act = () => {
        run(now());
        closeMapPopup();
      };
      return html`<button type="button" @click=${act}>${icon(drawing)} ${label()}</button>`;
    });
}

function open({ clientX, clientY }: ScreenPoint, content: TemplateResult, actions: TemplateResult[]): void {
  const { close } = texts.app.dialogs;
  const popup = byId("mpop");
  render(
    html`
      <div class="about">${content}</div>
      <button class="icon-only closing" type="button" title=${close} aria-label=${close} @click=${closeMapPopup}>${icon("x")}</button>
      <div class="menu">${actions}</div>
    `,
    popup,
  );
  letRead(popup);
  popup.hidden = false;
  // The element keeps the scroll position of the last popup.
  popup.scrollTop = 0;
  const box = popup.parentElement!.getBoundingClientRect();
  const size = { width: popup.offsetWidth, height: popup.offsetHeight };
  // Only a part of the map may be in sight. At the page's foot a phone has its rail, which would cover the popup.
  const foot = Number.parseFloat(getComputedStyle(document.body).paddingBottom) || 0;
  const bounds = {
    left: MARGIN,
    top: Math.max(0, -box.top) + MARGIN,
    right: view.boxW - MARGIN,
    bottom: Math.min(view.boxH, window.innerHeight - foot - box.top) - MARGIN,
  };
  const [x, y] = [clientX - box.left, clientY - box.top];
  const [left, top] = besidePoint(x, y, size, bounds, { gap: 24, top: y + 10 });
  popup.style.left = `${left}px`;
  popup.style.top = `${Math.max(MARGIN, Math.min(top, view.boxH - size.height - MARGIN))}px`;
  // The visible part of the map may be lower than the popup.
  if (bounds.bottom - bounds.top < size.height) popup.scrollIntoView({ block: "nearest" });
}

/** The pin whose marker's head is nearest to this canvas position. Markers stand upright on a turned map. */
export function pinAtPx(x: number, y: number): Pin | null {
  const grid = app.grid;
  if (!grid) return null;
  const liftX = PIN_HEAD_LIFT_PX * Math.sin(view.mapRotation);
  const liftY = PIN_HEAD_LIFT_PX * Math.cos(view.mapRotation);
  let nearest: Pin | null = null;
  let least = PIN_HIT_RADIUS_PX;
  for (const pin of app.currentPins) {
    const [footX, footY] = pointToScreen(pin.la, pin.lo);
    const distance = Math.hypot(footX - liftX - x, footY - liftY - y);
    if (distance >= least) continue;
    least = distance;
    nearest = pin;
  }
  return nearest;
}

/** Distance from the tablet; empty while the tablet's position is unknown. */
export function distFromDevice(la: number, lo: number): string {
  const { fix } = Tablet;
  if (!fix) return "";
  const metres = distKm([fix.lat, fix.lon], [la, lo]) * 1000;
  return `${texts.map.popups.fromTablet} ${wayText(metres)}`;
}
