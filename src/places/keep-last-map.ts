/** Makes the picture of the last map, with which the next start of the page begins. */

import { storeOwner } from "../app/owner";
import { hasAccess } from "../app/session";
import { app } from "../app/state";
import { database } from "../base/database";
import { hasSpaceFor } from "../base/disk-space";
import { byId } from "../base/dom";
import type { LatLonPair } from "../base/geo";
import { idleMoment } from "../base/idle";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { groundTiles } from "../map/base-map";
import { compositeKey, isCurrent, mapComposite } from "../map/composite";
import { optionNumber } from "../map/option-values";
import { paletteKey } from "../map/palettes";
import { currentViewGeo, type Ground, shownGround, view } from "../map/view";
import type { MadeOf } from "../scan/read-ahead";
import { isUsers, shownVersions } from "./map-scans";

export interface LastMap {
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

/** The script in the page's head opens this database, too. */
const maps = database("qlm-lastmap", "maps");
const KEY = "last";

/** The picture is made this much later: before, tiles still come, and the angler begins to use the map, in ms. */
const KEPT_AFTER = 4000;
const QUALITY = 0.85;
/** At most this many scans are read ahead: with more, the angler should see the progress. */
const READ_AHEAD = 8;

/**
 * The picture is only shown in the circumstances in which it was made: it must be the user's own, and mustn't jump or change
 * its words or colours when the real map comes.
 */
export function circumstances(): string {
  const { lang, dataset } = document.documentElement;
  const colours = paletteKey("depth");
  return [storeOwner(), lang, dataset.theme, colours, innerWidth, innerHeight, devicePixelRatio].join("|");
}

/** The key of the map that the stored picture shows. */
let kept = compositeKey;
let timer = 0;

export function keepSoon(): void {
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
  const last: Omit<LastMap, "picture"> = {
    made: circumstances(),
    width: view.boxW,
    height: view.boxH,
    above: byId("stats").getBoundingClientRect().height,
    rail: document.body.style.getPropertyValue("--rail"),
    credits: byId("attr").hidden ? "" : byId("attr").textContent,
    source: byId("src").textContent,
    centre: [grid.lat0, grid.lon0],
    tiles: groundTiles(),
    scans: shownVersions(),
    ground: shownGround(),
    madeOf: madeOf(),
  };
  try {
    const picture = await pictureOfMap();
    if (!picture || !(await hasSpaceFor(picture.size)) || kept !== shows) return;
    await maps("readwrite", (store) => void store.put({ ...last, picture }, KEY));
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
