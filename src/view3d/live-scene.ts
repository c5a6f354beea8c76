/**
 * The bottom that the running recording has surveyed, with the boat over it. Later grids lie in the frame of the first
 * one. Range, exaggeration and camera follow slowly, so that the picture grows and doesn't jump. The code doesn't use
 * the page: usually a worker runs it, because the graphics block their thread.
 */

import { steadyNow } from "../base/clock";
import type { ColourLut } from "../map/colour-scale";
import { type DepthGrid, eastOf, type Frame, type Lattice, northOf } from "../scan/grid";
import type { Canvas3d } from "./canvas";
import { HardnessGrid } from "./hardness-grid";
import { boat, bottomMaterial, line, waterSheet } from "./parts";
import { reliefColours, reliefOf } from "./relief";
import { empty, Stage } from "./stage";
import * as three from "./three";

/** The depth range is taken from at most this many cells, without this share of them at both ends. */
const SAMPLED = 3000;
const ENDS = 0.03;
const LEAST_RANGE = 0.3;
/** Shade of grey for a bottom without a known hardness. */
const UNKNOWN = 0.3;
/** Samples farther from the grid, in metres, are errors of the position or of another lake. */
const AROUND = 100;
/** The track: metres between its points, and how many there are at most. */
const STEP = 0.4;
const MOST_POINTS = 3000;
/**
 * The camera follows the boat again this long after a hand has moved it, in ms, and covers this share of the distance
 * each time.
 */
const HANDS_OFF = 8000;
const CATCH_UP = 0.3;

export interface Look {
  /** Red, green and blue of each entry, from the palette's one end to the other. */
  colours: Uint8Array;
  /** Softest and hardest in the palette; null for the depths. */
  hardness: readonly [number, number] | null;
}

export type Depths = Frame & Lattice & Pick<DepthGrid, "z">;

/** How hard the bottom is somewhere. */
export interface HardSpot {
  la: number;
  lo: number;
  hard: number;
}

export interface BoatNow {
  lat: number;
  lon: number;
  depth: number;
  /** Degrees from the north; NaN while it isn't known. */
  course: number;
  /** Of the sonar, in degrees. */
  beam: number;
}

/** "nothing" when the grid has too little to show; "grey" when no hardness is known. Then the depths that the palette spans. */
export interface Built {
  result: "nothing" | "grey" | "coloured";
  lo: number;
  deepest: number;
}

export class LiveScene {
  readonly stage: Stage;
  ref: Frame | null = null;
  /** The depths that the palette spans, smoothed. */
  lo = Number.NaN;
  hi = Number.NaN;
  ex = Number.NaN;
  HG: HardnessGrid | null = null;
  private mesh: three.Mesh | null = null;
  private readonly material = bottomMaterial();
  private readonly water = waterSheet();
  private readonly boatG = new three.Group();
  /** Replaced parts of the boat. They are freed only after the new parts are drawn, which can then reuse their shaders. */
  private readonly before = new three.Group();
  private readonly track: number[] = [];
  private side = 0;
  private heading = 0;
  /** When a hand last moved the camera, by `steadyNow`. */
  private touched = Number.NEGATIVE_INFINITY;

  constructor(where: Canvas3d) {
    this.stage = new Stage(where);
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
    Object.assign(this, { ref: null, lo: Number.NaN, hi: Number.NaN, ex: Number.NaN, HG: null });
    this.track.length = 0;
    this.stage.draw();
  }

  private takeMesh(): void {
    if (!this.mesh) return;
    this.stage.scene.remove(this.mesh);
    this.mesh.geometry.dispose();
    this.mesh = null;
  }

  /** `spots` are those that have come since the last time. */
  build(grid: Depths, look: Look, spots: readonly HardSpot[]): Built {
    const result = this.buildBottom(grid, look, spots);
    return { result, lo: this.lo, deepest: this.deepest };
  }

  private buildBottom(
    grid: Depths,
    { colours: table, hardness }: Look,
    spots: readonly HardSpot[],
  ): Built["result"] {
    const range = depthRange(grid);
    if (grid.nx < 2 || grid.ny < 2 || !range) return "nothing";
    const { lat0, lon0, kx, ky } = grid;
    this.ref ??= { lat0, lon0, kx, ky };
    const { nx, ny, step } = grid;
    const [east, north] = this.positionOf(lat0, lon0);
    const west = east + grid.xmin;
    const south = north + grid.ymin;
    this.takeHardness(spots, west, south, nx * step, ny * step);
    const isFirst = Number.isNaN(this.lo);
    this.lo = isFirst ? range[0] : (this.lo + range[0]) / 2;
    this.hi = isFirst ? range[1] : (this.hi + range[1]) / 2;
    this.side = Math.max(nx * step, ny * step, 30);
    const wanted = Math.min(12, Math.max(2, (0.1 * this.side) / Math.max(0.5, this.deepest - this.lo)));
    this.ex = isFirst ? wanted : 0.7 * this.ex + 0.3 * wanted;

    const values = hardness ? this.hardnessOf(grid, west, south) : grid.z;
    const [from, to] = hardness ?? [this.lo, this.deepest];
    const colours = reliefColours(values, lutOf(table, from, to), UNKNOWN);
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
  private get deepest(): number {
    return Math.max(this.hi, this.lo + LEAST_RANGE);
  }

  /** Metres east and north in the frame. */
  private positionOf(lat: number, lon: number): [east: number, north: number] {
    return [eastOf(this.ref!, lon), northOf(this.ref!, lat)];
  }

  private takeHardness(
    spots: readonly HardSpot[],
    west: number,
    south: number,
    width: number,
    height: number,
  ): void {
    for (const { la, lo, hard } of spots) {
      const [x, y] = this.positionOf(la, lo);
      const isNear =
        x > west - AROUND && x < west + width + AROUND && y > south - AROUND && y < south + height + AROUND;
      if (!isNear) continue;
      this.HG ??= HardnessGrid.around(x, y);
      this.HG.add(x, y, hard);
    }
  }

  private hardnessOf({ nx, ny, step, z }: Depths, west: number, south: number): Float32Array {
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
  moveBoat({ lat, lon, depth, course, beam }: BoatNow): void {
    if (!this.ref) return;
    const [x, north] = this.positionOf(lat, lon);
    const z = -north;
    if (Number.isFinite(course)) this.heading = ((90 - course) * Math.PI) / 180;
    const measure = { unit: Math.max(0.5, this.side / 160), exaggeration: this.ex || 6 };
    const [cone, footprint, ...hull] = boat({ x, z, depth }, this.heading, (beam * Math.PI) / 180, measure);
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

/** Null when there are too few depths. */
function depthRange({ z }: Pick<DepthGrid, "z">): [lo: number, hi: number] | null {
  const every = Math.max(1, Math.floor(z.length / SAMPLED));
  const depths = new Float64Array(Math.ceil(z.length / every));
  let count = 0;
  for (let i = 0; i < z.length; i += every) if (!Number.isNaN(z[i])) depths[count++] = z[i];
  if (count < 3) return null;
  const sorted = depths.subarray(0, count).sort();
  return [sorted[Math.floor(count * ENDS)], sorted[Math.floor(count * (1 - ENDS))]];
}

function lutOf(colours: Uint8Array, from: number, to: number): ColourLut {
  const n = colours.length / 3;
  return { L: colours, lo: from, k: (n - 1) / (to - from || 1), n };
}
