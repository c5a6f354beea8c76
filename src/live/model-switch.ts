/** The switch of the live sonar between its picture and a model of the bottom surveyed so far. */

import { app } from "../app/state";
import { ageOf, steadyNow } from "../base/clock";
import { byId, setHidden, setText } from "../base/dom";
import { readText, writeFlag, writeText } from "../base/store";
import { U, withComma } from "../base/units";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { buildLut, cssColour, type Palette, paletteAt } from "../map/colour-scale";
import { optionNumber } from "../map/option-values";
import { echoHardPalette, palettesOf } from "../map/palettes";
import type { DepthGrid, Frame } from "../scan/grid";
import { messageOf } from "../scan/messages";
import type { DepthRow } from "../scan/records";
import { texts } from "../texts";
import { type LiveModel, makeModel } from "../view3d/live-model";
import type { BoatNow, Built, HardSpot } from "../view3d/live-scene";
import { RecordingBuilder } from "./build-worker";
import { redrawLiveEcho } from "./news";
import { hRange } from "./pings";
import { FEWEST_ROWS } from "./saving";

const STORED = "qlm-lv3d";
const STORED_MODE = "qlm-lv3d-mode";
const EVERY = 1000;
/** Pause between two grids, in ms; it is also `SHARE` times as long as the last one has kept the page busy. */
const PAUSE = 5000;
const SHARE = 25;
/** A position of the boat counts so long, in ms. */
const FRESH = 15_000;
const COLOURS = 256;

export const QLM_L3 = {
  on: false,
  mode: "depth" as "depth" | "hard",
  /** Null until it is first switched on. */
  view: null as LiveModel | null,
  lastG: null as DepthGrid | null,
  /** When the last grid was begun, by `steadyNow`, how many samples it had, and what it cost the page, in ms. */
  lastT: Number.NEGATIVE_INFINITY,
  lastN: 0,
  cost: 0,
  set,
  setMode,
  tick,
};

let loading: Promise<LiveModel> | null = null;
/** The grid that the model was last asked to show, and the result. */
let asked: DepthGrid | null = null;
let built: Built | null = null;
/** The frame of the recording's first grid: all that is shown lies in it. */
let frame: Frame | null = null;
/** Time of the newest sonar column that the model has, epoch ms. */
let heard = 0;
let builder: RecordingBuilder | null = null;
/** Token of the grid that is being made: the grid is dropped when another recording has replaced the token. */
let making: object | null = null;
let first: DepthRow | undefined;

export function setUpLive3d(): void {
  QLM_L3.mode = readText(STORED_MODE) === "hard" ? "hard" : "depth";
  nameMode();
  byId("lv3dBtn").addEventListener("click", () => void set(!QLM_L3.on));
  byId("lv3dMode").addEventListener("click", () => setMode(QLM_L3.mode === "hard" ? "depth" : "hard"));
  setInterval(follow, EVERY);
}

/** The model shows only recordings: its button is hidden in a preview, and it closes when a recording ends. */
function follow(): void {
  setHidden(byId("lv3dBtn"), !Live.recording && !QLM_L3.on);
  if (!QLM_L3.on) return;
  if (Live.recording) tick();
  else void set(false);
}

export const message = (text: string) => setText(byId("lv3dMsg"), text);

function nameMode(): void {
  const words = texts.live.model;
  setText(byId("lv3dMode"), QLM_L3.mode === "hard" ? words.hardness : words.depth);
}

async function set(on: boolean): Promise<void> {
  QLM_L3.on = on;
  writeFlag(STORED, on);
  setText(byId("lv3dBtn"), on ? "Sonar" : "3D");
  byId("lv3dMode").hidden = !on;
  for (const id of ["lvEcho", "lvSc", "lvDs"]) byId(id).classList.toggle("l3off", on);
  byId("lv3d").classList.toggle("dsoff", !on);
  if (!on) {
    QLM_L3.view?.show(false);
    requestAnimationFrame(() => redrawLiveEcho());
    return;
  }
  const words = texts.view3d;
  try {
    if (!QLM_L3.view) message(words.loading);
    const view = await load();
    if (!QLM_L3.on) return;
    message(QLM_L3.lastG ? "" : words.live.waiting);
    view.show(true);
    tick(true);
  } catch (error) {
    console.warn("live 3-D:", error);
    message(messageOf(error));
  }
}

/** After a failure, the next call tries again. */
export function load(): Promise<LiveModel> {
  loading ??= begin().catch((error) => {
    loading = null;
    throw error;
  });
  return loading;
}

async function begin(): Promise<LiveModel> {
  const host = byId("lv3dCv");
  const view = await makeModel(host);
  QLM_L3.view = view;
  new ResizeObserver(() => QLM_L3.on && view.resize()).observe(host);
  return view;
}

/** Makes a new grid when one is due, with `force` at once. */
function tick(force = false): void {
  const { view, on } = QLM_L3;
  if (!on || !view) return;
  const { rows, S2 } = Live;
  // Start over also when the rows of an earlier recording were put in front.
  if (rows[0] !== first) reset();
  if (app.boatMode && S2) {
    if (S2 !== asked || force) {
      Object.assign(QLM_L3, { lastN: rows.length, lastT: steadyNow() });
      void show(S2);
    }
  } else if (rows.length >= FEWEST_ROWS && !making && (force || isDue())) {
    void makeGrid();
  }
  moveBoat();
}

export function moveBoat(): void {
  const boat = boatNow();
  if (boat) QLM_L3.view?.moveBoat(boat);
}

/** The boat's position by its own status, else by the live feed. */
function boatNow(): BoatNow | null {
  const { boat: told, st, beam } = Auto;
  const { la = 0, lo = 0, d = 0 } = Live.last ?? {};
  const { lat, lon } = told && ageOf(told.t) < FRESH ? told : { lat: la, lon: lo };
  if (!Number.isFinite(lat + lon) || !lat || !lon) return null;
  return { lat, lon, depth: d || 0, course: st?.hdg ?? Number.NaN, beam };
}

function isDue(): boolean {
  const { lastT, lastN, cost } = QLM_L3;
  return steadyNow() - lastT >= Math.max(PAUSE, SHARE * cost) && Live.rows.length !== lastN;
}

/** Forgets a recording. */
export function reset(): void {
  [first] = Live.rows;
  making = null;
  asked = null;
  built = null;
  frame = null;
  heard = 0;
  builder?.end();
  builder = null;
  Object.assign(QLM_L3, { lastG: null, lastN: 0 });
  QLM_L3.view?.reset();
  message(texts.view3d.live.waiting);
}

async function makeGrid(): Promise<void> {
  const own = {};
  making = own;
  const begun = performance.now();
  Object.assign(QLM_L3, { lastT: steadyNow(), lastN: Live.rows.length });
  builder ??= new RecordingBuilder();
  try {
    const wanted = { messages: texts.scan.errors, smoothing: optionNumber("optSmooth") };
    const grown = builder.make(Live.rows, null, wanted);
    const sent = performance.now();
    const { grid } = await grown;
    if (making !== own || !QLM_L3.on) return;
    const came = performance.now();
    const showing = grid && show(grid);
    QLM_L3.cost = sent - begun + performance.now() - came;
    await showing;
  } catch (error) {
    // There may be too few positions yet.
    console.info("live 3-D: grid:", error);
  } finally {
    if (making === own) making = null;
  }
}

/** Shows a grid in the model; false when the grid has nothing to show. */
export async function show(grid: DepthGrid): Promise<boolean> {
  const { view } = QLM_L3;
  if (!view) return false;
  asked = grid;
  const { palette, hardness } = lookNow();
  const { L: colours } = buildLut(0, 1, COLOURS, (at) => paletteAt(palette, at));
  const now = await view.build(grid, { colours, hardness }, newHardSpots());
  // A recording has begun meanwhile, or the grid shows nothing.
  if (asked === null || now.result === "nothing") return false;
  QLM_L3.lastG = grid;
  built = now;
  frame ??= grid;
  message(now.result === "grey" ? texts.live.model.noHardness : "");
  showLegend(now);
  return true;
}

/** What the model shows, and where. */
export const shownNow = () => ({ built, frame });

/** The hardness along the sonar's columns that the model doesn't have yet. */
function newHardSpots(): HardSpot[] {
  const { hist } = Live;
  const from = hist.findLastIndex(({ t }) => t <= heard) + 1;
  const spots: HardSpot[] = [];
  for (const { t, hard, la, lo } of hist.slice(from)) {
    heard = Math.max(heard, t);
    if (!Number.isNaN(hard) && la && lo) spots.push({ la, lo, hard });
  }
  return spots;
}

interface Colouring {
  palette: Palette;
  hardness: readonly [number, number] | null;
}

function lookNow(): Colouring {
  return QLM_L3.mode === "hard"
    ? { palette: echoHardPalette(), hardness: hRange() }
    : { palette: palettesOf(app.mapMode).depthPalette, hardness: null };
}

export function showLegend({ lo, deepest }: Pick<Built, "lo" | "deepest">): void {
  const { palette, hardness } = lookNow();
  const words = texts.live.model;
  const title = byId("lv3dLegT");
  title.parentElement!.hidden = false;
  setText(title, hardness ? words.bottomHardness : words.depth);
  const stops = palette.map(([at, colour]) => `${cssColour(colour)} ${Math.round(100 * at)}%`);
  byId("lv3dLegBar").style.background = `linear-gradient(90deg,${stops})`;
  setText(byId("lv3dLegA"), hardness ? words.soft : withComma(U.d(lo, 1)));
  setText(byId("lv3dLegZ"), hardness ? words.hard : withComma(U.d(deepest, 1)));
}

function setMode(mode: string): void {
  QLM_L3.mode = mode === "hard" ? "hard" : "depth";
  writeText(STORED_MODE, QLM_L3.mode);
  nameMode();
  const { on, lastG } = QLM_L3;
  if (on && lastG) void show(lastG);
  else if (built) showLegend(built);
}
