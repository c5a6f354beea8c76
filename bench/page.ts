/** What the benchmarks of the page share: the sample lake in a browser as slow as a tablet, and the work of each frame. */

import type { Page } from "playwright-core";

export const SLOWER = 4;

/** Milliseconds of work in each frame, drawing included. */
export type Frames = number[];

export function report(name: string, frames: Frames, aim: string): void {
  const sorted = frames.toSorted((a, b) => a - b);
  console.log(line(name, sorted[sorted.length >> 1].toFixed(1), sorted.at(-1)!.toFixed(1), aim));
}

export function line(name: string, median: string, worst: string, aim: string): string {
  return `${name.padEnd(34)}${median.padStart(8)}${worst.padStart(8)}   ${aim}`;
}

export async function lakeShown(page: Page): Promise<void> {
  await page.locator("#pTrip option").first().waitFor({ state: "attached", timeout: 60_000 });
  // The tiles arrive, and what the start puts off.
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
  const meter: Meter = {
    frameAfter(act) {
      const started = performance.now();
      act();
      const acted = performance.now() - started;
      return new Promise((resolve) => {
        requestAnimationFrame(() => {
          const began = performance.now();
          // A message is handled once the frame has been drawn.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(acted + performance.now() - began);
          port2.postMessage(null);
        });
      });
    },
  };
  Object.assign(window, { meter });
}
