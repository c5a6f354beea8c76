/** Recordings of the live sonar, from the boat to the map and the account, also when the app ends in the middle of one. */

import { strFromU8, unzipSync } from "fflate";
import type { BrowserContext, Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ShellStandIn } from "../shell/main";
import type { LivePacket } from "../src/live/feed";
import { framePacket, TestWater } from "../src/live/testing";
import type { DepthRow } from "../src/scan/records";
import { enter, lakeShown, pressInPanel, visit } from "./browser";
import { browser, service, startTogether } from "./together";

declare global {
  interface Window {
    __shell: ShellStandIn;
  }
}

startTogether();

/** How much the store has under this prefix. A running recording lies there in parts; those of the last seconds are missing. */
const stored = (page: Page, prefix = "part:") =>
  page.evaluate(async (prefix) => {
    const opening = indexedDB.open("qlm-skeny", 1);
    await new Promise((resolve) => opening.addEventListener("success", resolve));
    const reading = opening.result.transaction("zip").objectStore("zip").getAllKeys();
    await new Promise((resolve) => reading.addEventListener("success", resolve));
    opening.result.close();
    return reading.result.filter((key) => String(key).startsWith(prefix)).length;
  }, prefix);

const recorded = (page: Page) => page.evaluate((): DepthRow[] => window.QLMLive.rows);

/** The tablet's battery is empty: nothing of the page runs any more. */
async function kill(context: BrowserContext, page: Page): Promise<void> {
  const crashed = page.waitForEvent("crash");
  const session = await context.newCDPSession(page);
  session.send("Page.crash").catch(() => "There is nobody left to answer.");
  await crashed;
}

test("what the simulated boat measured is found after a sudden end, with the same depths", async () => {
  const { context, page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await pressInPanel(page, "#apSim");
  await page.locator("#apState", { hasText: "In water" }).waitFor();
  await page.locator("#apSimK").selectOption("30");
  await page.locator("#qRec").click();
  await expect.poll(() => stored(page)).toBe(1);
  // Another page of the browser mustn't take the running recording for one that was cut off.
  const other = await context.newPage();
  await other.goto(`${service.address}/en.html?test`);
  await lakeShown(other);
  expect(await stored(page, "live:")).toBe(0);
  await other.close();
  const before = await recorded(page);
  await kill(context, page);

  const next = await context.newPage();
  await next.goto(`${service.address}/en.html?test`);
  await next.locator(".qdlg", { hasText: "The last recording was cut off." }).waitFor();
  await next.locator(".qdok").click();
  const shown = await next.waitForFunction(() =>
    window.QLM_DBG.scans.find(({ key }) => key?.startsWith("live:")),
  );
  const { points, name } = await shown.evaluate((scan) => ({
    points: scan!.prep.pts.map(({ t, d }) => [t, d]),
    name: scan!.name,
  }));
  const lost = before[before.length - 1].t - points[points.length - 1][0];
  expect(lost).toBeLessThan(11_000);
  expect(name).toMatch(/^#\d+ · /);
  const depths = new Map(before.map(({ t, d }) => [t, d]));
  expect(points.length).toBeGreaterThan(20);
  expect(points.filter(([t, d]) => Math.abs(depths.get(t)! - d) > 0.001)).toEqual([]);
});

const water = new TestWater({ samples: 1000, depth: 2.5 });
const pings = Array.from({ length: 20 }, () => framePacket(Array.from(water.next(), Math.round)));

/** The boat's sonar sends ten pings a second while the boat sails north, and the depth with every third one. */
const sendSonar = (page: Page, from: number) =>
  page.evaluate(
    ({ pings, from }) => {
      let i = from;
      setInterval(() => {
        const t = Date.now();
        const minutes = (48 + i / 3000).toFixed(5);
        const depth = (2.5 + (i % 60) / 100).toFixed(2);
        const sentences = `$GPGGA,1,48${minutes},N,02200.60000,E,1,9,1,100,M\r\n$SDDBT,,f,${depth},M,,F\r\n`;
        const packets: LivePacket[] = [[1, t, pings[i % pings.length]]];
        if (i++ % 3 === 0) packets.unshift([0, t, sentences]);
        window.__shell.sendLive(packets);
      }, 100);
    },
    { pings, from },
  );

test("a recording goes on after another start of the page, and reaches the account whole", async () => {
  const { context, page } = await visit(browser);
  await context.addInitScript({ path: "build/shell.js" });
  await enter(page, service);
  await page.evaluate(() => {
    window.__shell.update.ready = "2";
    window.__shell.joinWifi("sulvato 1");
  });
  await page.waitForFunction(() => window.QLMLive.on);
  await sendSonar(page, 0);
  await page.evaluate(() => window.QLMLive.record());
  await expect.poll(() => stored(page)).toBe(1);

  // The last seconds aren't saved yet: the reload waits until they are.
  const saved = (await recorded(page)).length;
  await page.waitForFunction((saved) => window.QLMLive.rows.length > saved + 10, saved);
  await page.locator("#wuGo").click();
  const measured = (await recorded(page)).length;
  const loaded = page.waitForEvent("load");
  await page.locator(".qdok").click();
  await loaded;
  await page.waitForFunction(() => "QLMLive" in window);
  await page.evaluate(() => window.__shell.joinWifi("sulvato 1"));
  await page.waitForFunction(() => window.QLMLive.cont > 0 && window.QLMLive.num === "1");
  expect(await page.evaluate(() => window.QLMLive.cont)).toBeGreaterThanOrEqual(measured);
  await sendSonar(page, 1000);
  await page.waitForFunction(() => window.QLMLive.rows.length > window.QLMLive.cont + 20);
  const rows = await page.evaluate(async () => {
    await window.QLMLive.stop();
    return window.QLMLive.rows;
  });
  await page.locator("#err", { hasText: `(${rows.length} points). It uploads to the cloud` }).waitFor();
  expect(rows[rows.length - 1].la - rows[0].la).toBeGreaterThan(0.005);

  const sent = page.waitForResponse(/a=upload/);
  await page.evaluate(() => {
    const jobs = JSON.parse(localStorage["qlm-upq"]);
    localStorage["qlm-upq"] = JSON.stringify(jobs.map((job: object) => ({ ...job, after: 0 })));
    window.dispatchEvent(new Event("online"));
  });
  expect((await sent).ok()).toBe(true);
  const file = await page.evaluate(async () => {
    const { scans } = await (await fetch("api?a=list")).json();
    const answer = await fetch(`api?a=file&id=${encodeURIComponent(scans[0].id)}`);
    return [...new Uint8Array(await answer.arrayBuffer())];
  });
  const archive = unzipSync(Uint8Array.from(file));
  const lines = strFromU8(archive["bathymetry.csv"]).trimEnd().split("\n");
  expect(lines.map((line) => Number(line.split(",")[4]))).toEqual(rows.map(({ t }) => t));
  // The sonar has both parts of the ride, too.
  const sonar = strFromU8(archive["sonar.csv"]).trim().split("\n").map(Number.parseFloat);
  expect(Math.abs(sonar[0] - rows[0].t)).toBeLessThan(2000);
  expect(Math.abs(sonar[sonar.length - 1] - rows[rows.length - 1].t)).toBeLessThan(2000);
});
