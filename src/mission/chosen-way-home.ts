/** The way home that the angler has chosen: straight, in an arc, or by his own route; and its waypoints. */

import { query } from "../base/dom";
import { kmBetween, type LatLon } from "../base/geo";
import { asList, asRecord, keepSpare, readJson, readText, writeJson, writeText } from "../base/store";
import { readLatLon, readLatLons } from "../base/stored-positions";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { BoatCmd, type Waypoint } from "../boat/frames";
import { arcHome, directionOf } from "./arc-home";

export const MODE = "qlm-back-mode";
export const RADIUS = "qlm-back-r";
export const ROUTE = "qlm-back";

const USUAL_RADIUS = 5;
const [SMALLEST, LARGEST] = [2, 30];
/** A route also serves a home that lies so near to the one that it was drawn for, in km. */
const SAME_HOME = 0.03;
/** The boat's heading is measured over so many points of its trail, and so many metres at least. */
const TRAIL_POINTS = 6;
const SHORTEST_TRAIL = 1.5;
const SHORTEST_LEG = 1;

interface ReturnRoute {
  home: LatLon;
  pts: LatLon[];
}

/** The stored form: the route that was drawn last, and those of other homes. */
interface StoredRoutes extends Partial<ReturnRoute> {
  others?: ReturnRoute[];
}

/** Straight, in an arc, or by the angler's own route. */
export type WayBack = "classic" | "arc" | "route";

export function chosenWayBack(): WayBack {
  const stored = readText(MODE);
  return stored === "arc" || stored === "route" ? stored : "classic";
}

export function arcRadius(): number {
  const stored = Number(readText(RADIUS));
  return stored >= SMALLEST && stored <= LARGEST ? stored : USUAL_RADIUS;
}

function readRoute(value: unknown): ReturnRoute | null {
  const record = asRecord(value);
  const home = readLatLon(record?.home);
  const pts = readLatLons(record?.pts);
  return home && pts?.length ? { home, pts } : null;
}

export const readRoutes = (value: unknown): ReturnRoute[] =>
  [value, ...(asList(asRecord(value)?.others) ?? [])].map(readRoute).filter((route) => route !== null);

export const routesToStore = ([last, ...others]: ReturnRoute[]): StoredRoutes =>
  others.length ? { ...last, others } : { ...last };

export const savedRoutes = () => readJson(ROUTE, readRoutes, []);

/** Stores the angler's own route to a home, and chooses it. False when the storage is full. */
export function keepOwnRoute(home: LatLon, pts: readonly LatLon[]): boolean {
  const routes = savedRoutes();
  if (!routes.length && !keepSpare(ROUTE)) return false;
  const route = { home: { lat: home.lat, lon: home.lon }, pts: [...pts] };
  const others = routes.filter((other) => kmBetween(other.home, home) > SAME_HOME);
  const stored = writeJson(ROUTE, routesToStore([route, ...others])) && writeText(MODE, "route");
  showWayBack();
  return stored;
}

/** The angler's own route to a home, null for none. */
export function ownRouteTo(home: LatLon): LatLon[] | null {
  const away = (route: ReturnRoute) => kmBetween(route.home, home);
  const [nearest] = savedRoutes().sort((a, b) => away(a) - away(b));
  return nearest && away(nearest) <= SAME_HOME ? nearest.pts : null;
}

/** The boat's heading: by its trail, else by the end of its route. */
export function headingByTrail(): [number, number] | null {
  const before = AM.trail.at(-TRAIL_POINTS);
  const byTrail = before ? directionOf(before, AM.trail.at(-1)!, SHORTEST_TRAIL) : null;
  const [from, to] = Course.plan.slice(-2).map(({ lat, lon }) => AM.xy(lat, lon));
  return byTrail ?? (to ? directionOf(from, to, SHORTEST_LEG) : null);
}

/**
 * Points of an arc that begins in the direction `towards` (east, north; the boat's own when left out) and ends with home
 * straight ahead; null where there is none.
 */
export function arcBack(from: LatLon, home: LatLon, towards?: [number, number] | null): LatLon[] | null {
  const direction = towards ?? headingByTrail();
  if (!direction) return null;
  const points = arcHome(AM.xy(from.lat, from.lon), AM.xy(home.lat, home.lon), direction, arcRadius());
  return points?.map(([x, y]) => AM.ll(x, y)) ?? null;
}

/** The whole way home, by an arc or the angler's own route; null when there is none. */
export function buildWayBack(way: WayBack, home: LatLon): Waypoint[] | null {
  if (!Auto.boat) return null;
  const points = way === "route" ? ownRouteTo(home) : arcBack(Auto.boat, home);
  if (!points) return null;
  const passed = points.map(({ lat, lon }) => ({ lat, lon, action: 0 }));
  return [...passed, { lat: home.lat, lon: home.lon, action: BoatCmd.HOME }];
}

/** Shows in the panel what is chosen. */
export function showWayBack(): void {
  const way = chosenWayBack();
  const choice = query<HTMLSelectElement>("#autoBack");
  const size = query<HTMLSelectElement>("#autoBackR");
  if (choice) choice.value = way;
  if (size) size.value = String(arcRadius());
  show("#autoBackRL", way === "arc");
  show("#apBackSet", way === "route");
}

function show(selector: string, shown: boolean): void {
  const element = query(selector);
  if (element) element.hidden = !shown;
}
