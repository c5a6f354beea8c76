/** How every pin looks, wherever it is drawn: a drop with its kind and its number. */

import { Fish, House, LifeBuoy, MapPin, Satellite, Sprout, Star, TreeDeciduous, Wheat } from "lucide";
import type { PinKind } from "../app/pin";
import { stamp } from "../base/canvas-stamp";
import { attempt } from "../base/guard";
import { news } from "../base/operation";
import { requestBoatMap } from "../boat/am";
import { compose } from "../map/overlays";

type Drawing = readonly (readonly [string, Record<string, string | number | undefined>])[];
type PinIcon = PinKind | "_pin" | "_home";

const rod: Drawing = [
  ["path", { d: "M4 20 19 5v10.5a2 2 0 0 1-4 0V14" }],
  ["circle", { cx: 7.5, cy: 16.5, r: 2.2 }],
  ["path", { d: "m4 20 1.6-1.6" }],
];

const pinIcons: Record<PinIcon, Drawing> = {
  miesto: Star,
  vyvazka: LifeBuoy,
  krmenie: Wheat,
  zaber: Fish,
  udica: rod,
  gps: Satellite,
  trava: Sprout,
  skebla: TreeDeciduous,
  _pin: MapPin,
  _home: House,
};

const PIN_COLOUR = "#e85d04";
const iconCache = new Map<PinIcon, HTMLImageElement>();

const known = (key: string): PinIcon => (Object.hasOwn(pinIcons, key) ? (key as PinIcon) : "_pin");

/** A whole SVG document. It has a size, because some browsers don't draw it without one. */
export function iconSvg(key: string, colour = "#fff", width = 2.3): string {
  const shapes = pinIcons[known(key)].map(([tag, attributes]) => {
    const written = Object.entries(attributes).map(([name, value]) => `${name}="${value}"`);
    return `<${tag} ${written.join(" ")}/>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24" viewBox="0 0 24 24" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round">${shapes.join("")}</svg>`;
}

/** The kind's own drawing for a menu, in the colour of the other icons. */
export function kindIcon(kind: PinKind): Element {
  const drawing = new DOMParser().parseFromString(iconSvg(kind, "currentColor", 2), "image/svg+xml");
  drawing.documentElement.classList.add("icon");
  return drawing.documentElement;
}

/** Images that are loading, and how often all of them had arrived: cached pictures of pins are then outdated. */
export const images = { loading: 0, arrived: 0 };

/** Returns at once; the views that show pins are painted again when the images have loaded. */
export function iconImage(name: string): HTMLImageElement {
  const key = known(name);
  const cached = iconCache.get(key);
  if (cached) return cached;
  const image = new Image();
  images.loading++;
  image.onload = image.onerror = () => {
    // Several load at the same time: one repaint shows them all.
    if (!--images.loading) attempt("pin icons", repaint);
  };
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(iconSvg(key))}`;
  iconCache.set(key, image);
  return image;
}

/** Event: the icons have loaded, and markers can be drawn with them. */
export const iconsArrived = news();

function repaint(): void {
  images.arrived++;
  requestBoatMap();
  compose();
  iconsArrived();
}

const SMALL = { r: 15, badge: 7.5, badgeFont: 9, labelFont: 14 };
const LARGE = { r: 18, badge: 8.5, badgeFont: 10, labelFont: 16 };

/** Space that a marker takes around its tip, shadow and badge included. */
const REACH = { side: 30, above: 60, below: 8 };

/**
 * Draws one marker with its tip at (x, y). All but its text is copied from a cache, because the shadow is too slow for
 * every frame.
 */
export function drawPinMarker(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  key: string | null,
  label: string,
  small: boolean,
): void {
  const image = key === null ? null : iconImage(key);
  const ready = image?.complete && image.width ? image : null;
  const badge = ready !== null && /^\d+$/.test(label);
  const size = small ? SMALL : LARGE;
  const look = `pin ${ready && key} ${small} ${badge}`;
  const [tipX, tipY] = stamp(ctx, x, y, look, REACH, (own) => paintPinMarker(own, ready, badge, size));

  if (ready && !badge) return;
  const at = badge ? BADGE_AT * size.r : 0;
  const font = !badge ? size.labelFont : label.length > 2 ? 7 : size.badgeFont;
  ctx.save();
  ctx.font = `800 ${font}px "Inter Variable", sans-serif`;
  ctx.textAlign = "center";
  ctx.textBaseline = "middle";
  ctx.fillStyle = "#fff";
  ctx.fillText(label, tipX + at, tipY + HEAD * size.r + at + 0.5);
  ctx.restore();
}

/** Middle of a large marker's head above its tip, in pixels. */
export const MARKER_HEAD = 31;
/** Middle of the head above the tip, and of the badge beside and below that, in radii of the head. */
const HEAD = -1.75;
const BADGE_AT = 0.78;

/** With the tip at the origin. */
function paintPinMarker(
  ctx: CanvasRenderingContext2D,
  image: HTMLImageElement | null,
  withBadge: boolean,
  { r, badge }: typeof SMALL,
): void {
  const cy = HEAD * r;
  ctx.beginPath();
  ctx.moveTo(0, 0);
  ctx.arc(0, cy, r, 0.78 * Math.PI, 2.22 * Math.PI);
  ctx.closePath();
  ctx.fillStyle = PIN_COLOUR;
  ctx.shadowColor = "rgba(0,0,0,.55)";
  ctx.shadowBlur = 6;
  ctx.fill();
  ctx.shadowColor = "transparent";
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.2;
  ctx.stroke();

  if (!image) return;
  const size = 1.25 * r;
  ctx.drawImage(image, -size / 2, cy - size / 2, size, size);
  if (!withBadge) return;
  ctx.beginPath();
  ctx.arc(BADGE_AT * r, cy + BADGE_AT * r, badge, 0, 2 * Math.PI);
  ctx.fillStyle = "#1b2330";
  ctx.fill();
  ctx.lineWidth = 1.6;
  ctx.stroke();
}
