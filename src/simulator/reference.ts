/** A real recording in place of the made-up bottom: scan number 38 with its sonar, when this device holds it. */

import { app } from "../app/state";
import { idbDo } from "../base/scan-store";
import { RAW_SAMPLE_M, RAW_SAMPLE_OFFSET } from "../live/feed";
import { readPings } from "../scan/pings";
import { loadSonarFile } from "../scan/recording-file";
import type { LoadedScan } from "../scan/records";
import { importFile, importing } from "../survey/import";
import { ScanNo } from "../survey/numbers";
import { rebuildAwaited } from "../survey/rebuild";
import { metresOf, xy } from "./bottom";
import { Sim, type SimReference } from "./sim";

const NUMBER = 38;
const CELL = 3;
/** A ping farther from the boat than this says nothing of the bottom below it; squared, in metres. */
const REACH = 64;
const NOISE = 30;

const loadedScan = () => app.scans.find(({ num }) => num === NUMBER) ?? null;

/** Adds the scan to the map when it isn't there yet, which may change the map's frame. */
export async function loadRef(): Promise<LoadedScan | null> {
  if (!loadedScan()) {
    await importing(addStored).catch((error) => console.warn(`ref #${NUMBER}:`, error));
  }
  const scan = loadedScan();
  Sim.ref = scan && (await buildRef(scan));
  return scan;
}

async function addStored(): Promise<void> {
  const key = Object.entries(ScanNo.g()).findLast(([, number]) => number === NUMBER)?.[0] ?? Sim.refKey;
  const stored = await idbDo<unknown>("readonly", (store) => store.get(key));
  if (!(stored instanceof Blob)) return;
  const name = stored instanceof File ? stored.name : "scan.csv";
  const file = Object.assign(new File([stored], name), { qlmSon: await loadSonarFile(key) });
  await importFile(file, { num: NUMBER, key });
  await rebuildAwaited();
}

/** Each ping lies at the sample that is nearest to it in time. */
export async function buildRef({ sonar, prep: { pts } }: LoadedScan): Promise<SimReference | null> {
  if (!sonar || !pts.length) return null;
  const pings = await readPings(sonar);
  const cols: SimReference["cols"] = [];
  let j = 0;
  pings.a.forEach((a, i) => {
    const t = sonar.t[i];
    while (j < pts.length - 1 && Math.abs(pts[j + 1].t - t) <= Math.abs(pts[j].t - t)) j++;
    const { la, lo } = pts[j];
    if (Number.isFinite(la) && Number.isFinite(lo)) cols.push({ la, lo, a });
  });
  if (!cols.length) return null;
  const none = new Float32Array(0);
  return { dec: sonar.dec, bin: sonar.bin, cols, cell: CELL, grid: new Map(), X: none, Y: none };
}

const cellOf = (column: number, row: number) => column * 0x10000 + row;

/** Call it once the boat has its position: the index counts metres from there. */
export function indexRef(): void {
  const { ref } = Sim;
  if (!ref) return;
  ref.X = new Float32Array(ref.cols.length);
  ref.Y = new Float32Array(ref.cols.length);
  ref.grid.clear();
  ref.cols.forEach(({ la, lo }, i) => {
    const [x, y] = metresOf({ lat: la, lon: lo });
    ref.X[i] = x;
    ref.Y[i] = y;
    const cell = cellOf(Math.floor(x / ref.cell), Math.floor(y / ref.cell));
    const there = ref.grid.get(cell);
    if (there) there.push(i);
    else ref.grid.set(cell, [i]);
  });
}

/** The two nearest pings, and the weight of the second one. */
interface NearPings {
  first: Uint8Array;
  second: Uint8Array | null;
  w: number;
}

export function nearCol2(x: number, y: number): NearPings | null {
  const { ref } = Sim;
  if (!ref) return null;
  const column = Math.floor(x / ref.cell);
  const row = Math.floor(y / ref.cell);
  let [i1, i2, e1, e2] = [-1, -1, 1e9, 1e9];
  for (let dc = -1; dc <= 1; dc++) {
    for (let dr = -1; dr <= 1; dr++) {
      for (const i of ref.grid.get(cellOf(column + dc, row + dr)) ?? []) {
        const e = (ref.X[i] - x) ** 2 + (ref.Y[i] - y) ** 2;
        if (e < e1) [i1, i2, e1, e2] = [i, i1, e, e1];
        else if (e < e2) [i2, e2] = [i, e];
      }
    }
  }
  if (i1 < 0 || e1 > REACH) return null;
  const first = ref.cols[i1].a;
  if (i2 < 0 || e2 > REACH) return { first, second: null, w: 0 };
  const [near, far] = [Math.sqrt(e1), Math.sqrt(e2)];
  return { first, second: ref.cols[i2].a, w: near / (near + far + 1e-6) };
}

/** The ping at the boat, mixed from those that were recorded around it; null where there are none. */
export function echoRef(): Float32Array | null {
  const { ref } = Sim;
  const near = ref && nearCol2(...xy());
  if (!near) return null;
  const { first, second, w } = near;
  const ping = new Float32Array(Math.ceil(((first.length - 1) * ref.bin) / RAW_SAMPLE_M) + 10);
  for (let i = 0; i < ping.length; i++) {
    const at = ((i - RAW_SAMPLE_OFFSET) * RAW_SAMPLE_M) / ref.bin;
    let value = amplitudeAt(ref, first, at);
    if (Number.isNaN(value)) {
      ping[i] = NOISE * Math.random();
      continue;
    }
    const other = second ? amplitudeAt(ref, second, at) : Number.NaN;
    if (!Number.isNaN(other)) value = (1 - w) * value + w * other;
    ping[i] = Math.max(0, value * (0.9 + 0.2 * Math.random()));
  }
  return ping;
}

/** Interpolates between two samples; NaN outside the recording. */
function amplitudeAt({ dec }: SimReference, samples: Uint8Array, at: number): number {
  const k = Math.floor(at);
  if (k < 0 || k >= samples.length) return Number.NaN;
  const value = dec[samples[k]];
  return value + (dec[samples[Math.min(k + 1, samples.length - 1)]] - value) * (at - k);
}
