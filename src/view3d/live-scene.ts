/**
 * The bottom that the running recording has surveyed, with the boat over it. Later grids lie in the frame of the first one,
 * and range, exaggeration and camera follow slowly: the picture grows, it doesn't jump.
 */

import { ageOf, steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { Live } from "../live/live";
import { buildLut, type ColourLut } from "../map/mode-layer";
import { type Palette, paletteAt } from "../map/palettes";
import type { DepthGrid, Frame } from "../scan/grid";
import { HardnessGrid } from "./hardness-grid";
import { boat, bottomMaterial, line, waterSheet } from "./parts";
import { reliefColours, reliefOf } from "./relief";
import { empty, Stage } from "./stage";
import * as three from "./three";

/** The picture is small, and the tablet has other work. */
const FINEST = 1.5;
const COLOURS = 256;
/** A depth range is taken from so many cells at most, without its ends. */
const SAMPLED = 3000;
const ENDS = 0.03;
const LEAST_RANGE = 0.3;
/** A bottom without a known hardness. */
const UNKNOWN = 0.3;
/** Samples farther from the grid, in metres, are errors of the position or of another lake. */
const AROUND = 100;
/** A position of the boat counts so long, in ms. */
const FRESH = 15_000;
/** The track: metres between its points, and how many there are at most. */
const STEP = 0.4;
const MOST_POINTS = 3000;
/** The camera follows the boat again so long after a hand has moved it, in ms, and by this part of its way each time. */
const HANDS_OFF = 8000;
const CATCH_UP = 0.3;

export interface Look {
  palette: Palette;
  /** Softest and hardest in the palette; null for the depths. */
  hardness: readonly [number, number] | null;
}

export class LiveScene {
  readonly stage: Stage;
  ref: Frame | null = null;
  /** The depths that the palette spans, smoothed. */
  lo = Number.NaN;
  hi = Number.NaN;
  ex = Number.NaN;
  HG: HardnessGrid | null = null;
  /** Time of the newest sonar column that the hardness has, epoch ms. */
  hT = 0;
  private mesh: three.Mesh | null = null;
  private readonly material = bottomMaterial();
  private readonly water = waterSheet();
  private readonly boatG = new three.Group();
  /** Parts of the boat that others have replaced. They stay until those are drawn, which then need no new shaders. */
  private readonly before = new three.Group();
  private readonly track: number[] = [];
  private side = 0;
  private heading = 0;
  /** When a hand last moved the camera, by `steadyNow`. */
  private touched = Number.NEGATIVE_INFINITY;

  constructor(host: HTMLElement) {
    this.stage = new Stage(host, FINEST);
    this.water.rotation.x = -Math.PI / 2;
    this.water.visible = false;
    this.stage.scene.add(this.water, this.boatG);
    this.stage.scene.onAfterRender = () => empty(this.before);
    this.stage.controls.addEventListener("start", () => {
      this.touched = steadyNow();
    });
  }

  /** Forgets a recording. */
  reset(): void {
    this.takeMesh();
    empty(this.boatG);
    this.water.visible = false;
    Object.assign(this, { ref: null, lo: Number.NaN, hi: Number.NaN, ex: Number.NaN, HG: null, hT: 0 });
    this.track.length = 0;
    this.stage.draw();
  }

  private takeMesh(): void {
    if (!this.mesh) return;
    this.stage.scene.remove(this.mesh);
    this.mesh.geometry.dispose();
    this.mesh = null;
  }

  /** "nothing" when the grid has too little to show; "grey" when no hardness is known. */
  build(grid: DepthGrid, { palette, hardness }: Look): "nothing" | "grey" | "coloured" {
    const range = depthRange(grid);
    if (grid.nx < 2 || grid.ny < 2 || !range) return "nothing";
    const { lat0, lon0, kx, ky } = grid;
    this.ref ??= { lat0, lon0, kx, ky };
    const { nx, ny, step } = grid;
    const [east, north] = this.placeOf(lat0, lon0);
    const west = east + grid.xmin;
    const south = north + grid.ymin;
    this.takeHardness(west, south, nx * step, ny * step);
    const isFirst = Number.isNaN(this.lo);
    this.lo = isFirst ? range[0] : (this.lo + range[0]) / 2;
    this.hi = isFirst ? range[1] : (this.hi + range[1]) / 2;
    this.side = Math.max(nx * step, ny * step, 30);
    const wanted = Math.min(12, Math.max(2, (0.1 * this.side) / Math.max(0.5, this.deepest - this.lo)));
    this.ex = isFirst ? wanted : 0.7 * this.ex + 0.3 * wanted;

    const values = hardness ? this.hardnessOf(grid, west, south) : grid.z;
    const [from, to] = hardness ?? [this.lo, this.deepest];
    const colours = reliefColours(values, tableOf(palette, from, to), UNKNOWN);
    const { positions, triangles } = reliefOf(grid);
    const geometry = new three.BufferGeometry();
    geometry.setAttribute("position", new three.BufferAttribute(positions, 3));
    geometry.setAttribute("color", new three.BufferAttribute(colours, 3));
    geometry.setIndex(new three.BufferAttribute(triangles, 1));
    geometry.computeVertexNormals();
    this.takeMesh();
    this.mesh = new three.Mesh(geometry, this.material);
    const [x, z] = [west + (nx * step) / 2, -(south + (ny * step) / 2)];
    this.mesh.position.set(x, 0, z);
    this.mesh.scale.y = this.ex;
    this.stage.scene.add(this.mesh);
    this.water.position.set(x, 0, z);
    this.water.scale.set(1.06 * nx * step, 1.06 * ny * step, 1);
    this.water.visible = true;
    if (isFirst) this.placeCamera(x, z);
    this.stage.draw();
    return hardness && values.every(Number.isNaN) ? "grey" : "coloured";
  }

  /** The deep end of the palette, also over a level bottom. */
  get deepest(): number {
    return Math.max(this.hi, this.lo + LEAST_RANGE);
  }

  /** Metres east and north in the frame. */
  private placeOf(lat: number, lon: number): [east: number, north: number] {
    const { lat0, lon0, kx, ky } = this.ref!;
    return [(lon - lon0) * kx, (lat - lat0) * ky];
  }

  /** From the sonar's columns that are new. */
  private takeHardness(west: number, south: number, width: number, height: number): void {
    const { hist } = Live;
    let first = hist.length;
    while (first > 0 && hist[first - 1].t > this.hT) first--;
    for (const { t, hard, la, lo } of hist.slice(first)) {
      this.hT = Math.max(this.hT, t);
      if (Number.isNaN(hard) || !la || !lo) continue;
      const [x, y] = this.placeOf(la, lo);
      const isNear =
        x > west - AROUND && x < west + width + AROUND && y > south - AROUND && y < south + height + AROUND;
      if (!isNear) continue;
      this.HG ??= HardnessGrid.around(x, y);
      this.HG.add(x, y, hard);
    }
  }

  private hardnessOf({ nx, ny, step, z }: DepthGrid, west: number, south: number): Float32Array {
    const values = new Float32Array(nx * ny).fill(Number.NaN);
    const { HG } = this;
    if (!HG) return values;
    HG.filter();
    for (let row = 0, i = 0; row < ny; row++) {
      for (let column = 0; column < nx; column++, i++) {
        if (!Number.isNaN(z[i])) values[i] = HG.at(west + column * step, south + row * step);
      }
    }
    return values;
  }

  private placeCamera(x: number, z: number): void {
    const { camera, controls } = this.stage;
    const { side } = this;
    controls.target.set(x, (-(this.lo + this.deepest) / 2) * this.ex, z);
    camera.position.set(x + 0.5 * side, 0.55 * side, z + 0.7 * side);
    Object.assign(camera, { near: Math.max(0.1, side / 2000), far: 40 * side });
    camera.updateProjectionMatrix();
    controls.update();
  }

  /** Boat, beam and track, and the camera after them. */
  moveBoat(): void {
    const at = this.ref && boatNow();
    if (!at) return;
    const [x, north] = this.placeOf(at.lat, at.lon);
    const z = -north;
    const course = Auto.st?.hdg ?? Number.NaN;
    if (Number.isFinite(course)) this.heading = ((90 - course) * Math.PI) / 180;
    const depth = Live.last?.d || 0;
    const measure = { unit: Math.max(0.5, this.side / 160), exaggeration: this.ex || 6 };
    const [cone, footprint, ...hull] = boat(
      { x, z, depth },
      this.heading,
      (Auto.beam * Math.PI) / 180,
      measure,
    );
    for (const part of [...this.boatG.children]) this.before.add(part);
    this.boatG.add(...hull);
    if (depth > 0.1) this.boatG.add(cone, footprint);
    this.extendTrack(x, z);
    const way = line(this.track, "#ffffff", 0.7);
    if (way) this.boatG.add(way);
    if (steadyNow() - this.touched > HANDS_OFF) this.follow(x, z);
    this.stage.draw();
  }

  private extendTrack(x: number, z: number): void {
    const { track } = this;
    const [lastX, , lastZ] = track.slice(-3);
    const isNew = !track.length || Math.hypot(x - lastX, z - lastZ) > STEP;
    if (isNew && track.length < 3 * MOST_POINTS) track.push(x, 0.1, z);
  }

  private follow(x: number, z: number): void {
    const { camera, controls } = this.stage;
    const [dx, dz] = [CATCH_UP * (x - controls.target.x), CATCH_UP * (z - controls.target.z)];
    if (Math.abs(dx) + Math.abs(dz) <= 0.01) return;
    const way = new three.Vector3(dx, 0, dz);
    controls.target.add(way);
    camera.position.add(way);
  }
}

/** By its own status, else by the live feed. */
function boatNow(): { lat: number; lon: number } | null {
  const { boat: told } = Auto;
  const { la = 0, lo = 0 } = Live.last ?? {};
  const { lat, lon } = told && ageOf(told.t) < FRESH ? told : { lat: la, lon: lo };
  return Number.isFinite(lat + lon) && lat && lon ? { lat, lon } : null;
}

/** Null when there are too few depths. */
export function depthRange({ z }: Pick<DepthGrid, "z">): [lo: number, hi: number] | null {
  const every = Math.max(1, Math.floor(z.length / SAMPLED));
  const depths = new Float64Array(Math.ceil(z.length / every));
  let count = 0;
  for (let i = 0; i < z.length; i += every) if (!Number.isNaN(z[i])) depths[count++] = z[i];
  if (count < 3) return null;
  const sorted = depths.subarray(0, count).sort();
  return [sorted[Math.floor(count * ENDS)], sorted[Math.floor(count * (1 - ENDS))]];
}

const tableOf = (palette: Palette, from: number, to: number): ColourLut =>
  buildLut(from, to, COLOURS, (value) => paletteAt(palette, (value - from) / (to - from || 1)));
