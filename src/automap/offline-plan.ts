/** Which maps the tablet has, and which ones it should still fetch for the angler's surroundings and lakes. */

import { distKm, type LatLon } from "../base/geo";
import { asList, asRecord, isRecord } from "../base/store";
import { isLatitude, isLongitude } from "../base/stored-positions";
import { openTileCache } from "../map/tiles";
import { lastUrl } from "./tile-fetching";

/** The middle of a fetched map, and when it was complete, epoch ms. */
interface FetchedMap extends LatLon {
  t?: number;
}

/** What is stored under `qlm-mapdl`. */
export interface TileDownloadState {
  /** Where the tablet was last. */
  pos?: LatLon;
  ov?: FetchedMap & { done: true };
  here?: FetchedMap[];
  lakes?: FetchedMap[];
}

type MapKind = "ov" | "here" | "lake";

/** Half a map's side in metres, its zooms, and how near a complete one must lie to serve instead, in km. */
const MAPS: Record<MapKind, { R: number; z0: number; z1: number; near: number }> = {
  ov: { R: 10_000, z0: 8, z1: 14, near: 8 },
  here: { R: 3000, z0: 15, z1: 17, near: 1.5 },
  lake: { R: 1500, z0: 15, z1: 18, near: 1 },
};

/** Lakes farther away aren't fetched, in km. */
const LAKES_WITHIN = 100;
/** Marks nearer to each other than this lie at one lake, in km. */
const ONE_LAKE = 1;
/** Some files have 0 in place of an unknown position; degrees below this count as 0. */
const NOWHERE = 0.01;

export interface TileJob extends LatLon {
  k: MapKind;
  R: number;
  z0: number;
  z1: number;
}

export function readDownloadState(value: unknown): TileDownloadState | null {
  const state = asRecord(value);
  if (!state) return null;
  const { pos, ov, here, lakes, ...rest } = state;
  const list = (entries: unknown) => (asList(entries) ?? []).filter(isPoint);
  return {
    ...rest,
    ...(isPoint(pos) && { pos }),
    ...(isPoint(ov) && isRecord(ov) && ov.done === true && { ov: { ...ov, done: true } }),
    here: list(here),
    lakes: list(lakes),
  };
}

const isPoint = (value: unknown): value is LatLon =>
  isRecord(value) && isLatitude(value.lat) && isLongitude(value.lon);

export const away = (a: LatLon, b: LatLon) => distKm([a.lat, a.lon], [b.lat, b.lon]);

const isNear = (maps: readonly LatLon[] | undefined, to: LatLon, km: number) =>
  maps?.some((map) => away(to, map) < km) ?? false;

/** Overview, detail around the tablet, then the lakes as they are given. */
export function planJobs(
  position: LatLon | null,
  lakes: readonly LatLon[],
  state: TileDownloadState,
): TileJob[] {
  const jobs: TileJob[] = [];
  const add = (k: MapKind, { lat, lon }: LatLon, complete: readonly LatLon[] | undefined) => {
    const { near, ...size } = MAPS[k];
    if (!isNear(complete, { lat, lon }, near)) jobs.push({ k, lat, lon, ...size });
  };
  if (position) {
    add("ov", position, state.ov && [state.ov]);
    add("here", position, state.here);
  }
  for (const lake of lakes) add("lake", lake, state.lakes);
  return jobs;
}

/** One point for each lake near the position, the nearest first; without a position all of them. */
export function lakesAmong(candidates: readonly LatLon[], position: LatLon | null): LatLon[] {
  const lakes: LatLon[] = [];
  for (const { lat, lon } of candidates) {
    const point = { lat, lon };
    if (!isPoint(point) || Math.abs(lat) < NOWHERE) continue;
    if (position && away(position, point) > LAKES_WITHIN) continue;
    if (!isNear(lakes, point, ONE_LAKE)) lakes.push(point);
  }
  return position ? lakes.sort((a, b) => away(position, a) - away(position, b)) : lakes;
}

export function withMap(state: TileDownloadState, k: MapKind, { lat, lon }: LatLon): TileDownloadState {
  const map = { lat, lon, t: Date.now() };
  if (k === "ov") return { ...state, ov: { ...map, done: true } };
  const list = k === "here" ? "here" : "lakes";
  return { ...state, [list]: [...(state[list] ?? []), map] };
}

/** Whether the tiles of a complete map are still there: the browser or another page may have deleted them. */
export async function isStored(k: MapKind, { lat, lon }: LatLon): Promise<boolean> {
  const cache = await openTileCache();
  const { R, z1 } = MAPS[k];
  return (await cache.match(lastUrl(lat, lon, R, z1))) !== undefined;
}

/** The record without the maps whose tiles are gone. */
export async function onlyStored(state: TileDownloadState): Promise<TileDownloadState> {
  const { ov, ...rest } = state;
  const stored = async (k: MapKind, maps: readonly FetchedMap[] = []) => {
    const present = await Promise.all(maps.map((map) => isStored(k, map)));
    return maps.filter((_, i) => present[i]);
  };
  return {
    ...rest,
    ...(ov && (await isStored("ov", ov)) && { ov }),
    here: await stored("here", state.here),
    lakes: await stored("lake", state.lakes),
  };
}

/** Whether a complete map shows the surroundings of a point in detail. */
export const showsDetail = (state: TileDownloadState, point: LatLon) =>
  isNear(state.here, point, 3) || isNear(state.lakes, point, 1.5);
