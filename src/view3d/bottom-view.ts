/** The bottom as a landscape, in the colours of the map's mode, with what the angler has marked and the boat of the replay. */

import { app, type MapMode } from "../app/state";
import { byId } from "../base/dom";
import { distKm } from "../base/geo";
import { U } from "../base/units";
import { detectFish } from "../echo/findings";
import { computeModeLayer, type ModeLayer } from "../map/mode-layer";
import { isOn, option } from "../map/option-values";
import { cursorOn } from "../map/trip-layer";
import { feedScore } from "../scan/feed-score";
import { type DepthGrid, toLocal } from "../scan/grid";
import { texts } from "../texts";
import { canvasIn } from "./canvas";
import { showInfo } from "./info";
import {
  boat,
  bottomMaterial,
  fishModel,
  flag,
  line,
  type Measure,
  marker,
  type ScenePoint,
  waterSheet,
} from "./parts";
import { depthInSight, reliefColours, reliefOf } from "./relief";
import { empty, Stage } from "./stage";
import * as three from "./three";

/** Markers are measured in units: the lake's longer side has this many. */
const UNITS = 180;
/** The boat's heading is taken over this many samples. */
const HEADING_OVER = 8;
const MOST_POINTS = 3000;
/** Height of a line above the bottom, in metres. */
const ABOVE = 0.02;
/** In kilometres. */
const LAKES_APART = 1;

const slider = (id: string) => byId<HTMLInputElement>(id).valueAsNumber;
const isTicked = (id: string) => byId<HTMLInputElement>(id).checked;
export const exaggeration = () => slider("o3Ex");

const measureOf = ({ nx, ny, step }: DepthGrid): Measure => ({
  unit: (Math.max(nx, ny) * step) / UNITS,
  exaggeration: exaggeration(),
});

/** The empty map counts as another lake, too. */
const isAnotherLake = (before: DepthGrid, now: DepthGrid) =>
  before.empty !== now.empty || distKm([before.lat0, before.lon0], [now.lat0, now.lon0]) > LAKES_APART;

export class BottomView {
  readonly stage: Stage;
  /** Markers of spots, fish and the swim spot. */
  readonly marks = new three.Group();
  readonly boatG = new three.Group();
  private readonly cut = new three.Group();
  private readonly material = bottomMaterial();
  mesh: three.Mesh | null = null;
  private readonly water = waterSheet();
  private grid: DepthGrid | null = null;
  /** What the surface was made from: both stay the same objects until something changes. */
  private surface: { z: DepthGrid["z"] | null; layer: ModeLayer | null } = { z: null, layer: null };
  private meanDepth = 1;
  /** The grid that the camera was last set up for. */
  private inView: DepthGrid | null = null;
  private isBare = false;

  constructor(host: HTMLElement) {
    this.stage = new Stage(canvasIn(host));
    this.water.rotation.x = -Math.PI / 2;
    this.stage.scene.add(this.marks, this.boatG, this.cut, this.water);
    this.readDepths();
  }

  /** Brings the scene in line with the map and the controls. */
  build(mode = app.mapMode): void {
    const { grid } = app;
    this.grid = grid;
    if (!grid) {
      this.takeSurface();
      empty(this.marks);
      empty(this.boatG);
      empty(this.cut);
      this.water.visible = false;
      this.stage.draw();
      return;
    }
    this.buildSurface(grid, mode);
    this.water.scale.set(1.06 * grid.nx * grid.step, 1.06 * grid.ny * grid.step, 1);
    this.showSigns();
    this.buildMarks(grid, mode);
    this.buildCut();
    this.buildBoat();
    if (!this.inView || isAnotherLake(this.inView, grid)) this.resetCamera();
    this.stage.draw();
  }

  /** For pictures that strangers see: the whole bottom and nothing else, whatever is switched on. */
  bare(isBare: boolean): void {
    this.isBare = isBare;
    this.showSigns();
    this.buildCut();
  }

  private showSigns(): void {
    this.water.visible = !this.isBare && isTicked("o3Water");
    this.marks.visible = !this.isBare;
    this.boatG.visible = !this.isBare;
  }

  private takeSurface(): void {
    if (!this.mesh) return;
    this.stage.scene.remove(this.mesh);
    this.mesh.geometry.dispose();
    this.mesh = null;
    this.surface = { z: null, layer: null };
  }

  /** Another exaggeration only stretches the surface; it isn't built anew. */
  private buildSurface(grid: DepthGrid, mode: MapMode): void {
    const layer = computeModeLayer(grid, mode);
    if (this.surface.z !== grid.z) {
      this.takeSurface();
      const { positions, triangles, meanDepth } = reliefOf(grid);
      const geometry = new three.BufferGeometry();
      geometry.setAttribute("position", new three.BufferAttribute(positions, 3));
      geometry.setIndex(new three.BufferAttribute(triangles, 1));
      geometry.computeVertexNormals();
      this.mesh = new three.Mesh(geometry, this.material);
      this.meanDepth = meanDepth;
      this.stage.scene.add(this.mesh);
    }
    if (this.mesh && this.surface.layer !== layer) {
      const colours = new three.BufferAttribute(reliefColours(layer.values, layer.lut), 3);
      this.mesh.geometry.setAttribute("color", colours);
    }
    this.surface = { z: grid.z, layer };
    if (this.mesh) this.mesh.scale.y = exaggeration();
  }

  /** From metres of the grid. */
  toScene3d(x: number, y: number, depth: number): ScenePoint {
    const { nx, ny, step, xmin, ymin } = this.grid!;
    return { x: x - xmin - (nx * step) / 2, z: -(y - ymin - (ny * step) / 2), depth };
  }

  private buildMarks(grid: DepthGrid, mode: MapMode): void {
    empty(this.marks);
    if (!isTicked("o3Mark")) return;
    const { marks } = this;
    const measure = measureOf(grid);
    for (const pin of app.currentPins) {
      const { x, y } = toLocal(grid, pin);
      marks.add(...marker(this.toScene3d(x, y, pin.d), "#d9480f", false, measure));
    }
    if (mode === "feed") {
      for (const { x, y, d } of feedScore(grid).top) {
        marks.add(...marker(this.toScene3d(x, y, d), "#ffc53d", true, measure));
      }
    }
    if (isOn("optFish")) {
      for (const scan of app.scans) {
        if (!scan.on || !scan.sonar) continue;
        for (const { p, d, sz } of detectFish(scan)) {
          marks.add(fishModel(this.toScene3d(p.x, p.y, d), sz, measure));
        }
      }
    }
    if (app.swimSpot) {
      const { x, y } = toLocal(grid, app.swimSpot);
      marks.add(...flag(this.toScene3d(x, y, 0), measure));
    }
  }

  /** Cuts off a part of the bottom, but not of the markers, and draws the profile at the cut. */
  buildCut(): void {
    empty(this.cut);
    const { grid, material, stage } = this;
    const isCut = isOn("xClip") && grid !== null && !this.isBare;
    stage.renderer.localClippingEnabled = isCut;
    material.clippingPlanes = null;
    if (isCut) {
      const { nx, ny, step } = grid;
      const share = slider("o3Clip") / 100;
      const alongX = byId<HTMLSelectElement>("o3ClipAx").value === "x";
      const at = (share - 0.5) * (alongX ? nx : ny) * step;
      const keeps = alongX ? new three.Vector3(-1, 0, 0) : new three.Vector3(0, 0, 1);
      material.clippingPlanes = [new three.Plane(keeps, at)];
      const profile = line(this.profileAt(grid, share, alongX), "#ef4444");
      if (profile) this.cut.add(profile);
    }
    stage.draw();
  }

  private profileAt({ nx, ny, step, z }: DepthGrid, share: number, alongX: boolean): number[] {
    const points: number[] = [];
    const fixed = Math.min((alongX ? nx : ny) - 1, Math.round(share * (alongX ? nx : ny)));
    for (let k = 0; k < (alongX ? ny : nx); k++) {
      const [column, row] = alongX ? [fixed, k] : [k, fixed];
      const depth = z[row * nx + column];
      if (Number.isNaN(depth)) continue;
      points.push((column - nx / 2) * step, -depth * exaggeration() + ABOVE, -(row - ny / 2) * step);
    }
    return points;
  }

  /** Shows the boat at the replay's cursor. */
  buildBoat(): void {
    const { grid, boatG, stage } = this;
    // Without a scene, or with the cursor on a newer map, `build` adds the boat later.
    if (!grid || grid !== app.grid) return;
    empty(boatG);
    const trip = grid.trips[app.sel];
    const cursor = trip ? cursorOn(trip) : null;
    if (trip && cursor !== null) {
      const measure = measureOf(grid);
      const point = grid.pts[cursor];
      const at = this.toScene3d(point.x, point.y, point.d);
      const way = (from: number, to: number) => {
        const every = Math.max(1, Math.ceil((to - from) / MOST_POINTS));
        const points: number[] = [];
        for (let i = from; i <= to; i += every) {
          const { x, z } = this.toScene3d(grid.pts[i].x, grid.pts[i].y, 0);
          points.push(x, 0.15 * measure.unit, z);
        }
        return points;
      };
      const lines = [line(way(trip.i0, trip.i1), "#ffffff", 0.35), line(way(trip.i0, cursor), "#ff6a1a")];
      boatG.add(...lines.filter((part) => part !== null));
      const beam = (Number(option("eBeam")) * Math.PI) / 180;
      boatG.add(...boat(at, this.headingAt(grid, trip, cursor), beam, measure));
      if (isTicked("o3Follow")) this.follow(at);
    }
    stage.draw();
  }

  private headingAt({ pts }: DepthGrid, { i0, i1 }: { i0: number; i1: number }, cursor: number): number {
    const from = Math.max(i0, cursor - HEADING_OVER);
    const to = from === cursor ? Math.min(i1, cursor + HEADING_OVER) : cursor;
    return Math.atan2(pts[to].y - pts[from].y, pts[to].x - pts[from].x);
  }

  /** Moves the camera along with the boat, which stays in the middle of the view. */
  private follow({ x, z }: ScenePoint): void {
    const { camera, controls } = this.stage;
    const [dx, dz] = [x - controls.target.x, z - controls.target.z];
    controls.target.add(new three.Vector3(dx, 0, dz));
    camera.position.add(new three.Vector3(dx, 0, dz));
  }

  resetCamera(): void {
    const { camera, controls } = this.stage;
    this.inView = this.grid;
    const { nx, ny, step } = this.grid ?? { nx: 1, ny: 1, step: 1 };
    const side = Math.max(nx, ny) * step;
    controls.target.set(0, -this.meanDepth * exaggeration(), 0);
    camera.position.set(0.55 * side, 0.55 * side, 0.75 * side);
    Object.assign(camera, { near: side / 2000, far: 20 * side });
    camera.updateProjectionMatrix();
    controls.update();
    this.stage.draw();
  }

  /** Shows the depth under the pointer. */
  private readDepths(): void {
    const { renderer, camera, controls } = this.stage;
    const canvas = renderer.domElement;
    const towards = new three.Vector3();
    canvas.addEventListener("pointermove", ({ clientX, clientY }) => {
      const { grid } = this;
      // During a flight the info line shows its progress.
      if (!controls.enabled || !grid) return;
      const { left, top, width, height } = canvas.getBoundingClientRect();
      towards.set(((clientX - left) / width) * 2 - 1, 1 - ((clientY - top) / height) * 2, 0.5);
      towards.unproject(camera).sub(camera.position).normalize();
      const depth = depthInSight(
        grid,
        exaggeration(),
        grid.zmax,
        camera.position.toArray(),
        towards.toArray(),
      );
      showInfo(Number.isNaN(depth) ? "" : `${texts.view3d.depth} ${U.d(depth, 2)}`);
    });
  }
}
