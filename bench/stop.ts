/**
 * How long STOP may have to wait while a boat scans, on a tablet with an angler's three years: a press during the page's
 * longest task is handled only after it. And how soon one tap on the page brings STOP into reach.
 */

import { writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { surveyZip } from "../sample/survey";
import { TestWater } from "../src/live/testing";
import { pressInPanel, SIZES, startBrowser, startService, visit } from "../test/browser";
import { lakeShown, line, packetsOf, SLOWER } from "./page";

const HOURS = 3;
const SPOTS = 500;
const LONGEST_TASK = 100;
const IN_REACH = 200;
const TAPS = 5;

/** `force`, because Playwright's own check of what lies under the finger would take longer than the tap's effect. */
const tap = (button: string) => (page: Page) => page.locator(button).tap({ force: true });

/** Each thing that the angler does, and how long it goes on, in ms. */
const work: [string, (page: Page) => Promise<unknown>, number][] = [
  ["the boat scans", async () => {}, 10_000],
  ["the 3-D model opens", tap("#lv3dBtn"), 5000],
  ["it shows the hardness", tap("#lv3dMode"), 5000],
  ["the sonar is back", tap("#lv3dBtn"), 3000],
  ["another scan is read", (page) => page.locator("#csv").setInputFiles(anotherScan()), 8000],
  ["the recording is kept", tap("#qRec"), 8000],
];

const service = await startService();
const browser = await startBrowser();
try {
  const { page } = await visit(browser, { viewport: SIZES.upright, deviceScaleFactor: 2, hasTouch: true });
  await page.addInitScript(begin, SPOTS);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await pressInPanel(page, "#apSim");
  await page.locator("#apState", { hasText: "In water" }).waitFor();
  // At its usual speed the simulated boat would send five times as many pings as a real one.
  await page.locator("#apSimK").selectOption("1");
  await page.locator("#qAuto").tap();
  await page.locator("#qRec").tap();
  const packets = packetsOf(new TestWater({ samples: 1500 }), 50);
  await page.evaluate(measureHours, { packets, hours: HOURS });
  const session = await page.context().newCDPSession(page);
  // Clear away the garbage of hours that were played in seconds: no real tablet has that much at once.
  await session.send("HeapProfiler.collectGarbage");
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWER });
  await page.waitForTimeout(5000);

  console.log(`\nSTOP after ${HOURS} hours of scanning, processor slowed down ${SLOWER} times, ms\n`);
  console.log(line("", "", "longest", "aim"));
  const report = (name: string, time: number, aim: number) =>
    console.log(line(name, "", time.toFixed(0), `≤ ${aim}`));
  const taps: number[] = [];
  for (let i = 0; i < TAPS; i++) taps.push(await wayToStop(page));
  report("one tap brings it into reach", taps.sort((a, b) => a - b)[TAPS >> 1], IN_REACH);
  for (const [name, act, lasting] of work) {
    await page.evaluate(() => window.longTasks.splice(0));
    await act(page);
    await page.waitForTimeout(lasting);
    report(name, Math.max(0, ...(await page.evaluate(() => window.longTasks))), LONGEST_TASK);
  }
} finally {
  await browser.close();
  await service.stop();
}

function anotherScan(): string {
  const file = join(tmpdir(), "another.zip");
  writeFileSync(file, surveyZip({ minutes: 60, start: Date.UTC(2026, 5, 1, 5) }));
  return file;
}

/** From the finger on the page's button to the frame that shows STOP. */
async function wayToStop(page: Page): Promise<number> {
  await page.locator("#qClose").tap();
  await page.waitForTimeout(3000);
  await tap("#hdrAuto")(page);
  await page.waitForFunction(() => window.inReach > 0);
  return page.evaluate(() => window.inReach);
}

/* What follows runs in the page. */

declare global {
  interface Window {
    /** In ms; browsers report only those of 50 and more. */
    longTasks: number[];
    inReach: number;
  }
}

function begin(spots: number): void {
  const pins = Array.from({ length: spots }, (_, i) => ({
    la: 48.7895 + 0.001 * Math.sin(i),
    lo: 22.0125 + 0.001 * Math.cos(1.7 * i),
    d: 2,
    note: `Spot ${i + 1}`,
    t: 1,
    s: "s1",
  }));
  const place = { id: "s1", name: "Peg 9", lat: 48.7895, lon: 22.0125, t0: 1, t1: 1, scans: [], rect: null };
  localStorage.setItem("qlm-pins", JSON.stringify(pins));
  localStorage.setItem("qlm-sess", JSON.stringify({ list: [place], cur: place.id }));
  window.longTasks = [];
  new PerformanceObserver((list) => {
    window.longTasks.push(...list.getEntries().map(({ duration }) => duration));
  }).observe({ type: "longtask" });
  window.addEventListener(
    "pointerdown",
    ({ target, timeStamp }) => {
      if (!(target instanceof Element) || !target.closest("#hdrAuto")) return;
      window.inReach = 0;
      const look = () => {
        if (!document.querySelector("#qRec")?.checkVisibility({ visibilityProperty: true })) {
          requestAnimationFrame(look);
          return;
        }
        // A message is handled once the frame has been drawn.
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => {
          window.inReach = performance.now() - timeStamp;
        };
        port2.postMessage(null);
      };
      requestAnimationFrame(look);
    },
    true,
  );
}

/**
 * The boat goes up and down the lake in lanes; the page's clock runs ahead to get there. What is new is saved as often as on
 * the water.
 */
async function measureHours({ packets, hours }: { packets: string[]; hours: number }): Promise<void> {
  const { QLMLive: live } = window;
  const { now } = Date;
  const { la, lo } = live.last!;
  /** No save begins before the last one is on the disk: hundreds of them at once would be the longest wait themselves. */
  const saved = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    const opening = indexedDB.open("qlm-skeny");
    await new Promise((resolve) => opening.addEventListener("success", resolve));
    const { result: database } = opening;
    const after = database.transaction("zip").objectStore("zip").count();
    await new Promise((resolve) => after.addEventListener("success", resolve));
    database.close();
  };
  let t = now() - hours * 3_600_000;
  Date.now = () => t;
  for (let i = 0; t < now(); i++, t += 140) {
    const along = (i % 2000) / 2000;
    const lane = Math.floor(i / 2000);
    const lat = la + 0.0015 * (lane % 2 ? 1 - along : along);
    live.fix({ lat, lon: lo + lane * 4e-5, depth: 3 + Math.sin(i / 500), speed: 3, temp: 15 }, t);
    live.batch([[2, t, packets[i % packets.length]]]);
    // Save every ten seconds of the boat's time.
    if (i % 71) continue;
    window.dispatchEvent(new Event("pagehide"));
    await saved();
  }
  Date.now = now;
}
