/** The map without scans: a square around the best known position, for the base map and the spots. It follows the user. */

import { showMessage } from "../app/message";
import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { query } from "../base/dom";
import { distKm, type LatLon, METRES_PER_LAT, metresPerLon } from "../base/geo";
import { attempt } from "../base/guard";
import { requestBoatMap } from "../boat/am";
import { Live } from "../boat/live";
import { fillTripList } from "../echo/trip-list";
import { clearMap, drawMap } from "../map/drawing";
import { offerModes } from "../map/modes";
import { pinsChanged } from "../pins/news";
import { areMoreComing } from "../places/searches";
import { anglersPosition, currentPlace } from "../places/sess";
import { unfinished } from "../scan/finish";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import { clearStats } from "./statistics";

/** In metres. */
const HALF = 300;
const STEP = 2;
/** The empty map moves along once the user is this far from its middle. */
const MOVES_KM = 0.2;

function bestPosition(): LatLon | null {
  const here = attempt("position", anglersPosition);
  if (here) return here;
  if (Live.on && Live.last && Number.isFinite(Live.last.la)) return { lat: Live.last.la, lon: Live.last.lo };
  const pins = app.currentPins;
  if (pins.length) {
    const mean = (of: "la" | "lo") => pins.reduce((sum, pin) => sum + pin[of], 0) / pins.length;
    return { lat: mean("la"), lon: mean("lo") };
  }
  const place = currentPlace();
  return place?.lat != null && place.lon != null ? { lat: place.lat, lon: place.lon } : null;
}

function emptyGrid({ lat, lon }: LatLon): DepthGrid {
  const n = (2 * HALF) / STEP + 1;
  const none = new Float64Array(n * n).fill(Number.NaN);
  return {
    empty: true,
    lat0: lat,
    lon0: lon,
    kx: metresPerLon(lat),
    ky: METRES_PER_LAT,
    step: STEP,
    nx: n,
    ny: n,
    xmin: -HALF,
    ymin: -HALF,
    filledRaw: none,
    // There is nothing to smooth.
    ...unfinished(none),
    rawH: null,
    rawW: null,
    rawM: null,
    rawE: null,
    trips: [],
    pts: [],
    dmin: 0,
    dmax: 5,
    clo: 0,
    chi: 5,
    temp: Number.NaN,
    dist: 0,
    area: 0,
    n: 0,
    drop: 0,
    total: 0,
  };
}

/** Without a scan there is no sonar either: the map takes its space. */
export const makeSpace = () =>
  query(".main")?.toggleAttribute("data-bare", !app.grid || app.grid.empty === true);

/** Pass null when the user knows why the map is empty. Returns a function that removes the message. */
export function showEmptyMap(message: string | null): () => void {
  const position = bestPosition();
  const grid = position && emptyGrid(position);
  app.grid = grid;
  app.sel = -1;
  makeSpace();
  clearStats(grid);
  const endMessage =
    message === null || (!app.scans.length && areMoreComing())
      ? () => {}
      : showMessage(grid ? message : `${message} ${texts.survey.noPosition}`);
  requestBoatMap();
  return endMessage;
}

/** Updates the other views one after the other, so that the page can first paint the tap that has hidden the last scan. */
export async function drawEmptyMap(): Promise<void> {
  const { grid } = app;
  for (const show of [offerModes, grid ? drawMap : clearMap, fillTripList, pinsChanged]) {
    await breathe();
    // A newer map has updated all this already.
    if (app.grid !== grid) return;
    attempt("empty map", show);
  }
}

/** Whether there is a position for the first empty map, or one far from the middle of the current one. */
export function isEmptyMapOutdated(): boolean {
  const position = bestPosition();
  if (!position) return false;
  const { grid } = app;
  if (!grid) return true;
  return grid.empty === true && distKm([grid.lat0, grid.lon0], [position.lat, position.lon]) > MOVES_KM;
}
