/**
 * The page's side of the live 3-D model. A worker draws it, or the page itself where workers have no graphics. It is
 * made once and kept: browsers allow only a few graphics contexts, and drop the oldest.
 */

import { part } from "../app/parts";
import { type Canvas3d, canvasIn } from "./canvas";
import type { BoatNow, Built, Depths, HardSpot, LiveScene, Look } from "./live-scene";

/** The picture is small, and the tablet has other work. */
const FINEST = 1.5;

export interface LiveModel {
  show(shown: boolean): void;
  /** Its box has another size. */
  resize(): void;
  /** Forgets a recording. */
  reset(): void;
  /** `spots` are those that have come since the last time. */
  build(grid: Depths, look: Look, spots: readonly HardSpot[]): Promise<Built>;
  moveBoat(boat: BoatNow): void;
}

export type SceneMessage =
  | { canvas: OffscreenCanvas }
  | { size: ReturnType<Canvas3d["size"]> }
  | { hand: HandEvent }
  | { shown: boolean }
  | { build: [grid: Depths, look: Look, spots: readonly HardSpot[]] }
  | { boat: BoatNow }
  | { reset: true };
export type SceneAnswer = { ready: true } | { built: Built };

export async function makeModel(host: HTMLElement): Promise<LiveModel> {
  const where = canvasIn(host, FINEST);
  try {
    return new FarModel(await startWorker(where.canvas), where);
  } catch (error) {
    console.info("live 3-D, drawn by the page:", error);
    // This canvas was transferred to the worker: the page can't draw on it any more.
    where.canvas.remove();
    const { LiveScene } = await part(() => import("./live-scene"));
    return nearModel(new LiveScene(canvasIn(host, FINEST)));
  }
}

const nearModel = (scene: LiveScene): LiveModel => ({
  show: (shown) => scene.stage.show(shown),
  resize: () => scene.stage.resize(),
  reset: () => scene.reset(),
  build: async (...wanted) => scene.build(...wanted),
  moveBoat: (boat) => scene.moveBoat(boat),
});

/** Fails where workers have no graphics. */
function startWorker(canvas: HTMLCanvasElement): Promise<Worker> {
  const worker = new Worker(new URL("./live-scene.worker.ts", import.meta.url), { type: "module" });
  return new Promise<Worker>((resolve, reject) => {
    worker.onmessage = () => resolve(worker);
    worker.onerror = (event) => {
      event.preventDefault();
      reject(new Error(event.message || "worker"));
    };
    const given = canvas.transferControlToOffscreen();
    worker.postMessage({ canvas: given } satisfies SceneMessage, [given]);
  }).catch((error) => {
    worker.terminate();
    throw error;
  });
}

class FarModel implements LiveModel {
  /** Resolves the promises of `build`, in the order of its calls. */
  private readonly waiting: ((built: Built) => void)[] = [];

  constructor(
    private readonly worker: Worker,
    private readonly where: Canvas3d<HTMLCanvasElement>,
  ) {
    worker.onmessage = ({ data }: MessageEvent<SceneAnswer>) => {
      if ("built" in data) this.waiting.shift()?.(data.built);
    };
    followHand(where.canvas, (hand) => this.tell({ hand }));
  }

  private tell(message: SceneMessage, transfer: Transferable[] = []): void {
    this.worker.postMessage(message, transfer);
  }

  show(shown: boolean): void {
    if (shown) this.resize();
    this.tell({ shown });
  }

  resize(): void {
    this.tell({ size: this.where.size() });
  }

  reset(): void {
    this.tell({ reset: true });
  }

  moveBoat(boat: BoatNow): void {
    this.tell({ boat });
  }

  build(grid: Depths, look: Look, spots: readonly HardSpot[]): Promise<Built> {
    const { lat0, lon0, kx, ky, step, nx, ny, xmin, ymin } = grid;
    const z = grid.z.slice();
    const depths = { lat0, lon0, kx, ky, step, nx, ny, xmin, ymin, z };
    this.tell({ build: [depths, look, spots] }, [z.buffer]);
    return new Promise((resolve) => this.waiting.push(resolve));
  }
}

export type HandEvent = ReturnType<typeof feltIn>;

/** The fields of an event that the camera's controls read. */
function feltIn(event: MouseEvent) {
  const { type, clientX, clientY, pageX, pageY, button, ctrlKey, metaKey, shiftKey } = event;
  const { pointerId, pointerType } = event instanceof PointerEvent ? event : {};
  const { deltaY, deltaMode } = event instanceof WheelEvent ? event : {};
  return {
    type,
    clientX,
    clientY,
    pageX,
    pageY,
    button,
    ctrlKey,
    metaKey,
    shiftKey,
    pointerId,
    pointerType,
    deltaY,
    deltaMode,
  };
}

function followHand(canvas: HTMLCanvasElement, tell: (event: HandEvent) => void): void {
  const feel = (event: MouseEvent) => tell(feltIn(event));
  canvas.addEventListener("pointerdown", (event) => {
    canvas.setPointerCapture(event.pointerId);
    feel(event);
  });
  canvas.addEventListener("pointermove", (event) => {
    if (event.buttons) feel(event);
  });
  for (const type of ["pointerup", "pointercancel"] as const) canvas.addEventListener(type, feel);
  for (const type of ["wheel", "contextmenu"] as const) {
    canvas.addEventListener(type, (event) => {
      event.preventDefault();
      feel(event);
    });
  }
}
