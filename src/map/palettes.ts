/** The colours of the map modes: the palettes on offer, the user's choice for each mode, and the palettes of a mode. */

import type { MapMode } from "../app/state";
import { asRecord, readJson, writeJson } from "../base/store";
import { texts } from "../texts";
import { type Colour, cssColour, type Palette } from "./colour-scale";
import { mapModeNames, mapModes } from "./mode-table";

interface SlopeClass {
  /** The class ends below this slope, in degrees. */
  bound: number;
  colour: Colour;
}
type SlopePalette = readonly SlopeClass[];
type Table<Entry> = Readonly<Record<string, Entry>>;

const STORED = "qlm-pal";
/** The house palette: the first of every table. */
const HOUSE = "qlm";
const SLOPE_BOUNDS = [0.5, 1, 2, 4, 8, Number.POSITIVE_INFINITY];

/** From shallow to deep. */
const depth = {
  qlm: stops(
    "0 #fff4b0 0.14 #fdcd60 0.28 #aad668 0.42 #48ba8c 0.56 #26a0c4 0.7 #2c6cc4 0.85 #423ea4 1 #341868",
  ),
  warm: stops(
    "0 #ff8c00 0.15 #ffbe28 0.3 #f0e63c 0.45 #a0d750 0.6 #3cc8be 0.75 #1e8ce6 0.9 #283cc8 1 #46148c",
  ),
  ocean: stops("0 #dcf5fa 0.25 #8cd2eb 0.5 #3c96d2 0.75 #1955a5 1 #0a1e5a"),
  duha: stops("0 #c81e1e 0.2 #f5781e 0.4 #f5dc32 0.6 #50c85a 0.8 #2896dc 1 #3c28aa"),
  teren: stops("0 #3c8c3c 0.25 #a0c86e 0.5 #ebe1aa 0.75 #be8c5a 1 #6e4628"),
  magma: stops("0 #fcfdbf 0.25 #feb078 0.5 #f1605d 0.75 #8c2981 1 #1e0c3c"),
  mono: stops("0 #f5f5f5 1 #1e1e1e"),
  sonar: stops("0 #c81e14 0.25 #f5961e 0.5 #f0e63c 0.75 #28b478 1 #142896"),
  arktida: stops("0 #fafcff 0.35 #aae1f0 0.7 #328cc8 1 #0f2864"),
  piesok: stops("0 #f5e1aa 0.3 #d2be78 0.6 #4696aa 1 #142850"),
  les: stops("0 #ebf5c8 0.5 #6eb45a 1 #144628"),
  lava: stops("0 #fff078 0.4 #f5781e 0.75 #aa1e14 1 #280a0a"),
};
/** One colour a class, the flattest first. */
const slope = {
  qlm: classes("#eef1ea #fae28c #f6b248 #e46828 #be2028 #640a3c"),
  semafor: classes("#ebf5eb #bee696 #fae65a #faa028 #e63c28 #96001e"),
  modra: classes("#f0f6fa #bed7f0 #78aae1 #3c78c8 #1946a0 #0a1e5a"),
  viridis: classes("#faf5c8 #b4de2c #5ec962 #21918c #3b528b #440154"),
  fialova: classes("#f5f0fa #dcc8f0 #be96e1 #965ac8 #6e28a0 #3c0a64"),
  mono: classes("#f5f5f5 #cdcdcd #a0a0a0 #6e6e6e #3c3c3c #0f0f0f"),
  tepla: classes("#fffae1 #ffe18c #fab450 #eb7832 #c83c1e #781414"),
  studena: classes("#f0fafa #b4ebeb #6ec8d7 #3296c8 #1e5aaa #14286e"),
  kontrast: classes("#ffffff #ffeb00 #ff8c00 #ff0050 #a000c8 #000000"),
};
/** From soft to hard. */
const hard = {
  qlm: stops("0 #463426 0.35 #8a6842 0.65 #d4a656 1 #ffeeaa"),
  modra: stops("0 #1e3c8c 0.5 #6eaac8 1 #ffe65a"),
  zc: stops("0 #3c783c 0.5 #e6dc78 1 #d23228"),
  viridis: stops("0 #440154 0.33 #31688e 0.66 #35b779 1 #fde725"),
  magma: stops("0 #1e0c3c 0.4 #8c2981 0.7 #f1605d 1 #fcfdbf"),
  mono: stops("0 #282828 1 #f5f5f5"),
  bahno: stops("0 #3c2819 0.5 #967346 1 #f5e1a0"),
  sonar: stops("0 #142896 0.33 #28b478 0.66 #f5c828 1 #d21e14"),
  tepla: stops("0 #5a3c78 0.5 #e67850 1 #ffeb96"),
};
/** From a clean bottom to dense weed. */
const weed = {
  qlm: stops("0 #ece8d6 0.3 #bed296 0.65 #569648 1 #165228"),
  zelena: stops("0 #fafaf5 0.5 #96d278 1 #14641e"),
  modra: stops("0 #f5f8fc 0.5 #78b4dc 1 #0f3c82"),
  viridis: stops("0 #fde725 0.33 #35b779 0.66 #31688e 1 #440154"),
  tepla: stops("0 #fffae6 0.5 #faaa50 1 #a01e14"),
  mono: stops("0 #f5f5f5 1 #1e1e1e"),
  les: stops("0 #f5f0dc 0.5 #78a03c 1 #1e3c14"),
  magma: stops("0 #fcfdbf 0.5 #f1605d 1 #3c0a5a"),
  tyrkys: stops("0 #f5fafa 0.5 #50c8c8 1 #0a5a6e"),
};
/** From the least suitable spot to the best. */
const feed = {
  qlm: stops("0 #eaecee 0.35 #c4d6c8 0.55 #96c46e 0.75 #facd3c 0.9 #f0821e 1 #c8281e"),
  zelena: stops("0 #f0f0f0 0.5 #aad78c 1 #148232"),
  mc: stops("0 #325ab4 0.5 #f0f0e6 1 #d2281e"),
  viridis: stops("0 #440154 0.33 #31688e 0.66 #35b779 1 #fde725"),
  magma: stops("0 #fcfdbf 0.5 #f1605d 1 #3c0a5a"),
  mono: stops("0 #f5f5f5 1 #191919"),
  semafor: stops("0 #d22828 0.5 #f5dc3c 1 #28aa46"),
  oranzova: stops("0 #faf5eb 0.5 #faaa50 1 #c8460a"),
  tyrkys: stops("0 #f5fafa 0.5 #50c8c8 1 #0a5a6e"),
};

/** What the boat mode offers. */
export const boatModePalettes: Record<"depth" | "hard", Table<Palette>> = { depth, hard };
const families = { depth, slope, hard, weed, feed };
export type PaletteFamily = keyof typeof families;

/** What a mode is coloured by. */
export interface Palettes {
  depthPalette: Palette;
  slopeClasses: SlopePalette;
  hardPalette: Palette;
  weedPalette: Palette;
  feedPalette: Palette;
}

/** The chosen key of each mode, as stored: it may be any value, and there may be entries of other versions. */
let choice: Record<string, unknown> = {};

/**
 * A mode has its own choice in its own family; in another family it has the choice of the mode with the family's name.
 * The same choice gives the same objects, so that callers can compare them.
 */
export function palettesOf(mode: MapMode): Palettes {
  const whose = (family: PaletteFamily) => (mapModes[mode].palettes === family ? mode : family);
  return {
    depthPalette: chosen(depth, whose("depth")),
    slopeClasses: chosen(slope, whose("slope")),
    hardPalette: chosen(hard, whose("hard")),
    weedPalette: chosen(weed, whose("weed")),
    feedPalette: chosen(feed, whose("feed")),
  };
}

/** The sonar colours hardness by the choice of the hardness mode, whatever the map shows. */
export const echoHardPalette = () => chosen(hard, "hard");

/** The default choice of each mode. */
export const housePalettes: Readonly<Record<string, unknown>> = Object.fromEntries(
  mapModeNames.map((mode) => [mode, HOUSE]),
);

export function loadPalettes(): void {
  choice = { ...housePalettes, ...readJson(STORED, asRecord, {}) };
}

function chosen<Entry>(table: Table<Entry>, mode: MapMode): Entry {
  const key = paletteKey(mode);
  return Object.hasOwn(table, key) ? table[key] : table[HOUSE];
}

/** The chosen key, also one that the mode's table doesn't have. */
export function paletteKey(mode: MapMode): string {
  const key = choice[mode];
  return key && typeof key === "string" ? key : HOUSE;
}

/** Without a store the choice holds until the app closes. */
export function choosePalette(mode: MapMode, key: string): void {
  choice[mode] = key;
  writeJson(STORED, choice);
}

interface PaletteOffer {
  key: string;
  name: string;
  chosen: boolean;
  /** The CSS background of its button, from left to right. */
  gradient: string;
}

export function paletteOffers(mode: MapMode): PaletteOffer[] {
  const family = mapModes[mode].palettes;
  const names: Record<string, string> = texts.map.palettes[family];
  return Object.entries<Palette | SlopePalette>(families[family]).map(([key, palette]) => ({
    key,
    name: names[key],
    chosen: key === paletteKey(mode),
    gradient: `linear-gradient(90deg,${palette.map(band).join()})`,
  }));
}

function band(part: Palette[number] | SlopeClass, i: number): string {
  if (!("bound" in part)) return `${cssColour(part[1])} ${Math.round(100 * part[0])}%`;
  const sixths = (n: number) => `${Math.round((100 * n) / SLOPE_BOUNDS.length)}%`;
  return `${cssColour(part.colour)} ${sixths(i)} ${sixths(i + 1)}`;
}

function stops(text: string): Palette {
  const words = text.split(" ");
  return words.flatMap((word, i) => (i % 2 ? [[Number(words[i - 1]), colourOf(word)] as const] : []));
}

function classes(text: string): SlopePalette {
  return text.split(" ").map((word, i) => ({ bound: SLOPE_BOUNDS[i], colour: colourOf(word) }));
}

function colourOf(hex: string): Colour {
  const value = Number.parseInt(hex.slice(1), 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
}
