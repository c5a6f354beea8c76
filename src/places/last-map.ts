/**
 * At the start the last map stands there at once: a picture of it, until the real one is drawn. It shows the whole lake in its
 * depths, as that one opens.
 */

import "./last-map.css";
import { pageRearranged } from "../app/layout";
import { standInForLoaded } from "../app/loading";
import { storeOwner } from "../app/owner";
import { isAround } from "../app/place";
import { hasAccess, hasSessionEnded, testMode } from "../app/session";
import { app } from "../app/state";
import { Tablet, tabletNews } from "../app/tablet";
import { database } from "../base/database";
import { hasSpaceFor } from "../base/disk-space";
import { byId, html, query, setText } from "../base/dom";
import type { LatLonPair } from "../base/geo";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { idleMoment } from "../base/idle";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { boatPosition, linkBack } from "../boat/news";
import { groundTiles } from "../map/base-map";
import { compositeKey, isCurrent, mapComposite, offerPicture } from "../map/composite";
import { drawnInSteps } from "../map/drawing-steps";
import { legendDrawn } from "../map/legend";
import { optionNumber } from "../map/option-values";
import { paletteKey } from "../map/palettes";
import { tileImage } from "../map/tiles";
import { currentViewGeo, fitsRoom, type Ground, shownGround, showsGround, view } from "../map/view";
import type { MadeOf } from "../scan/read-ahead";
import { forgetAhead } from "../survey/ahead";
import { texts } from "../texts";
import { isUsers, shownVersions } from "./map-scans";

interface LastMap {
  picture: Blob;
  /** In what circumstances it was made. */
  made: string;
  /** Of the map's box, and of the figures above it, in CSS pixels. */
  width: number;
  height: number;
  above: number;
  /** How wide the rail was: with large text the page gives way to it. */
  rail?: string;
  /** Who made the ground under it, and what it was made of: the line under the app's title. */
  credits: string;
  source: string;
  centre: LatLonPair;
  /** The addresses of that ground's tiles. */
  tiles?: string[];
  /** What it was made of, and what it shows. */
  scans?: string;
  ground?: Ground;
  /** Read anew while the next page is being built. */
  madeOf?: MadeOf;
}

/** As the page's head has read it, with its picture ready to be seen. */
export interface ReadyMap extends LastMap {
  image: HTMLImageElement;
}

declare global {
  interface Window {
    /** What the page's head has read. */
    QLMLastMap?: Promise<ReadyMap | null>;
  }
}

/** The head of the pages opens it, too. */
const maps = database("qlm-lastmap", "maps");
const KEY = "last";

/** What stands around the map has come by then, in ms. */
const PAGE_STANDS_AFTER = 2000;
/** Until then tiles come, and the angler begins to use the map, in ms. */
const KEPT_AFTER = 4000;
const QUALITY = 0.85;
/** Of more scans the angler is told how the reading goes on. */
const READ_AHEAD = 8;

/** Nobody else's map is shown, and none that would jump or change its words or colours when the real one comes. */
function circumstances(): string {
  const { lang, dataset } = document.documentElement;
  const colours = paletteKey("depth");
  return [storeOwner(), lang, dataset.theme, colours, innerWidth, innerHeight, devicePixelRatio].join("|");
}

export const lastMap = () => html`
  <figure id="lastMap" hidden>
    <small></small>
    <figcaption role="status">${icon("loader-circle")} <span><b>${texts.places.lastMap}</b> <span id="lastStep">${texts.app.loading}</span></span></figcaption>
  </figure>
`;

/** There is a map, or there should be none. */
let isOver = false;
let shown: LastMap | null = null;

export function setUpLastMap(): void {
  // A map has been composed, or emptied. The start draws a legend, too.
  setTimeout(() => legendDrawn.also(endWithMap));
  // Whoever looks for his boat must not find it on an old picture.
  linkBack.also(endLastMap);
  boatPosition.also(endLastMap);
  tabletNews.also(endElsewhere);
  drawnInSteps.also(keepSoon);
  void window.QLMLastMap?.then((last) => last && attempt("last map", () => show(last)));
}

function show(last: ReadyMap): void {
  const { image, made, width, height, above, rail, credits, source } = last;
  URL.revokeObjectURL(image.src);
  if (rail) document.body.style.setProperty("--rail", rail);
  const box = view.mapCanvas.parentElement!;
  const isFitting = made === circumstances() && Math.floor(box.getBoundingClientRect().width) === width;
  // Whoever is signed out gets no map after it.
  if (!hasAccess() || hasSessionEnded() || testMode() || !isFitting) return;
  shown = last;
  endElsewhere();
  if (isOver) return;
  const figure = byId("lastMap");
  image.alt = texts.places.lastMap;
  figure.prepend(image);
  setText(query("#lastMap > small"), credits);
  // The real one will have the same place.
  view.heldH = height;
  box.style.height = `${height}px`;
  window.addEventListener("resize", letGo, { once: true });
  setText(byId("src"), source);
  byId("stats").style.minHeight = `${above}px`;
  figure.hidden = false;
  offerPicture({ image, fits: () => showsMap(last), taken: endLastMap });
  const tell = (step: string) => {
    setText(byId("lastStep"), step);
    // The real one lies on the same ground. While it is read the page has time: not before, and not while it is drawn.
    last.tiles?.forEach(tileImage);
  };
  standInForLoaded({ tell, end: endLastMap });
}

/** The real map is there, in the same place, and only has to be drawn. */
function showsMap({ width, height, scans, ground }: LastMap): boolean {
  const isSame = scans && scans === shownVersions() && app.mapMode === "depth";
  return Boolean(isSame && ground) && view.boxW === width && view.boxH === height && showsGround(ground!, 1);
}

function endWithMap(): void {
  // Its scans were deleted on another device: the next start would promise them again.
  if (shown && !isOver && !app.scans.length) forgetLastMap();
  endLastMap();
}

export function endLastMap(): void {
  if (isOver) return;
  isOver = true;
  offerPicture(null);
  forgetAhead();
  byId("lastMap").hidden = true;
  byId("stats").removeAttribute("style");
  standInForLoaded(null);
  setTimeout(letGo, PAGE_STANDS_AFTER);
}

function letGo(): void {
  if (view.heldH === null) return;
  view.heldH = null;
  if (!fitsRoom()) pageRearranged();
}

/** The tablet is at another water. */
function endElsewhere(): void {
  const { fix } = Tablet;
  if (fix && shown && !isAround(shown.centre, [fix.lat, fix.lon])) endLastMap();
}

/** What the kept picture shows. */
let kept = compositeKey;
let timer = 0;

function keepSoon(): void {
  clearTimeout(timer);
  if (compositeKey !== kept && opensLikeThis()) timer = window.setTimeout(keep, KEPT_AFTER);
}

/** The next start would bring this map, and show it so. */
const opensLikeThis = () =>
  app.mapMode === "depth" &&
  app.grid?.empty !== true &&
  isCurrent(compositeKey) &&
  view.mapRotation === 0 &&
  currentViewGeo() === null &&
  !document.fullscreenElement &&
  !app.scans.some((scan) => scan.on && isUsers(scan));

async function keep(): Promise<void> {
  await idleMoment();
  const { grid } = app;
  // Whoever has a boat on the water needs all of the tablet.
  if (!grid || !opensLikeThis() || app.boatMode || Auto.connected || Live.on || !hasAccess()) return;
  const shows = compositeKey;
  kept = shows;
  const made = circumstances();
  const { boxW: width, boxH: height } = view;
  const above = byId("stats").getBoundingClientRect().height;
  const source = byId("src").textContent;
  const credits = byId("attr").hidden ? "" : byId("attr").textContent;
  try {
    const picture = await pictureOfMap();
    if (!picture || !(await hasSpaceFor(picture.size)) || kept !== shows) return;
    const last: LastMap = {
      picture,
      made,
      width,
      height,
      above,
      rail: document.body.style.getPropertyValue("--rail"),
      credits,
      source,
      centre: [grid.lat0, grid.lon0],
      tiles: groundTiles(),
      scans: shownVersions(),
      ground: shownGround(),
      madeOf: madeOf(),
    };
    await maps("readwrite", (store) => void store.put(last, KEY));
  } catch (error) {
    console.info("last map:", error);
  }
}

/** What the account has brought lies here as archives, which are read in another way. */
function madeOf(): MadeOf | undefined {
  const recordings = app.scans.filter(({ on }) => on).map(({ key }) => key ?? "");
  const isOurs = recordings.every((key) => key.startsWith("live:"));
  return isOurs && recordings.length <= READ_AHEAD
    ? { recordings, smoothing: optionNumber("optSmooth") }
    : undefined;
}

/** Without what changes or can be pressed: spots, the tablet, the boat. */
function pictureOfMap(): Promise<Blob | null> {
  const canvas = document.createElement("canvas");
  canvas.width = view.mapCanvas.width;
  canvas.height = view.mapCanvas.height;
  const ctx = canvas.getContext("2d", { alpha: false })!;
  ctx.fillStyle = getComputedStyle(view.mapCanvas.parentElement!).backgroundColor;
  ctx.fillRect(0, 0, canvas.width, canvas.height);
  ctx.drawImage(view.bgCanvas, 0, 0);
  ctx.drawImage(mapComposite!, 0, 0);
  return new Promise((resolve) => canvas.toBlob(resolve, "image/jpeg", QUALITY));
}

/** A scan on it was deleted. The next map brings a new one. */
export function forgetLastMap(): void {
  kept = null;
  maps("readwrite", (store) => void store.delete(KEY)).catch((error) => console.info("last map:", error));
}
