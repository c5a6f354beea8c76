/**
 * Shows a scene, with its renderer, lamps, camera and controls. It draws a frame only when something has changed, and
 * while the camera comes to rest.
 */

import type { Object3D } from "three";
import { breathe } from "../base/breathe";
import { texts } from "../texts";
import type { Canvas3d } from "./canvas";
import * as three from "./three";

/** With this strength of the lamps a level bottom has the colours of the map, and slopes have their shades. */
const LAMP = 0.7 * Math.PI;
const DAMPING = 0.12;
/** Smaller boxes are ignored, in pixels: they are hidden, or only just opening. */
const SMALLEST = 20;
/** In a box that is narrower than this, for its height, the view shows more above and below instead of less at the sides. */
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
  /** The size during a film, which stays the same when the tablet is turned. */
  private kept: ReturnType<Canvas3d["size"]> | null = null;

  constructor(private readonly where: Canvas3d) {
    const { canvas, hand } = where;
    this.renderer = newRenderer(canvas);
    // Checking a shader for errors blocks the thread until it is compiled.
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

  /** Compiles the shaders, or the first frame would have to. */
  compile(): void {
    this.renderer.compile(this.scene, this.camera);
  }

  /** Draws at once. The canvas keeps its pixels only until the next frame. */
  render(): void {
    this.renderer.render(this.scene, this.camera);
  }

  /** The tablet may take the graphics context from a page, and gives it back a moment later. */
  get isLost(): boolean {
    return this.renderer.getContext().isContextLost();
  }

  /**
   * What the camera sees, the lowest row first; null when the graphics context was lost. Reading the pixels blocks the
   * page, and a STOP with it. With `isPatient` the page handles events meanwhile, which takes longer.
   */
  async picture(isPatient: boolean): Promise<ImageData | null> {
    this.render();
    const gl = this.renderer.getContext() as WebGL2RenderingContext;
    const { drawingBufferWidth: width, drawingBufferHeight: height } = gl;
    const buffer = gl.createBuffer();
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
    gl.bufferData(gl.PIXEL_PACK_BUFFER, 4 * width * height, gl.STREAM_READ);
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, 0);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
    const drawn = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
    gl.flush();
    const isDrawn = () => !drawn || this.isLost || gl.getSyncParameter(drawn, gl.SYNC_STATUS) === gl.SIGNALED;
    if (isPatient) {
      do await breathe();
      while (!isDrawn());
    }
    if (this.isLost || !drawn) return null;
    const pixels = new Uint8ClampedArray(4 * width * height);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
    gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, pixels);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
    gl.deleteBuffer(buffer);
    gl.deleteSync(drawn);
    return new ImageData(brightened(pixels), width, height);
  }

  /** The scene in another size than on the screen; transparent where there is nothing. */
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
      // While the camera swings out, `update` fires a change event, which requests the next frame.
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
    // A worker has no texts. When it fails the page tries, and tells the user.
    throw new Error(texts?.view3d.missing);
  }
}

/** The canvas has its colours multiplied by their alpha, `ImageData` doesn't. */
function brightened(pixels: Uint8ClampedArray<ArrayBuffer>): Uint8ClampedArray<ArrayBuffer> {
  for (let i = 3; i < pixels.length; i += 4) {
    const alpha = pixels[i];
    if (alpha === 0 || alpha === 255) continue;
    for (let colour = i - 3; colour < i; colour++) pixels[colour] = (255 * pixels[colour]) / alpha;
  }
  return pixels;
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
