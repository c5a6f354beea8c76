/**
 * Fetches the maps of the angler's surroundings and lakes while there is internet, and warns where there is neither. The boat's
 * own Wi-Fi has none.
 */

import type { LatLon } from "../base/geo";
import "./offline.css";
import { mayFetchTilesAhead } from "../app/settings";
import { app } from "../app/state";
import { findTablet, Tablet } from "../app/tablet";
import { toast } from "../app/toast";
import { html, query, render, setText, type TemplateResult } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { readJson, writeJson } from "../base/store";
import { AM, positionOfMap } from "../boat/am";
import { wifiJoined } from "../boat/news";
import { boatModeOpened, closeBoatMode } from "../boat/screen";
import { keptList } from "../library/cloud";
import { retryFailedTiles } from "../map/base-map";
import { TileSources } from "../map/tile-sources";
import { openTileCache } from "../map/tiles";
import { anglersPosition, Sess } from "../places/sess";
import { texts } from "../texts";
import {
  isStored,
  lakesAmong,
  onlyStored,
  planJobs,
  readDownloadState,
  showsDetail,
  type TileDownloadState,
  type TileJob,
  withMap,
} from "./offline-plan";
import { fetchAll, forgetRefusal, hasRefused, online, txty, urls } from "./tile-fetching";

const KEY = "qlm-mapdl";
/** Zoom at which a map counts as detailed. */
const DETAIL = 17;

/** When maps are fetched and warnings given, in ms. */
const FIRST_RUN = 12_000;
const RUN_EVERY = 600_000;
const RUN_AFTER_ONLINE = 3000;
const RUN_AFTER_PANEL = 400;
const FIRST_WARNING = 14_000;
const WARNING_AFTER_OFFLINE = 500;
/** Leaves the boat mode time to show STOP first. */
const WARNING_AFTER_PANEL = 100;
/** By then the tablet knows that the boat's network has no internet. */
const WARNING_AFTER_WIFI = 1800;
/** The tablet's position may take this long. */
const FIX_LIMIT = 15_000;
const NOTICE = 9000;

/** The last message about a failed run, so that it isn't repeated every ten minutes. */
let told = "";

/** The angler has closed the warning: it comes back only after a map or the internet was available in between. */
let isWarned = false;

export const MapDL = {
  /** Whether a run is under way, whether it must end, and whether none may begin until the next start of the app. */
  run: false,
  stop: false,
  paused: false,

  urls,
  txty,
  fetchAll,
  online,

  st: (): TileDownloadState => readJson(KEY, readDownloadState, {}),
  put: (state: TileDownloadState): boolean => writeJson(KEY, state),

  /** True also when that can't be found out: a false warning would be worse than none. */
  async haveDetail(lat: number, lon: number): Promise<boolean> {
    try {
      if (showsDetail(await onlyStored(MapDL.st()), { lat, lon })) return true;
      const cache = await openTileCache();
      const tile = await cache.match(TileSources.sat.url(DETAIL, ...txty(lat, lon, DETAIL)));
      return tile?.ok === true;
    } catch {
      return true;
    }
  },

  warnBox(text: string): void {
    if (!text) {
      query("#offWarn")?.remove();
      return;
    }
    const box = boxOf("offWarn", warning);
    setText(box.querySelector("p"), text);
  },

  async warn(position: LatLon | null = MapDL.pos()): Promise<void> {
    if (!position) return;
    const isFine = (await online()) || (await MapDL.haveDetail(position.lat, position.lon));
    const { missing, missingUnseen } = texts.automap.offline;
    if (isFine) isWarned = false;
    MapDL.warnBox(isFine || isWarned ? "" : mayFetchTilesAhead() ? missing : missingUnseen);
  },

  /** The best position that is known. */
  pos(): LatLon | null {
    return tabletOrBoat() ?? MapDL.st().pos ?? positionOfMap();
  },

  pill(text: string, fraction = 0): void {
    if (!text) {
      query("#mapDl")?.remove();
      return;
    }
    const pill = boxOf("mapDl", progress);
    const share = Math.round(fraction * 100);
    setText(pill.querySelector("p"), text);
    setText(pill.querySelector("b"), `🗺️ ${share} %`);
    pill.querySelector("i")!.style.width = `${share}%`;
  },

  /** The angler's lakes: where places and scans lie. */
  lakes(position: LatLon | null): LatLon[] {
    const places = attempt("places", () => Sess.d.list) ?? [];
    const scans = keptList("list");
    const at = ({ lat, lon }: { lat: number | null; lon: number | null }) => ({
      lat: Number(lat),
      lon: Number(lon),
    });
    return lakesAmong([...places, ...scans].map(at), position);
  },

  /** Fetches the missing maps. After an interruption, the next run goes on from there. */
  async auto(): Promise<void> {
    if (!mayFetchTilesAhead() || MapDL.run || MapDL.paused || AM._saving || hasRefused()) return;
    MapDL.run = true;
    MapDL.stop = false;
    try {
      await fetchMaps();
    } catch (error) {
      console.warn("offline maps:", error);
    } finally {
      MapDL.run = false;
      MapDL.pill("");
    }
  },
};

/** Fetches the missing maps for an angler who asks for them, whatever has stopped or prevented that before. */
export async function fetchMapsByHand(): Promise<void> {
  MapDL.paused = false;
  MapDL.stop = false;
  forgetRefusal();
  told = "";
  await MapDL.auto();
}

export function setUpOfflineMap(): void {
  const warn = () => void MapDL.warn();
  const run = () => void MapDL.auto();
  setTimeout(run, FIRST_RUN);
  setInterval(run, RUN_EVERY);
  setTimeout(warn, FIRST_WARNING);
  window.addEventListener("online", () => setTimeout(run, RUN_AFTER_ONLINE));
  window.addEventListener("offline", () => setTimeout(warn, WARNING_AFTER_OFFLINE));
  wifiJoined.also(() => {
    setTimeout(warn, WARNING_AFTER_WIFI);
    setTimeout(run, RUN_AFTER_ONLINE);
  });
  boatModeOpened.also(() => {
    setTimeout(warn, WARNING_AFTER_PANEL);
    setTimeout(run, RUN_AFTER_PANEL);
  });
  boatModeOpened.also(placeBoxes);
  closeBoatMode.also(placeBoxes);
}

/**
 * Moves the warning and the progress onto the map that they are about, where they cover no other screen and no button. The
 * guide to the first trip would cover the progress, so it takes that in.
 */
function placeBoxes(): void {
  const map = query(app.boatMode ? "#qMap" : ".canvaswrap") ?? document.body;
  for (const id of ["offWarn", "mapDl"]) {
    const box = query(`#${id}`);
    const parent = (id === "mapDl" && query("#wiz .wizdl")) || map;
    if (box && box.parentElement !== parent) parent.append(box);
  }
}

async function fetchMaps(): Promise<void> {
  const position = tabletOrBoat() ?? (await findTablet(FIX_LIMIT)) ?? MapDL.pos();
  if (position) MapDL.put({ ...MapDL.st(), pos: { lat: position.lat, lon: position.lon } });
  const state = await onlyStored(MapDL.st());
  MapDL.put(state);

  const jobs = planJobs(position, MapDL.lakes(position), state);
  if (!(await online())) {
    void MapDL.warn(position);
    return;
  }
  isWarned = false;
  MapDL.warnBox("");
  attempt("tiles", retryFailedTiles);
  let isComplete = true;
  for (const [i, job] of jobs.entries()) {
    const result = await fetchMap(job, jobs.length > 1 ? ` (${i + 1}/${jobs.length})` : "");
    if (result.err !== undefined) return tell(result.err);
    if (result.stopped) return;
    if (result.noNet) return tell(texts.automap.offline.incomplete);
    if (result.fail || !(await isStored(job.k, job))) isComplete = false;
    else MapDL.put(withMap(MapDL.st(), job.k, job));
  }
  if (isComplete) told = "";
  else tell(texts.automap.offline.incomplete);
}

function fetchMap({ k, lat, lon, R, z0, z1 }: TileJob, count: string) {
  const { areas, begins } = texts.automap.offline;
  const title = `🗺️ ${areas[k]}${count} –`;
  MapDL.pill(`${title} ${begins}`);
  return fetchAll(
    urls(lat, lon, R, z0, z1),
    (done, total) => {
      if (!MapDL.stop) MapDL.pill(`${title} ${Math.round((done / total) * 100)} %`, done / total);
    },
    () => MapDL.stop,
  );
}

function tell(text: string): void {
  if (text !== told) toast(text, NOTICE);
  told = text;
}

function stopByHand(): void {
  MapDL.stop = true;
  MapDL.paused = true;
  MapDL.pill("");
  toast(texts.automap.offline.stopped, NOTICE);
}

function hideWarning(): void {
  isWarned = true;
  MapDL.warnBox("");
}

/** To choose a map, even an inaccurate position is good enough. */
const tabletOrBoat = (): LatLon | null => attempt("position", () => anglersPosition()) ?? Tablet.fix;

/** A box on the map, made when it is first needed. */
function boxOf(id: string, content: () => TemplateResult): HTMLElement {
  let box = query(`#${id}`);
  if (!box) {
    box = document.createElement("div");
    box.id = id;
    render(content(), box);
    document.body.append(box);
  }
  placeBoxes();
  return box;
}

const warning = () => html`
  ${icon("wifi-off")}
  <p role="alert" @click=${({ currentTarget }: Event) => (currentTarget as Element).classList.toggle("all")}></p>
  <button class="icon-only" type="button" title=${texts.automap.hide} @click=${hideWarning}>${icon("x")}</button>
`;

const progress = () => html`
  <p></p>
  <b></b>
  <button class="icon-only" type="button" title=${texts.automap.stopDownload} @click=${stopByHand}>${icon("x")}</button>
  <i></i>
`;
