/** What the benchmarks of the page share: the sample lake in a browser as slow as a tablet, and the work of each frame. */

import type { Page } from "playwright-core";
import { columnPacket, type TestWater } from "../src/live/testing";

export const SLOWER = 4;
/** Frames that are measured of each gesture, and of the replay. */
export const FRAMES = 60;
export const GESTURE_AIM = "≤ 16, never above 50";

/** Milliseconds of work in each frame, drawing included. */
export type Frames = number[];

export function report(name: string, frames: Frames, aim = ""): void {
  const sorted = frames.toSorted((a, b) => a - b);
  console.log(line(name, sorted[sorted.length >> 1].toFixed(1), sorted.at(-1)!.toFixed(1), aim));
}

export function line(name: string, median: string, worst: string, aim = ""): string {
  return `${name.padEnd(34)}${median.padStart(8)}${worst.padStart(8)}   ${aim}`;
}

export async function lakeShown(page: Page): Promise<void> {
  await page.locator("#pTrip option").first().waitFor({ state: "attached", timeout: 60_000 });
  // Wait for the tiles, and for the work that the start puts off.
  await page.waitForTimeout(3000);
}

export async function slowDown(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWER });
  await page.evaluate(installMeter);
}

export interface Meter {
  /** Runs `act` as an event of its own, then the frame that follows; gives the work of both. */
  frameAfter(act: () => void): Promise<number>;
}

function installMeter(): void {
  // What the page itself has asked for runs in the same frame, before the meter's own turn.
  let work = 0;
  const request = window.requestAnimationFrame.bind(window);
  window.requestAnimationFrame = (run) =>
    request((time) => {
      const began = performance.now();
      run(time);
      work += performance.now() - began;
    });
  const meter: Meter = {
    frameAfter(act) {
      work = 0;
      const started = performance.now();
      act();
      const acted = performance.now() - started;
      return new Promise((resolve) => {
        request(() => {
          const began = performance.now();
          // A message is handled once the frame has been drawn.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(acted + work + performance.now() - began);
          port2.postMessage(null);
        });
      });
    },
  };
  Object.assign(window, { meter });
}

/** The next pings of the water, as the shell sends them. */
export function packetsOf(water: TestWater, count: number): string[] {
  const byte = (amplitude: number) => Math.min(255, Math.round(255 * Math.sqrt(amplitude / 4095)));
  return Array.from({ length: count }, () => columnPacket(Array.from(water.next(), byte)));
}

type Gesture = "pan" | "pinch" | "turn";

/** Moves the map on this canvas with one finger, then with two. */
export async function reportGestures(page: Page, map: string): Promise<void> {
  for (const gesture of ["pan", "pinch", "turn"] as const) {
    report(gesture, await page.evaluate(runGesture, { map, gesture, frames: FRAMES }), GESTURE_AIM);
  }
}

/** Runs in the page. */
async function runGesture(run: { map: string; gesture: Gesture; frames: number }): Promise<Frames> {
  const { meter } = window as unknown as { meter: Meter };
  const map = document.querySelector<HTMLElement>(run.map)!;
  const box = map.parentElement!.getBoundingClientRect();
  const fire = (type: string, pointerId: number, dx: number, dy: number) => {
    const clientX = box.left + box.width / 2 + dx;
    const clientY = box.top + box.height / 2 + dy;
    map.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY, bubbles: true }));
  };
  const fingers = run.gesture === "pan" ? [1] : [1, -1];
  const move = (type: string, k: number) => {
    const angle = run.gesture === "turn" ? k * 0.02 : 0;
    const reach = run.gesture === "pinch" ? 60 + 2 * k : 80;
    fingers.forEach((side, i) => {
      if (run.gesture === "pan") fire(type, 1, 3 * k, 2 * k);
      else fire(type, i + 1, side * reach * Math.cos(angle), side * reach * Math.sin(angle));
    });
  };

  map.setPointerCapture = () => {};
  move("pointerdown", 0);
  const times: Frames = [];
  for (let k = 1; k <= run.frames; k++) times.push(await meter.frameAfter(() => move("pointermove", k)));
  move("pointerup", run.frames);
  await new Promise((resolve) => setTimeout(resolve, 1500));
  return times;
}

/** Runs in the page. */
export async function runReplay(frames: number): Promise<Frames> {
  const { meter } = window as unknown as { meter: Meter };
  const button = document.querySelector<HTMLElement>("#pPlay")!;
  button.click();
  const times: Frames = [];
  for (let k = 0; k < frames; k++) times.push(await meter.frameAfter(() => {}));
  button.click();
  return times;
}
