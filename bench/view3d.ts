/** How much work the 3-D view of the sample lake is on a tablet: while it turns, while it rests, and when it is opened again and again. */

import type { Page } from "playwright-core";
import { startBrowser, startService, visit } from "../test/browser";
import { FRAMES, type Frames, lakeShown, line, report, SLOWER } from "./page";

/**
 * Enough openings for memory that stays behind after each of them to show up in megabytes.
 */
const OPENINGS = 50;

const service = await startService();
const browser = await startBrowser();
try {
  const { page } = await visit(browser, { serviceWorkers: "block" });
  // The wrappers must be in place before the app's scripts run, as a function that the app has
  // already picked up would escape the counting.
  await page.addInitScript(installCounters);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  // Taken at full speed; the slowing down starts after it and covers the turning and the rest.
  const first = await page.evaluate(openView);
  const session = await page.context().newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWER });

  console.log(`\n3-D view, processor slowed down ${SLOWER} times, ms of script a frame\n`);
  console.log(line("", "median", "worst", "aim"));
  report("turning", await page.evaluate(turn, FRAMES), "≤ 8");
  const still = await page.evaluate(rest);
  // Back to full speed, as the repeated openings are judged by contexts and memory, not by time.
  await session.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  const before = await heap(page);
  // The count runs from the page's start, so it includes the first opening.
  const contexts = await page.evaluate(openAgain, OPENINGS);
  const after = await heap(page);
  console.log(`\nFirst opening ${first.toFixed(0)} ms; drawn in 2 s of rest: ${still}`);
  console.log(
    `Opened ${OPENINGS} times: ${contexts} context, memory ${before.toFixed(0)} → ${after.toFixed(0)} MB`,
  );
} finally {
  await browser.close();
  await service.stop();
}

async function heap(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  // Without this the size would include garbage, and before and after couldn't be compared.
  await session.send("HeapProfiler.collectGarbage");
  const { usedSize } = await session.send("Runtime.getHeapUsage");
  return usedSize / 1e6;
}

interface Counters {
  contexts: number;
  drawn: number;
  /** Script of the frames since it was last set to 0, in ms. */
  work: number;
}

/* What follows runs in the page. */

function installCounters(): void {
  const counters: Counters = { contexts: 0, drawn: 0, work: 0 };
  // Playwright sends each function to the page by itself, without its surroundings, so the
  // counters are shared through `window`.
  Object.assign(window, { counters });
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string, ...rest: []) {
    // Counts calls for "webgl" and "webgl2" alike, also repeated ones on the same canvas.
    if (kind.startsWith("webgl")) counters.contexts++;
    return Reflect.apply(getContext, this, [kind, ...rest]);
  } as typeof getContext;
  const { drawElements } = WebGL2RenderingContext.prototype;
  WebGL2RenderingContext.prototype.drawElements = function (...drawing) {
    // One for each draw call, so a frame that draws three meshes adds three.
    counters.drawn++;
    drawElements.apply(this, drawing);
  };
  const request = window.requestAnimationFrame.bind(window);
  // Hands back the browser's own id, so that `cancelAnimationFrame` goes on working.
  window.requestAnimationFrame = (run) =>
    request((time) => {
      const began = performance.now();
      run(time);
      // Adds up, because several callbacks may run in one frame.
      counters.work += performance.now() - began;
    });
}

async function openView(): Promise<number> {
  const { counters } = window as unknown as { counters: Counters };
  const began = performance.now();
  document.querySelector<HTMLElement>("#b3d")!.click();
  // Relies on nothing having been drawn before the click; otherwise the wait would end at once.
  while (!counters.drawn) await new Promise(requestAnimationFrame);
  return performance.now() - began;
}

async function turn(frames: number): Promise<Frames> {
  const { counters } = window as unknown as { counters: Counters };
  const canvas = document.querySelector("#v3d canvas")!;
  // The real method throws for a pointer that the browser doesn't know, and these events are made
  // by script.
  canvas.setPointerCapture = () => {};
  const fire = (type: string, x: number) => {
    const touch = { clientX: 300 + x, clientY: 400, pointerId: 1, pointerType: "touch", bubbles: true };
    canvas.dispatchEvent(new PointerEvent(type, touch));
  };
  fire("pointerdown", 0);
  const times: Frames = [];
  for (let k = 1; k <= frames; k++) {
    counters.work = 0;
    const began = performance.now();
    // `dispatchEvent` returns after the handlers have run, so their time can be taken around it;
    // what they put off to the next frame is found in `counters.work`. A move of 1.5 ms and a
    // frame of 4 ms give 5.5 ms.
    fire("pointermove", 4 * k);
    const moved = performance.now() - began;
    // The timeout runs after the callbacks of that frame, so their work is complete when it is
    // read.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    times.push(moved + counters.work);
  }
  fire("pointerup", 4 * frames);
  return times;
}

/** Counts the frames at rest, once the last swing of the hand has died away. */
async function rest(): Promise<number> {
  const { counters } = window as unknown as { counters: Counters };
  const drawnIn = async (ms: number) => {
    counters.drawn = 0;
    await new Promise((resolve) => setTimeout(resolve, ms));
    return counters.drawn;
  };
  // Waits second by second until one passes without drawing, for at most 30 tries. A view that
  // never rests still gets counted, and shows as a number above 0.
  for (let tries = 0; tries < 30 && (await drawnIn(1000)); tries++);
  return drawnIn(2000);
}

async function openAgain(times: number): Promise<number> {
  const { counters } = window as unknown as { counters: Counters };
  const button = document.querySelector<HTMLElement>("#b3d")!;
  // Two clicks of the same button for each opening, so the view ends as it began and the two heap
  // sizes compare like with like.
  for (let i = 0; i < 2 * times; i++) {
    button.click();
    await new Promise((resolve) => setTimeout(resolve, 60));
  }
  return counters.contexts;
}
