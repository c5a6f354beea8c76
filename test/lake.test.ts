import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { strFromU8, unzipSync } from "fflate";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { sampleSurvey, surveyZip } from "../sample/survey";
import type { DepthGrid } from "../src/scan/grid";
import { acceptConsent, enter, toggleWindow, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

const HOUR = 3_600_000;
const START = Date.UTC(2026, 4, 17, 5);

/** A survey, `hours` after the first one; `north` moves it to another lake. */
const survey = (name: string, hours = 0, north = 0, minutes = 2) => ({
  name,
  mimeType: "application/zip",
  buffer: Buffer.from(surveyZip({ minutes, start: START + hours * HOUR, lake: [48.789 + north, 22.012] })),
});
type Survey = ReturnType<typeof survey>;

async function pick(page: Page, ...files: Survey[]): Promise<void> {
  await page.locator("#csv").setInputFiles(files);
  // The dialog is open while the scans are read, and closes at the end.
  await page.locator("#loadDlg[open]").waitFor();
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });
}

const message = (page: Page) => page.locator("#err").textContent();
const scans = (page: Page) => page.locator("#scans .scanrow").count();

test("surveys come onto the map, are replayed, hidden and removed, and reach the account byte for byte", async () => {
  const { page } = await visit(browser);
  await enter(page, service);

  const first = survey("first.zip");
  await pick(page, first);
  expect(await page.locator("#stats div").count()).toBe(6);
  expect(await page.locator("#pTrip option").first().textContent()).toMatch(/^Run 1 · .* m · max \d\.\d m$/);
  const inAccount = () => page.evaluate(async () => (await (await fetch("api?a=list")).json()).scans);
  await expect.poll(inAccount).toHaveLength(1);
  const stored = await page.evaluate(
    async (id) => {
      const answer = await fetch(`api?a=file&id=${encodeURIComponent(id)}`);
      return [...new Uint8Array(await crypto.subtle.digest("SHA-256", await answer.arrayBuffer()))];
    },
    (await inAccount())[0].id,
  );
  expect(Buffer.from(stored)).toEqual(createHash("sha256").update(first.buffer).digest());

  await pick(page, first);
  expect(await scans(page)).toBe(1);
  await pick(page, survey("later.zip", 2));
  expect(await scans(page)).toBe(2);

  const before = await page.locator("#pInfo").textContent();
  await page.locator("#pPlay").click();
  await expect.poll(() => page.locator("#pInfo").textContent()).not.toBe(before);
  const seek = page.locator("#pSeek");
  await seek.click();
  const middle = Number(await seek.inputValue());
  expect(Math.abs(middle - 500)).toBeLessThan(10);
  await seek.press("ArrowRight");
  expect(Number(await seek.inputValue())).toBe(middle + 1);
  await toggleWindow(page, "Scans");
  await page.locator("#sc0").uncheck();
  await expect.poll(() => page.locator("#src").textContent()).toContain("1 scan ·");
  await page.locator(".scanrow button").first().click();
  expect(await scans(page)).toBe(1);

  await pick(page, survey("elsewhere.zip", 4, 0.1));
  expect([await scans(page), await message(page)]).toEqual([
    1,
    "The scan is from another lake, I started a new map.",
  ]);
});

test("a pick with a damaged file shows what was read before it, and tells of each file", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await pick(page, survey("first.zip"));

  const elsewhere = survey("elsewhere.zip", 2, 0.1);
  const damaged = { ...elsewhere, name: "damaged.zip", buffer: elsewhere.buffer.subarray(0, 50_000) };
  await pick(page, elsewhere, damaged, survey("last.zip", 4, 0.1));
  for (const told of ["elsewhere.zip: The scan is from", "damaged.zip: The ZIP is", "Not read: last.zip"]) {
    expect(await message(page)).toContain(told);
  }
  expect([await scans(page), await page.locator("#src").textContent()]).toEqual([
    1,
    expect.stringContaining("GPS 48.889"),
  ]);
  await pick(page, survey("last.zip", 4, 0.1));
  expect(await page.locator(".message:visible").allTextContents()).toEqual([]);
});

test("a map that is dragged has colours on its whole way, not only when it rests", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await pick(page, survey("lake.zip"));
  for (let i = 0; i < 3; i++) await page.locator("#zIn").click();
  const { x, y, width, height } = (await page.locator("#map").boundingBox())!;
  const seen = await page.evaluateHandle(() => {
    const map = document.querySelector<HTMLCanvasElement>("#map")!;
    const seen = { frames: 0, barest: 255 };
    const look = () => {
      const [, , , alpha] = map.getContext("2d")!.getImageData(map.width * 0.9, map.height / 2, 1, 1).data;
      seen.barest = Math.min(seen.barest, alpha);
      seen.frames++;
      requestAnimationFrame(look);
    };
    look();
    return seen;
  });
  await page.mouse.move(x + width * 0.7, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + width * 0.4, y + height / 2, { steps: 5 });
  const before = await seen.evaluate(({ frames }) => frames);
  await expect.poll(() => seen.evaluate(({ frames }) => frames)).toBeGreaterThan(before + 10);
  expect(await seen.evaluate(({ barest }) => barest)).toBeGreaterThan(200);
  await page.mouse.up();
});

test("the 3-D view that was opened over the empty map looks at the lake that comes", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await page.locator("#b3d").click();
  const view = page.locator("#v3d canvas");
  await view.waitFor();
  await pick(page, survey("lake.zip"), survey("later.zip", 2));
  const depth = page.locator("#v3info");
  await view.hover();
  await depth.waitFor();
  expect(await depth.textContent()).toMatch(/^depth \d\.\d\d m$/);
  // All of the lake is in sight, and so is its shore.
  const { height } = (await view.boundingBox())!;
  await view.hover({ position: { x: 10, y: height - 10 } });
  await depth.waitFor({ state: "hidden" });

  // Behind the boat mode the view keeps the old lake, where the replay's ride isn't.
  await page.locator("#hdrAuto").click();
  await page
    .locator("#csv")
    .setInputFiles([survey("elsewhere.zip", 4, 0.1, 5), survey("longest.zip", 6, 0.1, 6)]);
  await expect
    .poll(() => page.locator(".message:visible").allTextContents())
    .toEqual([expect.stringContaining("The scan is from another lake")]);
});

test("the 3-D view takes the first depths that come, and opens while the replay runs on", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  const is3dReady = () => page.locator("#v3info").waitFor({ state: "hidden" });
  await page.locator("#b3d").click();
  await page.locator("#v3d canvas").waitFor();
  await is3dReady();
  // Without a sonar no early map comes before the run.
  const { bathymetry } = sampleSurvey({ minutes: 2 });
  await pick(page, { name: "lake.csv", mimeType: "text/csv", buffer: Buffer.from(bathymetry) });
  expect(await page.locator(".message:visible").allTextContents()).toEqual([]);

  await page.reload();
  await pick(page, survey("lake.zip"));
  await page.locator("#pPlay").click();
  await page.locator("#b3d").click();
  await page.locator("#v3d canvas").waitFor();
  await is3dReady();
  // Its controls leave the lake in sight.
  expect((await page.locator(".v3bar").boundingBox())!.height).toBeLessThan(60);
  const time = () => page.locator("#pInfo b").first().textContent();
  const opened = await time();
  await expect.poll(time).not.toBe(opened);
});

/** Checks that the exported picture lies on the lake, to within one cell of the grid. */
async function pictureLiesOnLake(page: Page): Promise<void> {
  await page.locator("#menuBtn").click();
  const download = page.waitForEvent("download");
  await page.evaluate(() => document.querySelector<HTMLElement>("#kmzBtn")!.click());
  const files = unzipSync(readFileSync(await (await download).path()));
  await page.keyboard.press("Escape");
  const side = (name: string) =>
    Number(new RegExp(`<${name}>(.*?)</${name}>`).exec(strFromU8(files["doc.kml"]))?.[1]);
  const track = await page.evaluate(() => {
    const { S } = (window as unknown as { QLMView(): { S: DepthGrid } }).QLMView();
    const cell = { la: S.step / S.ky, lo: S.step / S.kx };
    const la = S.pts.map((point) => point.la);
    const lo = S.pts.map((point) => point.lo);
    return { cell, n: Math.max(...la), s: Math.min(...la), e: Math.max(...lo), w: Math.min(...lo) };
  });
  const beside = [
    (side("north") - track.n) / track.cell.la,
    (track.s - side("south")) / track.cell.la,
    (side("east") - track.e) / track.cell.lo,
    (track.w - side("west")) / track.cell.lo,
  ];
  // The grid reaches twelve metres beyond the track on each side.
  for (const cells of beside) expect(Math.abs(cells - 12.5)).toBeLessThanOrEqual(1);
}

test("a spot is saved, measured from the swim and exported, and is there after the next start", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await pick(page, survey("lake.zip"));

  const map = page.locator("#map");
  const box = (await map.boundingBox())!;
  const tap = async (x: number, y: number, action: string) => {
    await map.click({ position: { x: box.width * x, y: box.height * y } });
    await page.locator("#mpop:not(.unread) button", { hasText: action }).click();
  };
  await tap(0.5, 0.5, "My swim here");
  await tap(0.62, 0.4, "Save spot");
  const row = page.locator(".pinrow");
  expect(await row.textContent()).toMatch(/1\.\s+\d\.\d\d m[\s\S]*\d+ m · \d+\.\d wraps · \d+° [NESW]+/);

  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="anchor"] > summary').click();
  await page.locator("#xEdge").check();
  await page.keyboard.press("Escape");
  await tap(0.5, 0.8, "Measure nearest edge");
  expect(await message(page)).toMatch(/^Nearest edge measured|^There is no slope/);

  await toggleWindow(page, "Spots");
  const download = page.waitForEvent("download");
  await page.locator("#pGpx").click();
  await toggleWindow(page, "Spots");
  const gpx = readFileSync(await (await download).path(), "utf8");
  expect(gpx.match(/<wpt /g)).toHaveLength(2);
  await pictureLiesOnLake(page);

  await page.locator("#b3d").click();
  await toggleWindow(page, "Spots");
  await page.locator(".pinrow button", { hasText: "Show" }).click();
  await page.locator("#v3d").waitFor({ state: "hidden" });

  await page.reload();
  await expect.poll(() => page.locator(".pinrow").count()).toBe(1);
  expect(await page.locator("#swimInfo").textContent()).toContain("Swim:");
});
