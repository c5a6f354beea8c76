/**
 * Shows a picture of the last map at once after the start, until the real map is drawn. Like the real map when it opens, the
 * picture shows the depths of the whole lake.
 */

import "./last-map.css";
import { pageRearranged } from "../app/layout";
import { standInForLoaded } from "../app/loading";
import { isAround } from "../app/place";
import { hasAccess, hasSessionEnded, testMode } from "../app/session";
import { app } from "../app/state";
import { Tablet, tabletNews } from "../app/tablet";
import { byId, html, query, setText } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { boatPosition, linkBack } from "../boat/news";
import { offerPicture } from "../map/composite";
import { drawnInSteps } from "../map/drawing-steps";
import { legendDrawn } from "../map/legend";
import { tileImage } from "../map/tiles";
import { fitsPage, showsGround, view } from "../map/view";
import { forgetAhead } from "../survey/ahead";
import { texts } from "../texts";
import { circumstances, forgetLastMap, keepSoon, type LastMap } from "./keep-last-map";
import { shownVersions } from "./map-scans";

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

/** Everything around the map is there by then, in ms. */
const PAGE_STANDS_AFTER = 2000;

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
