import { zipSync } from "fflate";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { sampleSurvey } from "../sample/survey";
import { acceptConsent, lakeShown, pageWaits, SIZES, toggleWindow, visit } from "./browser";
import { Fingers } from "./fingers";
import { browser, service, startTogether } from "./together";

// A whole morning: the replay runs through it.
startTogether({ TEST_ZIP: "" });

async function openLake() {
  const { context, page } = await visit(browser, { hasTouch: true });
  await page.goto(`${service.address}/en.html?test`);
  await page.waitForFunction(() => window.QLM_DBG?.E);
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });
  return { page, fingers: new Fingers(await context.newCDPSession(page), await pictureOf(page)) };
}

/** Times in seconds from the ride's start, depths in metres. */
const shown = (page: Page) =>
  page.evaluate(() => {
    const { QLM_DBG, QLM_ECHO } = window;
    const { r, tb, y0, y1, range } = QLM_DBG.E!;
    return { play: (QLM_ECHO!.play!() - r.t0) / 1000, end: (tb - r.t0) / 1000, y0, y1, range };
  });

/** The pane without its frame: times below, depths at the right. */
async function pictureOf(page: Page) {
  const { x, y, width, height } = (await page.locator("#echo").boundingBox())!;
  return { x, y, width: width - 56, height: height - 18 };
}

test("the sonar beside the map follows a hand, the replay and its settings", async () => {
  const { page, fingers } = await openLake();
  const picture = await pictureOf(page);
  const map = (await page.locator("#map").boundingBox())!;
  expect(picture.x).toBeGreaterThan(map.x + map.width);
  expect(picture.height).toBeGreaterThan(0.9 * map.height);

  // A minute is as wide as the picture: a quarter of it is drawn along.
  await fingers.press([0.75, 0.5]);
  for (const x of [0.7, 0.6, 0.5]) await fingers.move([x, 0.5]);
  await fingers.lift();
  await expect.poll(async () => (await shown(page)).play).toBeCloseTo(15, 0);

  await page.locator("#pSpeed").selectOption("30");
  await page.locator("#pPlay").click();
  await expect.poll(async () => (await shown(page)).play).toBeGreaterThan(90);
  await page.locator("#pPlay").click();
  // How far the replay got depends on the machine: go to where the water is deep.
  await page.locator("#pSeek").fill("600");
  await expect.poll(() => shown(page).then(({ play, end }) => Math.abs(end - play))).toBeLessThan(0.01);

  const before = await shown(page);
  await fingers.press([0.7, 0.4], [0.7, 0.6]);
  for (const d of [0.12, 0.15, 0.16]) await fingers.move([0.5, 0.5 - d], [0.5, 0.5 + d]);
  await fingers.lift();
  const zoomed = await shown(page);
  expect(zoomed.y1 - zoomed.y0).toBeCloseTo((before.y1 - before.y0) / 1.6, 1);
  expect(zoomed.y0).toBeGreaterThan(0);
  await toggleWindow(page, "Sonar");
  for (const range of ["lock", "full", "auto"]) {
    await page.locator("#eRange").selectOption(range);
    await expect.poll(() => shown(page)).toMatchObject({ range, y0: 0 });
  }

  await toggleWindow(page, "Sonar");
  await page.locator(".epalbtn").click();
  await page.locator(".epalmenu button", { hasText: "Black and white" }).click();
  // Most of a row of water: fish and the figures lie in it too.
  const white = () =>
    page.locator("#echo").evaluate((pane: HTMLCanvasElement) => {
      const { data } = pane.getContext("2d")!.getImageData(0, pane.height * 0.3, pane.width, 1);
      return data.filter((value) => value === 255).length / data.length;
    });
  await expect.poll(white).toBeGreaterThan(0.6);

  // The ride is shorter than ten minutes: one picture serves its whole replay.
  const builds = () => page.evaluate(() => window.QLM_ECHO!.am!.length);
  await toggleWindow(page, "Sonar");
  await page.locator("#eView").selectOption("m10");
  await toggleWindow(page, "Sonar");
  await expect.poll(() => shown(page).then(({ end }) => end)).toBeGreaterThan(500);
  const [played, built] = [(await shown(page)).play, await builds()];
  await page.locator("#pPlay").click();
  await expect.poll(async () => (await shown(page)).play).toBeGreaterThan(played + 30);
  expect(await builds()).toBeLessThanOrEqual(built + 1);
});

test("on a phone two fingers scroll the page over the sonar; what they zoom, a tap or another ride shows whole", async () => {
  const { context, page } = await visit(browser, { hasTouch: true, viewport: SIZES.phone });
  await page.goto(`${service.address}/en.html?test`);
  await page.waitForFunction(() => window.QLM_DBG?.E);
  await lakeShown(page);
  await page.locator("#echo").scrollIntoViewIfNeeded();
  const fingers = new Fingers(await context.newCDPSession(page), await pictureOf(page));
  const depths = () => shown(page).then(({ y0, y1 }) => y1 - y0);
  const scrolled = () => page.evaluate(() => scrollY);
  const [all, from] = [await depths(), await scrolled()];
  await fingers.press([0.5, 0.2], [0.5, 0.4]);
  for (const way of [0.1, 0.2, 0.3]) await fingers.move([0.5, 0.2 + way], [0.5, 0.4 + way]);
  await fingers.lift();
  expect([await depths(), (await scrolled()) < from]).toEqual([all, true]);

  await page.evaluate((top) => scrollTo(0, top), from);
  const zoom = async () => {
    await fingers.press([0.7, 0.4], [0.7, 0.6]);
    for (const way of [0.1, 0.2]) await fingers.move([0.7, 0.4 - way], [0.7, 0.6 + way]);
    await fingers.lift();
    await expect.poll(depths).toBeLessThan(0.7 * all);
  };
  await zoom();
  await fingers.press([0.5, 0.5]);
  await fingers.lift();
  await expect.poll(depths).toBe(all);
  await zoom();
  await page.locator("#pTrip").selectOption({ index: 1 });
  await expect.poll(() => shown(page)).toMatchObject({ y0: 0 });
});

test("a resting finger saves a spot from the sonar; one that slides or is cancelled saves none", async () => {
  const { page, fingers } = await openLake();
  const rest = () => pageWaits(page, 700);

  await fingers.press([0.5, 0.2]);
  for (const y of [0.21, 0.22, 0.24]) await fingers.move([0.5, y]);
  await rest();
  await fingers.lift();
  await fingers.press([0.5, 0.2]);
  await fingers.cancel();
  await rest();
  expect(await page.locator(".pinrow").count()).toBe(0);

  await fingers.press([0.5, 0.2]);
  await rest();
  await fingers.lift();
  expect(await page.locator(".pinrow").count()).toBe(1);
  expect(await page.locator("#err").textContent()).toMatch(
    /^Spot 1 saved from the sonar \(from the sonar .* · target at \d\.\d\sm \(\d\.\d\sm above bottom\)\)\.$/,
  );
});

test("beside the map a survey without sonar tells that its picture is computed; with sonar the map has that space again", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  const { bathymetry, sonar } = sampleSurvey({ minutes: 2 });
  const pick = (files: Record<string, Uint8Array>) => {
    const buffer = Buffer.from(zipSync(files));
    return page.locator("#csv").setInputFiles({ name: "survey.zip", mimeType: "application/zip", buffer });
  };
  const mapHeight = () => page.locator("#map").evaluate(({ clientHeight }) => clientHeight);
  await pick({ "bathymetry.csv": bathymetry });
  const hint = page.locator("#echoHint", { hasText: "No sonar was recorded with this scan" });
  await hint.waitFor();
  // The replay under the map stays in sight.
  const foot = () => page.locator("#mapCtl").evaluate((card) => card.getBoundingClientRect().bottom);
  await expect.poll(foot).toBeLessThan(SIZES.tablet.height);
  const besideHint = await mapHeight();
  await pick({ "bathymetry.csv": bathymetry, "sonar.csv": sonar });
  await hint.waitFor({ state: "hidden" });
  await expect.poll(mapHeight).toBeGreaterThan(besideHint + 30);
});

test("a sonar that the browser has lost is told, and its picture computed from the depths", async () => {
  const { page } = await openLake();
  await page.evaluate(async () => {
    const { scans } = window.__qlm;
    const folder = await navigator.storage.getDirectory();
    const file = await folder.getFileHandle("pings", { create: true });
    for (const { sonar } of scans()) {
      const writing = await file.createWritable();
      await writing.write(sonar!.samples);
      await writing.close();
      sonar!.samples = await file.getFile();
    }
    await folder.removeEntry("pings");
  });
  await page.locator("#eSmT").evaluate((slider: HTMLInputElement) => {
    slider.value = "120";
    slider.dispatchEvent(new Event("input", { bubbles: true }));
  });
  const lost = "The sonar of this scan can't be read any more";
  await page.locator("#err", { hasText: lost }).waitFor();
  await page.locator("#echoHint", { hasText: lost }).waitFor();
  expect(await page.evaluate(() => window.QLM_DBG.E?.son)).toBe(true);
});
