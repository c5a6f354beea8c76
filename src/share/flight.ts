/** The camera's path around the lake: one turn, with a swing up and down in each half. */

import { Auto } from "../boat/auto";
import type { DepthGrid } from "../scan/grid";
import type { BottomView } from "../view3d/bottom-view";
import { fillSea, newPicture } from "./pictures";

/** The view's width at the lake, as a multiple of the lake's longer side. */
const IN_SIGHT = 1.25;
const SWING = 0.12;

/** The greatest length of a film's longer side, in pixels. */
export const LONGEST = 1280;

export interface FlyoverClip {
  blob: Blob;
  name: string;
}

/** Even numbers, as encoders need them, and never larger than the view is. */
export function filmSize(width: number, height: number): [width: number, height: number] {
  const share = Math.min(1, LONGEST / Math.max(width, height));
  const even = (length: number) => Math.max(2, 2 * Math.floor((length * share) / 2));
  return [even(width), even(height)];
}

interface Orbit {
  radius: number;
  height: number;
  angle: number;
}

/** Where the camera starts; from nearby it first steps back until the lake fits. `fov` is in degrees. */
export function orbitFrom(
  offset: { x: number; y: number; z: number },
  side: number,
  fov: number,
  aspect: number,
): Orbit {
  const upright = (fov * Math.PI) / 180;
  const level = 2 * Math.atan(Math.tan(upright / 2) * aspect);
  const needed = ((side / 2) * IN_SIGHT) / Math.tan(Math.min(upright, level) / 2);
  const k = Math.max(1, needed / Math.hypot(offset.x, offset.y, offset.z));
  return {
    radius: k * Math.hypot(offset.x, offset.z),
    height: k * offset.y,
    angle: Math.atan2(offset.z, offset.x),
  };
}

/** The camera's offset from its target. `progress` goes from 0 to 1, which is the same point again. */
export function positionOn(
  { radius, height, angle }: Orbit,
  progress: number,
): [x: number, y: number, z: number] {
  const turned = angle + 2 * Math.PI * progress;
  return [
    radius * Math.cos(turned),
    height * (1 + SWING * Math.sin(4 * Math.PI * progress)),
    radius * Math.sin(turned),
  ];
}

/** Draws the view from any moment of the flight into a picture with a background. */
export class Flight {
  private readonly orbit: Orbit;

  constructor(
    private readonly view: BottomView,
    { nx, ny, step }: DepthGrid,
    private readonly ctx: CanvasRenderingContext2D,
  ) {
    const { camera, controls } = view.stage;
    const offset = camera.position.clone().sub(controls.target);
    this.orbit = orbitFrom(offset, Math.max(nx, ny) * step, camera.getEffectiveFOV(), camera.aspect);
  }

  /** False when the browser has lost the graphics context. */
  async draw(progress: number): Promise<boolean> {
    const { ctx } = this;
    const { stage } = this.view;
    const { camera, controls } = stage;
    const [x, y, z] = positionOn(this.orbit, progress);
    camera.position.copy(controls.target);
    camera.position.x += x;
    camera.position.y += y;
    camera.position.z += z;
    camera.lookAt(controls.target);
    const seen = await stage.picture(Auto.connected);
    if (!seen) return false;
    const still = newPicture(seen.width, seen.height);
    still.putImageData(seen, 0, 0);
    fillSea(ctx);
    const { width, height } = ctx.canvas;
    ctx.save();
    ctx.scale(1, -1);
    ctx.drawImage(still.canvas, 0, -height, width, height);
    ctx.restore();
    return true;
  }
}
