/**
 * What it costs to keep a recording of three hours: the save every ten seconds, at its beginning and at its end, and the stop.
 * The page's clock runs ahead, everything else is the running app.
 */

import { execFileSync } from "node:child_process";
import type { Page } from "playwright-core";
import { TestWater } from "../src/live/testing";
import { startBrowser, startService, visit } from "../test/browser";
import { line, packetsOf, report } from "./page";

const HOURS = 3;
/** Saves that are compared, at the beginning and at the end. */
const COMPARED = 30;

const seconds = (ms: number) => (ms / 1000).toFixed(1);

const service = await startService();
const browser = await startBrowser();
try {
  const { page } = await visit(browser, { serviceWorkers: "block" });
  await page.goto(`${service.address}/en.html?test`);
  await page.locator("#stats div").first().waitFor({ timeout: 60_000 });
  await page.waitForTimeout(3000);
  const memory = await memoryOf(page);
  const before = memory();

  const packets = packetsOf(new TestWater({ samples: 1500 }), 50);
  const { rows, saves, calls } = await page.evaluate(record, { packets, hours: HOURS });
  const recorded = memory();

  let most = recorded;
  const watch = setInterval(() => (most = Math.max(most, memory())), 200);
  const { took, longest, sonar } = await page.evaluate(stop);
  clearInterval(watch);
  const [back, stillness] = await page.evaluate(goOn, rows);

  console.log(`\nA recording of ${HOURS} hours: ${rows} samples, ${saves.length} saves\n`);
  console.log(line("", "median", "worst"));
  report("a save at the beginning, ms", saves.slice(0, COMPARED));
  report("a save at the end, ms", saves.slice(-COMPARED));
  report("its work on the page, beginning", calls.slice(0, COMPARED));
  report("its work on the page, end", calls.slice(-COMPARED));
  console.log(
    `\nthe stop, with the map            ${seconds(took)} s, the page still for ${longest.toFixed(0)} ms`,
  );
  console.log(
    `going on with it later            ${seconds(back)} s, the page still for ${stillness.toFixed(0)} ms`,
  );
  console.log(`its sonar file                    ${(sonar / 1e6).toFixed(0)} MB`);
  console.log(
    `memory of the page                ${before} MB before, ${recorded} MB at the end, ${most} MB in the stop`,
  );
} finally {
  await browser.close();
  await service.stop();
}

/** Megabytes that the page's process has, workers included. */
async function memoryOf(page: Page): Promise<() => number> {
  const session = await page.context().browser()!.newBrowserCDPSession();
  const { processInfo } = await session.send("SystemInfo.getProcessInfo");
  const pages = processInfo.filter(({ type }) => type === "renderer").map(({ id }) => id);
  const sizeOf = (id: number) =>
    Number(execFileSync("ps", ["-o", "rss=", "-p", String(id)], { encoding: "utf8" }));
  const id = pages.toSorted((a, b) => sizeOf(b) - sizeOf(a))[0];
  return () => Math.round(sizeOf(id) / 1024);
}

/* What follows runs in the page. */

async function record({ packets, hours }: { packets: string[]; hours: number }) {
  const { QLMLive: live } = window;
  const clock = performance.now.bind(performance);
  const saves: number[] = [];
  /** The longest time that a sample took between two saves: the page's part of the save, and of the map's. */
  const calls: number[] = [];
  const begin = IDBDatabase.prototype.transaction;
  IDBDatabase.prototype.transaction = function (...wanted) {
    const began = clock();
    const transaction = begin.apply(this, wanted);
    if (wanted[1] === "readwrite") {
      transaction.addEventListener("complete", () => saves.push(clock() - began));
    }
    return transaction;
  };

  window.AndroidLive = {};
  await live.record();
  const start = Date.now();
  let now = start;
  Date.now = () => now;
  performance.now = () => clock() + now - start;
  let longest = 0;
  const end = start + hours * 3_600_000;
  for (let i = 0; now < end; i++, now += 140) {
    const began = clock();
    // The boat goes up and down the lake in lanes.
    const along = (i % 4000) / 4000;
    const lane = Math.floor(i / 4000);
    const lat = 48.787 + 0.003 * (lane % 2 ? 1 - along : along);
    live.fix({ lat, lon: 22.01 + lane * 5e-5, depth: 3 + Math.sin(i / 500), speed: 3, temp: 15 }, now);
    longest = Math.max(longest, clock() - began);
    live.batch([[2, now, packets[i % packets.length]]]);
    if ((now - start) % 10_000 >= 140) continue;
    // Time for the save, and for the workers.
    await new Promise((resolve) => setTimeout(resolve, 20));
    calls.push(longest);
    longest = 0;
  }
  return { rows: live.rows.length, saves, calls };
}

async function stop() {
  const { QLMLive: live } = window;
  let longest = 0;
  let last = performance.now();
  const pulse = setInterval(() => {
    longest = Math.max(longest, performance.now() - last);
    last = performance.now();
  }, 10);
  const began = performance.now();
  await live.stop();
  const took = performance.now() - began;
  clearInterval(pulse);
  const opening = indexedDB.open("qlm-skeny", 1);
  await new Promise((resolve) => opening.addEventListener("success", resolve));
  const reading = opening.result.transaction("zip").objectStore("zip").get(`son:${live.key}`);
  await new Promise((resolve) => reading.addEventListener("success", resolve));
  return { took, longest, sonar: (reading.result as Blob).size };
}

/**
 * Joins another measurement of the day to one of this many samples: how long that takes, and the longest time that the page
 * was blocked.
 */
async function goOn(rows: number): Promise<[took: number, longest: number]> {
  const { QLMLive: live } = window;
  localStorage.setItem("qlm-scanjoin", "auto");
  let longest = 0;
  const began = performance.now();
  await live.record();
  for (let last = began; live.cont !== rows; last = performance.now()) {
    await new Promise((resolve) => setTimeout(resolve, 10));
    longest = Math.max(longest, performance.now() - last);
  }
  return [performance.now() - began, longest];
}
