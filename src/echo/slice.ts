/** A slice of a sonar picture from the pings that it shows, read when it is made. Runs in a worker or on the page. */

import { readPings } from "../scan/pings";
import type { SonarLog } from "../scan/records";
import { secondEcho, sharpenBottom } from "./columns";
import type { EchoColumns } from "./state";
import { type EchoParams, echoV } from "./values";
import { type Levels, levelsOf } from "./white-point";

/** What all slices of a picture have in common. The bottom `colB` is that of the track. */
export interface PictureParams extends Omit<EchoParams, "T" | "A" | "x0" | "x1"> {
  /** Strong echoes of the free water. */
  wp99: number;
  /** Whether the second echo is shown. */
  second: boolean;
}

/** The bottom in its columns, and the levels for the white point. */
export interface Slice extends Pick<EchoColumns, "colB" | "colE2"> {
  levels: Levels;
}

/** `log` holds the pings of `pingsFor`. */
export async function makeSlice(
  log: SonarLog,
  params: PictureParams,
  x0: number,
  x1: number,
): Promise<[Slice, values: Float32Array]> {
  const { wp99, second } = params;
  const pings = await readPings(log);
  const colB = params.colB.slice();
  sharpenBottom(colB, pings, wp99, params);
  const colE2 = second ? secondEcho(colB, pings, wp99, params) : null;
  const slice = { ...params, colB, T: pings.t, A: pings.a, x0, x1 };
  const values = echoV(slice);
  return [
    { levels: levelsOf(values, slice), colB: colB.slice(x0, x1), colE2: colE2?.slice(x0, x1) ?? null },
    values,
  ];
}
