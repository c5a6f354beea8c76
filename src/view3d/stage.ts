/**
 * A place to show a scene: renderer, lamps, camera and the hand that turns it. It draws when something has changed, and
 * while the camera comes to rest; then nothing happens until the next change.
 */

import type { Object3D } from "three";
import { texts } from "../texts";
import type { Canvas3d } from "./canvas";
import * as three from "./three";

/** With this strength of the lamps a level bottom has the colours of the map, and slopes have their shades. */
const LAMP = 0.7 * Math.PI;
const DAMPING = 0.12;
/** A hidden box measures nothing, and one that opens grows from there, in pixels. */
const SMALLEST = 20;
/** A box less wide than this, for its height, shows more above and below rather than less at the sides. */
const LEAST_ASPECT = 1.6;
/** The camera stays above the water. */
const LOWEST_ANGLE = 0.49 * Math.PI;

export class Stage {
  readonly renderer: three.WebGLRenderer;
  readonly scene = new three.Scene();
  readonly camera = new three.PerspectiveCamera(42, 1, 0.2, 20_000);
  readonly controls: three.OrbitControls;
  private frame = 0;
  /** Nothing is drawn while it is hidden. */
  private shown = false;
  /** What it measures while a film is made, however the tablet is turned meanwhile. */
  private kept: ReturnType<Canvas3d["size"]> | null = null;

  constructor(private readonly where: Canvas3d) {
    const { canvas, hand } = where;
    this.renderer = newRenderer(canvas);
    // Asking whether a shader is good waits until it is compiled.
    this.renderer.debug.checkShaderErrors = false;
    this.renderer.setClearAlpha(0);
    const sky = new three.HemisphereLight("#ffffff", "#40566a", 0.65 * LAMP);
    const sun = new three.DirectionalLight("#ffffff", 0.85 * LAMP);
    sun.position.set(-0.6, 1, -0.5);
    const fill = new three.DirectionalLight("#ffffff", 0.25 * LAMP);
    fill.position.set(0.7, 0.6, 0.8);
    this.scene.add(sky, sun, fill);

    this.controls = new three.OrbitControls(this.camera, hand);
    Object.assign(this.controls, {
      enableDamping: true,
      dampingFactor: DAMPING,
      maxPolarAngle: LOWEST_ANGLE,
      screenSpacePanning: true,
    });
    this.controls.addEventListener("change", () => this.draw());
    canvas.addEventListener("webglcontextrestored", () => this.draw());
  }

  show(shown: boolean): void {
    this.shown = shown;
    if (shown) this.resize();
  }

  keepSize(isKept: boolean): void {
    this.kept = isKept ? this.where.size() : null;
    this.resize();
  }

  resize(): void {
    const { width, height, ratio } = this.kept ?? this.where.size();
    if (width < SMALLEST || height < SMALLEST) return;
    this.renderer.setDrawingBufferSize(width, height, ratio);
    this.camera.aspect = width / height;
    this.camera.zoom = Math.min(1, this.camera.aspect / LEAST_ASPECT);
    this.camera.updateProjectionMatrix();
    this.draw();
  }

  /** Otherwise the first frame does it. */
  compile(): void {
    this.renderer.compile(this.scene, this.camera);
  }

  /** Draws at once. What the canvas then holds is gone with the next frame. */
  render(): void {
    this.renderer.render(this.scene, this.camera);
  }

  /** The scene in another size than on the screen; nothing where there is nothing. */
  still(width: number, height: number): HTMLCanvasElement {
    const { renderer, camera } = this;
    renderer.setDrawingBufferSize(width, height, 1);
    Object.assign(camera, { aspect: width / height, zoom: 1 });
    camera.updateProjectionMatrix();
    this.render();
    const picture = Object.assign(document.createElement("canvas"), { width, height });
    picture.getContext("2d")!.drawImage(renderer.domElement, 0, 0);
    this.resize();
    return picture;
  }

  /** With the next frame. */
  draw(): void {
    if (this.frame || !this.shown) return;
    this.frame = requestAnimationFrame(() => {
      this.frame = 0;
      if (!this.shown) return;
      // The hand's last swing tells of its change, and so asks for the next frame.
      if (this.controls.enabled) this.controls.update();
      this.render();
    });
  }
}

function newRenderer(canvas: Canvas3d["canvas"]): three.WebGLRenderer {
  try {
    return new three.WebGLRenderer({ canvas, antialias: true, alpha: true });
  } catch (error) {
    console.info("3-D:", error);
    // A worker has no texts: after it the page tries, and tells the user.
    throw new Error(texts?.view3d.missing);
  }
}

/** Takes everything out of a group, and out of the graphics memory. */
export function empty(group: three.Group): void {
  group.traverse((part: Object3D) => {
    if (!(part instanceof three.Mesh || part instanceof three.Line)) return;
    part.geometry.dispose();
    for (const material of [part.material].flat()) material.dispose();
  });
  group.clear();
}
