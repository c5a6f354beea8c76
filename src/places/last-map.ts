/**
 * Shows a picture of the last map at once after the start, until the real map is drawn. Like the real map when it opens, the
 * picture shows the depths of the whole lake.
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
import { currentViewGeo, fitsPage, type Ground, shownGround, showsGround, view } from "../map/view";
import type { MadeOf } from "../scan/read-ahead";
import { forgetAhead } from "../survey/ahead";
import { texts } from "../texts";
import { isUsers, shownVersions } from "./map-scans";

interface LastMap {
  picture: Blob;
  /** The `circumstances` in which it was made. */
  made: string;
  /** Size of the map's box, and height of the figures above it, in CSS pixels. */
  width: number;
  height: number;
  above: number;
  /** How wide the rail was: with large text the page gives way to it. */
  rail?: string;
  /** The credits of the ground under it, and the line under the app's title, which names the scans. */
  credits: string;
  source: string;
  centre: LatLonPair;
  /** The addresses of the ground's tiles. */
  tiles?: string[];
  /** The versions of its scans, and the part of the ground that it shows. */
  scans?: string;
  ground?: Ground;
  /** What to read ahead while the next page is being built. */
  madeOf?: MadeOf;
}

/** The last map as the script in the page's head has read it, with the picture ready to be shown. */
export interface ReadyMap extends LastMap {
  image: HTMLImageElement;
}

declare global {
  interface Window {
    /** Set by the script in the page's head. */
    QLMLastMap?: Promise<ReadyMap | null>;
  }
}

/** The script in the page's head opens this database, too. */
const maps = database("qlm-lastmap", "maps");
const KEY = "last";

/** Everything around the map is there by then, in ms. */
const PAGE_STANDS_AFTER = 2000;
/** The picture is made this much later: before, tiles still come, and the angler begins to use the map, in ms. */
const KEPT_AFTER = 4000;
const QUALITY = 0.85;
/** At most this many scans are read ahead: with more, the angler should see the progress. */
const READ_AHEAD = 8;

/**
 * The picture is only shown in the circumstances in which it was made: it must be the user's own, and mustn't jump or change
 * its words or colours when the real map comes.
 */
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

/** The picture is no longer needed: there is a map, or there should be none. */
let isOver = false;
let shown: LastMap | null = null;

export function setUpLastMap(): void {
  // A legend is drawn when a map has been composed, or emptied. Deferred, because the start draws one, too.
  setTimeout(() => legendDrawn.also(endWithMap));
  // An angler who looks for his boat must not be shown an old picture.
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
  // A user who is signed out would get no map after the picture.
  if (!hasAccess() || hasSessionEnded() || testMode() || !isFitting) return;
  shown = last;
  endElsewhere();
  if (isOver) return;
  const figure = byId("lastMap");
  image.alt = texts.places.lastMap;
  figure.prepend(image);
  setText(query("#lastMap > small"), credits);
  // The real map will take up the same space.
  view.heldH = height;
  box.style.height = `${height}px`;
  window.addEventListener("resize", letGo, { once: true });
  setText(byId("src"), source);
  byId("stats").style.minHeight = `${above}px`;
  figure.hidden = false;
  offerPicture({ image, fits: () => showsMap(last), taken: endLastMap });
  const tell = (step: string) => {
    setText(byId("lastStep"), step);
    // Load the ground's tiles for the real map now: the page is idle while the scans are read, but not before, nor while the
    // map is drawn.
    last.tiles?.forEach(tileImage);
  };
  standInForLoaded({ tell, end: endLastMap });
}

/** Whether the real map will look the same as the picture, at the same position. */
function showsMap({ width, height, scans, ground }: LastMap): boolean {
  const isSame = scans && scans === shownVersions() && app.mapMode === "depth";
  return Boolean(isSame && ground) && view.boxW === width && view.boxH === height && showsGround(ground!, 1);
}

function endWithMap(): void {
  // Its scans were deleted on another device: the next start would show them again.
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
  if (!fitsPage()) pageRearranged();
}

/** Removes the picture when the tablet is at another water. */
function endElsewhere(): void {
  const { fix } = Tablet;
  if (fix && shown && !isAround(shown.centre, [fix.lat, fix.lon])) endLastMap();
}

/** The key of the map that the stored picture shows. */
let kept = compositeKey;
let timer = 0;

function keepSoon(): void {
  clearTimeout(timer);
  if (compositeKey !== kept && opensLikeThis()) timer = window.setTimeout(keep, KEPT_AFTER);
}

/** Whether the next start would open this map, in this view. */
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
  // While a boat is on the water, the picture would take time from more important work.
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

/** Undefined when a scan came from the account: those are stored as archives, which can't be read ahead. */
function madeOf(): MadeOf | undefined {
  const recordings = app.scans.filter(({ on }) => on).map(({ key }) => key ?? "");
  const isOurs = recordings.every((key) => key.startsWith("live:"));
  return isOurs && recordings.length <= READ_AHEAD
    ? { recordings, smoothing: optionNumber("optSmooth") }
    : undefined;
}

/** The picture leaves out what changes or can be pressed: spots, the tablet, the boat. */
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

/** Deletes the picture, because a scan on it was deleted. The next map makes a new one. */
export function forgetLastMap(): void {
  kept = null;
  maps("readwrite", (store) => void store.delete(KEY)).catch((error) => console.info("last map:", error));
}
