/** Hands at the water: several fingers, palms and double taps. STOP takes each touch, a question only once it could be read. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { surveyZip } from "../sample/survey";
import { lakeShown, nextPress, pageWaits, pressInPanel, toggleWindow, visit } from "./browser";
import { Fingers } from "./fingers";
import { noteOrders } from "./orders";
import { browser, service, startTogether } from "./together";

startTogether();

/** After this time a question could have been read, in ms. */
const UNREAD = 600;

type Point = [x: number, y: number];

async function openLake() {
  const { context, page } = await visit(browser, { hasTouch: true, isMobile: true });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const fingers = new Fingers(await context.newCDPSession(page), { x: 0, y: 0, width: 1, height: 1 });
  return { page, fingers };
}

async function floatBoat(page: Page): Promise<void> {
  await pressInPanel(page, "#apSim");
  await page.locator("#apState", { hasText: "Home OK" }).waitFor();
  await noteOrders(page);
}

async function middleOf(page: Page, selector: string): Promise<Point> {
  const { x, y, width, height } = (await page.locator(selector).first().boundingBox())!;
  return [x + width / 2, y + height / 2];
}

/** A finger, or the palm, slides and stays where it is. */
async function slide(fingers: Fingers, [x, y]: Point): Promise<Point> {
  await fingers.press([x, y]);
  for (let way = 8; way <= 40; way += 8) await fingers.move([x, y + way]);
  return [x, y + 40];
}

async function spread(fingers: Fingers, [x, y]: Point): Promise<void> {
  await fingers.press([x - 10, y], [x + 10, y]);
  for (let way = 20; way <= 100; way += 20) await fingers.move([x - way, y], [x + way, y]);
  await fingers.lift();
}

const scale = (page: Page) => page.evaluate(() => visualViewport!.scale);

test("STOP hears a finger while another one slides, and no two zoom it off the screen", async () => {
  const { page, fingers } = await openLake();
  const zoom = async (from: number, to: number) => {
    for (let way = from; way <= to; way += 20) await fingers.move([190 - way, 30], [190 + way, 30]);
  };
  await fingers.press([180, 30], [200, 30]);
  await zoom(20, 100);
  await expect.poll(() => scale(page)).toBeGreaterThan(1);
  // The map may fill the screen now: there, too, fingers lead back.
  const onMap = () => page.locator("#map").evaluate((map) => getComputedStyle(map).touchAction);
  await expect.poll(onMap).toBe("auto");
  // The boat mode takes the zoom back, and whatever the fingers add to it.
  await page.evaluate(() => window.Auto.open());
  await expect.poll(() => scale(page)).toBe(1);
  await zoom(120, 180);
  await fingers.lift();
  await expect.poll(() => scale(page)).toBe(1);
  await floatBoat(page);

  const stops = () => page.evaluate(() => window.Auto.stops);
  const isHeard = async (where: string, stay: Point[]) => {
    const before = await stops();
    await fingers.press(...stay, await middleOf(page, "#qStop"));
    await fingers.lift();
    expect([where, (await stops()) - before]).toEqual([where, 1]);
  };
  for (const [where, button] of [
    ["#qPanel h3", null],
    ["#autoBeam", null],
    ["#qSettings .hint", "#qSet"],
    ["#lvSc", "#qSet"],
    ["#qDD", null],
    [".apctl button", null],
  ] as const) {
    if (button) await page.locator(button).tap();
    await page.locator(where).first().scrollIntoViewIfNeeded();
    const at = await middleOf(page, where);
    await isHeard(where, [await slide(fingers, at)]);
    await spread(fingers, at);
    expect([where, await scale(page)]).toEqual([where, 1]);
  }
  // The browser's own list of choices would cover the screen of a tablet.
  await page.locator("#qAuto").tap();
  await page.locator("#autoLowBat").tap();
  await page.locator(".choices").waitFor();
  await isHeard("a list of choices", []);
  await page.locator(".choices button", { hasText: "25" }).tap();
  expect(await page.locator("#autoLowBat").inputValue()).toBe("25");

  // On the page the way to STOP lies over everything, and hears any finger, too.
  for (const side of ["#qPanel", "#qv"]) {
    await page.locator("#qClose").tap();
    await page.locator(side).waitFor({ state: "hidden" });
    // A double tap would only have closed the panel.
    await nextPress(page);
  }
  await spread(fingers, [190, 100]);
  await expect.poll(() => scale(page)).toBe(1);
  const buffer = Buffer.from(surveyZip({ minutes: 60, start: Date.UTC(2026, 5, 1, 5) }));
  await page.locator("#csv").setInputFiles({ name: "later.zip", mimeType: "application/zip", buffer });
  await page.locator("#loadDlg[open]").waitFor();
  const stay = await slide(fingers, [190, 500]);
  await fingers.press(stay, await middleOf(page, "#hdrAuto"));
  await fingers.lift();
  await page.locator("#qv").waitFor();
  await isHeard("while a scan is loaded", []);
});

test("a double tap deletes one spot, and starts nothing that nobody has read about", async () => {
  const { page, fingers } = await openLake();
  const map = page.locator("#map");
  const { width, height } = (await map.boundingBox())!;
  for (const x of [0.3, 0.5, 0.7]) {
    await map.tap({ position: { x: width * x, y: height / 2 } });
    await page.locator("#mpop button", { hasText: "Save spot" }).tap();
  }
  await toggleWindow(page, "Spots");
  /** Both taps come at once, as to a busy page. */
  const doubleTap = async (at: Point, made = Date.now()) => {
    await Promise.all([fingers.tap(at, made), fingers.tap(at)]);
    await pageWaits(page, UNREAD);
  };
  await doubleTap(await middleOf(page, ".pinrow button:last-child"));
  expect(await page.locator(".pinrow").count()).toBe(2);

  await floatBoat(page);
  await page.evaluate(() => {
    window.Auto.rect = { th: 0, a: [10, 10], b: [50, 40] };
    window.Auto.gen();
  });
  const question = page.locator(".qdlg");
  await page.locator("#autoStart").tap();
  const yes = await middleOf(page, ".qdok");
  await page.locator(".qdno").tap();
  const asked = Date.now();
  await page.locator("#autoStart").tap();
  await question.waitFor();
  await doubleTap(yes, asked + 300);
  expect(await question.isVisible()).toBe(true);
  expect(await page.evaluate(() => window.orders)).toEqual([]);

  // Nor does the second tap press what lies under the question: here it would release the bait.
  await page.locator(".qdno").tap();
  const [, hopper] = await middleOf(page, "#hopBtnL");
  await page.locator("#qPanel").evaluate((panel, way) => panel.scrollBy(0, way), hopper - yes[1]);
  await page.locator("[data-act=HOME]").dispatchEvent("click");
  await page.locator(".qdlg:not(.unread)").waitFor();
  await doubleTap(yes);
  expect(await page.evaluate(() => window.orders)).toEqual(["0b01"]);
});
