/** The types of the bottom, from mud to stone, as the second echo or the hardness tells them. */

import { readText } from "../base/store";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import type { Colour } from "./colour-scale";

export interface BottomType {
  /** The class ends below this type value. */
  bound: number;
  colour: Colour;
  label: string;
}

/** Second echo in dB → type value. */
const ECHO_TYPE_STOPS = [
  [-22, 0],
  [-12, 0.25],
  [-7, 0.5],
  [-2, 0.78],
  [5, 1],
] as const;
let echoTypeOffset = 0;

/** An operator's correction of the second echo; no screen writes it. */
export function loadEchoTypeOffset(): void {
  const offset = Number(readText("qlm-e2off"));
  echoTypeOffset = Number.isFinite(offset) ? offset : 0;
}

export function bottomTypes(): BottomType[] {
  const { softBottom, sand, gravel } = texts.map.legend;
  return [
    { bound: 0.25, colour: [74, 48, 28], label: texts.map.mud },
    { bound: 0.5, colour: [150, 104, 60], label: softBottom },
    { bound: 0.78, colour: [226, 196, 128], label: sand },
    { bound: 9, colour: [196, 204, 212], label: gravel },
  ];
}

/** The bottom's type by fixed limits of the second echo, not relative to this map. */
const typeModeAbsolute = () => readText("qlm-typemode") !== "rel";

/** What a cell's type depends on beside the grid. */
export const typeSettings = () => (typeModeAbsolute() ? "a" : "r") + echoTypeOffset;

/** Second echo in dB → type value, 0 to 1. */
export function echoTypeScale(ratio: number, offset = echoTypeOffset): number {
  const value = ratio + offset;
  const next = ECHO_TYPE_STOPS.findIndex(([stop]) => value <= stop);
  if (next < 0) return 1;
  if (next === 0) return 0;
  const [from, a] = ECHO_TYPE_STOPS[next - 1];
  const [to, b] = ECHO_TYPE_STOPS[next];
  return a + ((b - a) * (value - from)) / (to - from);
}

/** By the second echo. Where there is none, or where the user wants it so, by the hardness relative to this map. */
export function typeLayer({ z, hz, ez, hzlo, hzhi }: DepthGrid): Float32Array {
  const echo = typeModeAbsolute() ? ez : null;
  const span = hzhi - hzlo || 1;
  const types = new Float32Array(z.length);
  for (let i = 0; i < types.length; i++) {
    if (echo && !Number.isNaN(echo[i])) types[i] = echoTypeScale(echo[i]);
    else types[i] = hz ? (hz[i] - hzlo) / span : Number.NaN;
  }
  return types;
}
