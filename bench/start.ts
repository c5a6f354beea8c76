/**
 * How long the app takes to start on a tablet with three years of an angler's data: until the depths can be seen, on the
 * picture of the last map, and until the real map is drawn and can be used. With a position, and without one. The app is
 * installed, so its pages lie on the device.
 */

import type { BrowserContext, Page } from "playwright-core";
import { acceptConsent, SIZES, startBrowser, startService, visit } from "../test/browser";
import { keep, recording } from "../test/recordings";
import { line, SLOWER } from "./page";

/**
 * The median is taken at index RUNS >> 1, so an odd number keeps it a real run: of five sorted
 * times it is the third.
 */
const RUNS = 5;
const AIM = 2500;
const SPOTS = 500;
const RECORDINGS = 150;
const LONGEST = 60;
/** By then the map is complete, and stored as the picture of the next start, in ms. */
const KEPT_AFTER = 10_000;
/**
 * The stored place, the spots, the recordings and the tablet's position are all built on this one
 * point, so that they fall on the same water.
 */
const LAKE = [48.789, 22.012] as const;
const POSITION = { latitude: LAKE[0], longitude: LAKE[1], accuracy: 5 };

interface App {
  QLMMap?: { S: { empty?: boolean } | null };
  seen?: number;
  usable?: number;
}

type Times = Required<Pick<App, "seen" | "usable">>;

const service = await startService();
const browser = await startBrowser();
try {
  console.log(`\nFrom the icon to the map, processor slowed down ${SLOWER} times, ms\n`);
  console.log(line("", "median", "worst", "aim"));
  // The second and third case both have no position, but differ in why: either the permission is
  // granted and the device has none to give, or the page isn't permitted to ask.
  for (const [name, permissions, position] of [
    ["the tablet knows where it is", ["geolocation"], POSITION],
    ["nobody knows it yet", ["geolocation"], null],
    ["the angler doesn't allow it", [], null],
  ] as [string, string[], typeof POSITION | null][]) {
    const { context, page } = await visit(browser, {
      permissions,
      viewport: SIZES.upright,
      deviceScaleFactor: 2,
      hasTouch: true,
      serviceWorkers: "allow",
    });
    // For Playwright, null means that the position is unavailable.
    await context.setGeolocation(position);
    // Local storage belongs to an origin, so a page of the service must be open before `fill` can
    // write there; the start page serves for that, and the app itself then loads with the data in
    // place.
    await page.goto(`${service.address}/index.html`);
    await fill(page);
    await page.goto(`${service.address}/en.html`);
    await acceptConsent(page);
    await page.evaluate(() => navigator.serviceWorker.ready);
    await page.waitForTimeout(KEPT_AFTER);
    // The context stays open, and with it the storage and the service worker that the runs start
    // from.
    await page.close();
    const runs: Times[] = [];
    // One after the other, as starts side by side would compete for the processor.
    for (let i = 0; i < RUNS; i++) runs.push(await timesOf(context));
    console.log(name);
    for (const [what, of] of [
      ["  depths seen", "seen"],
      ["  map usable", "usable"],
    ] as const) {
      // `map` gives a new array, so sorting the one time leaves the runs in order for the other.
      const times = runs.map((run) => run[of]).sort((a, b) => a - b);
      console.log(line(what, times[RUNS >> 1].toFixed(0), times[RUNS - 1].toFixed(0), `≤ ${AIM}`));
    }
    await context.close();
  }
} finally {
  await browser.close();
  await service.stop();
}

async function fill(page: Page): Promise<void> {
  const place = { id: "s1", name: "Peg 9", lat: LAKE[0], lon: LAKE[1], t0: 1, t1: 1, scans: [], rect: null };
  // Sine and cosine scatter the spots the same way at each run, within about 220 m of the lake's
  // point to either side.
  const pins = Array.from({ length: SPOTS }, (_, i) => ({
    la: LAKE[0] + 0.002 * Math.sin(i),
    lo: LAKE[1] + 0.003 * Math.cos(1.7 * i),
    d: 2,
    note: `Spot ${i + 1}`,
    t: 1,
    s: place.id,
  }));
  const stored = { "qlm-sess": { list: [place], cur: place.id }, "qlm-pins": pins };
  await page.evaluate((stored) => {
    for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value));
  }, stored);
  // Weekly recordings: Date.UTC carries days beyond the month's end over, so n = 5 asks for day 36
  // of the month and lands in the next one. 150 weeks make nearly three years.
  const day = (n: number) => Date.UTC(2023, 3, 1 + 7 * n, 5);
  const earlier = Array.from({ length: RECORDINGS }, (_, n) => ({
    ...recording(day(n), { minutes: 1, lake: LAKE }),
    sonar: "",
  }));
  await keep(page, earlier);
  // The newest and longest recording, and the one that keeps its sonar.
  await keep(page, [recording(day(RECORDINGS), { minutes: LONGEST, lake: LAKE })]);
}

async function timesOf(context: BrowserContext): Promise<Times> {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  // Before `goto`, or the first frames would pass unwatched.
  await page.addInitScript(watch);
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWER });
  await page.goto(`${service.address}/en.html`, { waitUntil: "commit" });
  await page.waitForFunction(() => (window as unknown as App).usable, null, { timeout: 60_000 });
  const times = await page.evaluate(() => {
    // `seen` is surely there too: the frame that sets `usable` has set it just before.
    const { seen, usable } = window as unknown as Times;
    return { seen, usable };
  });
  await page.close();
  return times;
}

/** Runs in the page. */
function watch(): void {
  const app = window as unknown as App;
  const probe = new OffscreenCanvas(1, 1).getContext("2d", { willReadFrequently: true })!;
  /** Looks at the middle of the map, where the water lies. */
  const hasDepths = () => {
    const map = document.querySelector<HTMLCanvasElement>("#map")!;
    // `drawImage` throws for a canvas without width.
    if (map.width < 2) return false;
    probe.drawImage(map, map.width / 2, map.height / 2, 1, 1, 0, 0, 1, 1);
    return probe.getImageData(0, 0, 1, 1).data[3] > 0;
  };
  const look = () => {
    const grid = app.QLMMap?.S;
    const isPicture = document.querySelector("#lastMap:not([hidden]) > img") !== null;
    // The order spares work: the pixel is read back only when no picture covers the map and the
    // grid has something in it.
    const isReal = !isPicture && grid && !grid.empty && hasDepths();
    // Keeps the first moment, counted from the start of the navigation. With a picture at 900 ms
    // and the real map at 2100 ms, `seen` stays 900 and `usable` becomes 2100.
    if (isPicture || isReal) app.seen ??= performance.now();
    // Once this is set, no further frame is asked for and the watching ends.
    if (isReal && !document.querySelector("#loadDlg[open]")) app.usable = performance.now();
    else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
}
