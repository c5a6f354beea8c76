/** The modes of the bottom map, in the order of their buttons, with all that makes one. Their words are in the texts. */

import type { MapMode } from "../app/state";
import type { IconName } from "../base/icons";
import { heightText, U } from "../base/units";
import { feedScore, rateFeeding } from "../scan/feed-score";
import type { DepthGrid, Layer } from "../scan/grid";
import { texts } from "../texts";
import { bottomTypes, typeLayer, typeSettings } from "./bottom-types";
import { buildLut, type Colour, type ColourLut, type Palette, paletteAt } from "./colour-scale";
import { depthColours, depthStretch } from "./depth-colours";
import { isOn, option } from "./option-values";
import type { PaletteFamily, Palettes } from "./palettes";

interface Mode {
  icon: IconName;
  /** In the advanced mode of the app, or for a grid that has the data. */
  offered: "always" | "advanced" | ((grid: DepthGrid) => boolean);
  /** The palettes on offer; each mode has its own choice. */
  palettes: PaletteFamily;
  content(grid: DepthGrid, palettes: Palettes): Content;
  /** Null where depths would be shown and there are none. */
  legend(palettes: Palettes, grid: DepthGrid | null): Legend | null;
  /** Makes the slowest part of a new grid's content; it may yield. */
  prepare?(grid: DepthGrid): Iterable<void> | void;
  /** Settings of its own that the picture depends on. */
  settings?(): string;
  /** Slopes have light and shadow. */
  isLit?: true;
}

interface Content {
  /** The value of a cell is (layer − lo) / span. */
  layer: Layer | Float32Array | null;
  lo?: number;
  span?: number;
  lut: ColourLut;
  /** Surveyed bottom without a value is shown in grey; else it isn't shown. */
  grey: boolean;
}

export interface Legend {
  /** One box a class, or the colour at a share of the width. */
  colours: Colour[] | ((share: number) => Colour);
  /** Under the boxes, or spread evenly from end to end. */
  labels: string[];
}

const DEPTH_TICKS = [0, 0.2, 0.4, 0.6, 0.8, 1];

const depths: Omit<Mode, "icon" | "offered"> = {
  palettes: "depth",
  prepare: (grid) => {
    depthStretch(grid);
  },
  content: (grid, { depthPalette }) => {
    const { lo, hi } = depthStretch(grid);
    const lut = buildLut(lo - 0.05, hi + 0.05, 4096, depthColours(grid, depthPalette));
    return { layer: grid.z, lut, grey: false };
  },
  legend: ({ depthPalette }, grid) => {
    if (!grid) return null;
    const { lo, inv } = depthStretch(grid);
    if (Number.isNaN(lo)) return null;
    const colourOf = depthColours(grid, depthPalette);
    return {
      colours: (share) => colourOf(inv(share)),
      labels: DEPTH_TICKS.map((share) => U.d(inv(share), 2)),
    };
  },
};

const hasHardness = ({ rawH }: DepthGrid) => rawH !== null;

export const mapModes: Record<MapMode, Mode> = {
  depth: { icon: "layers", offered: "always", ...depths },
  relief: {
    icon: "mountain-snow",
    offered: "advanced",
    ...depths,
    settings: () => option("optExag"),
    isLit: true,
  },
  slope: {
    icon: "triangle-right",
    offered: "always",
    palettes: "slope",
    content: ({ s }, { slopeClasses }) => ({
      layer: s,
      lut: buildLut(0, 20, 2048, classColours(slopeClasses)),
      grey: false,
    }),
    legend: ({ slopeClasses }) => ({
      colours: slopeClasses.map(({ colour }) => colour),
      labels: texts.map.slopes,
    }),
  },
  hard: {
    icon: "gem",
    offered: hasHardness,
    palettes: "hard",
    content: ({ hz, hzlo, hzhi }, { hardPalette }) => between(hzlo, hzhi, hz, along(hardPalette)),
    legend: ({ hardPalette }) => {
      const { soft, hard } = texts.map.legend;
      return { colours: along(hardPalette), labels: [soft, hard] };
    },
  },
  weed: {
    icon: "sprout",
    offered: hasHardness,
    palettes: "weed",
    content: ({ wz, wzlo, wzhi }, { weedPalette }) => between(wzlo, wzhi, wz, along(weedPalette)),
    legend: ({ weedPalette }) => {
      const { clean, weed } = texts.map.legend;
      return { colours: along(weedPalette), labels: [clean, weed] };
    },
  },
  feed: {
    icon: "target",
    offered: hasHardness,
    palettes: "feed",
    prepare: rateFeeding,
    content: (grid, { feedPalette }) => between(0, 1, feedScore(grid).score, along(feedPalette)),
    legend: ({ feedPalette }) => {
      const { lessSuitable, best } = texts.map.legend;
      return { colours: along(feedPalette), labels: [lessSuitable, best] };
    },
  },
  type: {
    icon: "shapes",
    offered: ({ rawH, rawE }) => (rawH !== null || rawE !== null) && isOn("xType"),
    palettes: "hard",
    settings: typeSettings,
    content: (grid) => ({
      layer: typeLayer(grid),
      lut: buildLut(0, 1, 512, classColours(bottomTypes())),
      grey: true,
    }),
    legend: () => {
      const classes = bottomTypes();
      return { colours: classes.map(({ colour }) => colour), labels: classes.map(({ label }) => label) };
    },
  },
  mud: {
    icon: "layers-2",
    offered: ({ rawM }) => rawM !== null && isOn("xMud"),
    palettes: "hard",
    content: ({ mz, mzlo, mzhi }, { hardPalette }) => between(mzlo, mzhi, mz, against(hardPalette)),
    legend: ({ hardPalette }, grid) => {
      const { thin, thick } = texts.map.legend;
      const about = (metres: number) => (grid?.mz ? ` ~${heightText(Math.max(0, metres))}` : "");
      return {
        colours: against(hardPalette),
        labels: [thin + about(grid?.mzlo ?? 0), thick + about(grid?.mzhi ?? 0)],
      };
    },
  },
};

export const mapModeNames = Object.keys(mapModes) as MapMode[];

const along = (palette: Palette) => (share: number) => paletteAt(palette, share);
const against = (palette: Palette) => (share: number) => paletteAt(palette, 1 - share);

/** Spreads the colours between the two values. */
const between = (
  lo: number,
  hi: number,
  layer: Content["layer"],
  colourOf: (share: number) => Colour,
): Content => ({ layer, lo, span: hi - lo || 1, lut: buildLut(0, 1, 256, colourOf), grey: true });

/** The colour of the first class that ends above the value, or else of the last class. */
const classColours = (classes: readonly { bound: number; colour: Colour }[]) => (value: number) =>
  (classes.find(({ bound }) => bound > value) ?? classes[classes.length - 1]).colour;
