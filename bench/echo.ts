/**
 * How fast the recorded sonar follows replay and hand, and how long a new picture takes: the sample lake at 1280 × 800 with
 * two device pixels a pixel, and the processor slowed down to that of a tablet.
 */

import { startBrowser, startService, visit } from "../test/browser";
import { type Frames, lakeShown, line, type Meter, report, runReplay, SLOWER, slowDown } from "./page";

const FRAMES = 60;
const BUILDS = 8;

const service = await startService();
const browser = await startBrowser();
try {
  const { page } = await visit(browser, { serviceWorkers: "block", deviceScaleFactor: 2 });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await slowDown(page);

  console.log(`\nRecorded sonar, processor slowed down ${SLOWER} times, ms\n`);
  console.log(line("", "median", "worst", "aim"));
  report("replay, work a frame", await page.evaluate(runReplay, FRAMES), "≤ 16");
  report("scrub, work a frame", await page.evaluate(runScrub, FRAMES), "≤ 16");
  const { shown, blocked } = await page.evaluate(runBuilds, BUILDS);
  report("new strip on the screen", shown, "≤ 400");
  report("longest block while it is built", blocked, "≤ 50");
} finally {
  await browser.close();
  await service.stop();
}

/* What follows runs in the page. */

/** Drags the picture by a few pixels a frame, as a finger would. */
async function runScrub(frames: number): Promise<Frames> {
  const { meter } = window as unknown as { meter: Meter };
  const pane = document.querySelector<HTMLElement>("#echo")!;
  const box = pane.getBoundingClientRect();
  pane.setPointerCapture = () => {};
  const fire = (type: string, dx: number) => {
    const [clientX, clientY] = [box.left + box.width / 2 - dx, box.top + box.height / 2];
    const buttons = type === "pointerup" ? 0 : 1;
    pane.dispatchEvent(new PointerEvent(type, { pointerId: 1, buttons, clientX, clientY, bubbles: true }));
  };
  fire("pointerdown", 0);
  const times: Frames = [];
  for (let k = 1; k <= frames; k++) times.push(await meter.frameAfter(() => fire("pointermove", 5 + 2 * k)));
  fire("pointerup", 2 * frames);
  await new Promise((resolve) => setTimeout(resolve, 1500));
  return times;
}

/**
 * Each change of the smoothing needs another picture. Measures when it is shown, and the longest time that the page was
 * blocked.
 */
async function runBuilds(builds: number): Promise<{ shown: Frames; blocked: Frames }> {
  const handle = (window as unknown as { QLM_ECHO: { am?: number[] } }).QLM_ECHO;
  const slider = document.querySelector<HTMLInputElement>("#eSmT")!;
  const shown: Frames = [];
  const blocked: Frames = [];
  for (let k = 0; k < builds; k++) {
    handle.am = [];
    let last = performance.now();
    let longest = 0;
    const watch = setInterval(() => {
      const now = performance.now();
      longest = Math.max(longest, now - last);
      last = now;
    }, 0);
    const started = performance.now();
    slider.value = String(k % 2 ? 80 : 120);
    slider.dispatchEvent(new Event("input", { bubbles: true }));
    while (!handle.am.length) await new Promise((resolve) => setTimeout(resolve, 5));
    shown.push(performance.now() - started);
    blocked.push(longest);
    clearInterval(watch);
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  return { shown, blocked };
}
