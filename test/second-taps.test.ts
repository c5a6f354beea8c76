/**
 * A wet thumb taps twice where it means to tap once. The second tap does nothing with what the first one has opened, closed
 * or moved; and whoever is fast is heard every time.
 */

import { setTimeout as sleep } from "node:timers/promises";
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { acceptConsent, lakeShown, SIZES, visit } from "./browser";
import { Fingers } from "./fingers";
import { noteOrders } from "./orders";
import { browser, service, startTogether } from "./together";

startTogether();

/** Near the last one a press after this time is a new one; and all that a tap brings is there, in ms. */
const NEAR = 60;
const NEW = 600;
const SETTLED = 400;

interface Thumb {
  page: Page;
  /** Taps the middle of what is found there, so often. */
  tap(found: string | Locator, times?: number): Promise<void>;
}

async function thumbOn(page: Page, gap: number): Promise<Thumb> {
  const fingers = new Fingers(await page.context().newCDPSession(page), { x: 0, y: 0, width: 1, height: 1 });
  let last = [0, 0];
  return {
    page,
    async tap(found, times = 2) {
      const target = typeof found === "string" ? page.locator(found) : found;
      await target.scrollIntoViewIfNeeded();
      const { x, y, width, height } = (await target.boundingBox())!;
      const place = [x + width / 2, y + height / 2] as [number, number];
      if (Math.hypot(place[0] - last[0], place[1] - last[1]) < NEAR) await sleep(NEW);
      last = place;
      const sent: Promise<unknown>[] = [];
      for (let tap = 0; tap < times; tap++) {
        if (tap) await sleep(gap);
        sent.push(fingers.tap(place));
      }
      await Promise.all(sent);
      await sleep(SETTLED);
    },
  };
}

async function openLake(size: keyof typeof SIZES, gap: number, edition = "en"): Promise<Thumb> {
  const { page } = await visit(browser, { viewport: SIZES[size], hasTouch: true, isMobile: true });
  await page.goto(`${service.address}/${edition}.html?test`);
  await lakeShown(page);
  return thumbOn(page, gap);
}

const stored = (page: Page, key: string) => page.evaluate((key) => localStorage.getItem(key), key);
const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).first();

const HANDS = [
  ["tablet", 250],
  ["phone", 120],
] as const;

test.each(HANDS)("on the page of a %s, %i ms apart", async (size, gap) => {
  const { page, tap } = await openLake(size, gap);
  const spots = async () => JSON.parse((await stored(page, "qlm-pins")) ?? "[]").length;

  await tap("#fdOpen");
  await tap("#fdClose");
  await tap(".epalbtn", 1);
  await tap(page.locator(".epalmenu:not([hidden]) button").nth(2));
  await tap("#zCoord");
  await page.locator(".qdin").fill("48.1, 17.1");
  await tap(".qdok");
  await expect.poll(spots).toBe(1);

  await tap("#menuBtn");
  await tap("#drwClose");
  expect(await page.locator("#drawer").isHidden()).toBe(true);
  expect(await stored(page, "qlm-ui")).toBe("adv");

  await tap("#uiChip", 1);
  await tap(".frb.simple-only");
  expect(await stored(page, "qlm-ui")).toBe("adv");
  expect(await page.locator(".vcrb.on").count()).toBe(0);
});

test.each(HANDS)("with the boat, on a %s, %i ms apart", async (size, gap) => {
  const { page, tap } = await openLake(size, gap);
  const points = () => page.evaluate(() => window.QLMEd.pts?.length);
  const isOn = (selector: string) => page.locator(selector).getAttribute("aria-pressed");
  await tap("#map", 1);
  await tap(page.locator("#mpop button", { hasText: "Save spot" }));
  await tap("#hdrAuto");
  await page.evaluate(() => window.QLMSim.start());
  await page.waitForFunction(() => window.Auto.st?.home);
  await noteOrders(page);
  const orders = () => page.evaluate(() => window.orders);

  await tap("#qAuto", 1);
  await tap("#apRoute");
  expect(await points()).toBe(0);
  await tap("#apBarNo");
  await tap("#qAuto", 1);
  await tap("#apPoly");
  expect(await points()).toBe(4);
  await tap("#apBarNo");
  await tap("#qAuto", 1);
  await tap("#apZone");
  await tap("#sessDlg .pri");
  expect(await points()).toBe(0);
  await tap("#apBarNo");

  const link = await isOn("#apLink");
  await tap("#apTrips", 1);
  await tap(button(page, "Show"));
  expect(await isOn("#apLink")).toBe(link);
  // A tap beside the dialog only closes it.
  await tap("#apTrips", 1);
  await tap(button(page, "Edit"));
  await tap("#qSet");
  expect(await page.locator("#apGo, #qSettings").filter({ visible: true }).count()).toBe(0);

  await tap("#qRec");
  expect(await page.evaluate(() => window.QLMLive.recording)).toBe(true);
  expect(await orders()).toEqual([]);
  await tap("#lv3dBtn");
  expect(await page.locator("#lv3dBtn").textContent()).toBe("Sonar");
  await tap("#qClose");
  expect(await page.locator("#qv").isHidden()).toBe(true);
  await tap("#liveStop");
  expect(await page.evaluate(() => window.QLMLive.recording)).toBe(false);
  expect(await page.locator("#qv").isHidden()).toBe(true);
  expect(await orders()).toEqual([]);

  // Now it has been STOP for long enough, and hears the first touch.
  await tap("#hdrAuto", 1);
  await tap("#qRec", 1);
  await tap("#qRec", 1);
  expect(await orders()).not.toEqual([]);
});

test.each([120, 250])("what a double tap switches or opens stays so, %i ms apart", async (gap) => {
  const { page, tap } = await openLake("phone", gap);
  const scans = page.locator(".frb", { hasText: "Scans" });
  await tap(scans);
  expect(await scans.getAttribute("aria-expanded")).toBe("true");
  await tap("#hdrAuto");
  await tap("#qMapa");
  expect(await page.locator("#apBar").isVisible()).toBe(true);
  await tap("#apBarNo", 1);
  await tap("#qAuto");
  expect(await page.locator("#qPanel").isVisible()).toBe(true);
  await tap(".apmore > summary");
  expect(await page.locator(".apmore[open]").count()).toBe(1);
  await tap("#autoClose");
  await tap("#apTrips");
  expect(await page.locator("#sessDlg").isVisible()).toBe(true);
});

test("whoever opens the boat mode doesn't record where its button lay", async () => {
  // In German the header's buttons put it there.
  const { page, tap } = await openLake("phone", 250, "de");
  await tap("#hdrAuto");
  expect(await page.locator("#qRec").isVisible()).toBe(true);
  expect(await page.evaluate(() => window.QLMLive.recording)).toBe(false);
});

test("what ends a survey comes where the button was that shows it", async () => {
  const { page, tap } = await openLake("phone", 250);
  await tap("#hdrLive");
  await tap("#liveX", 1);
  await tap("#hdrLive");
  expect(await page.evaluate(() => window.QLMLive.recording)).toBe(true);
  await tap("#liveStop", 1);
  expect(await page.evaluate(() => window.QLMLive.recording)).toBe(false);
});

test("what comes by itself takes no press that was on its way, and a guide loses no step", async () => {
  const { page } = await visit(browser, { newcomer: true, viewport: SIZES.phone, hasTouch: true });
  const { tap } = await thumbOn(page, 120);
  await page.addInitScript(() => {
    const looking = setInterval(() => {
      const card = document.querySelector("#qlmHome:not([hidden]) [data-go=auto]");
      if (!card) return;
      clearInterval(looking);
      card.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
      card.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
    }, 20);
  });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await page.locator("#qlmHome").waitFor();
  await sleep(NEW);
  expect(await page.locator("#qv").isHidden()).toBe(true);
  await tap(".qhc[data-go=map]");
  await tap("#menuBtn");
  if (await page.locator("#wizBtn").isHidden()) await tap('[data-ic="book-open"] > summary', 1);
  await tap("#wizBtn");
  for (const step of [2, 3]) {
    await tap("#wiz [data-w=next]");
    expect(JSON.parse((await stored(page, "qlm-wizard"))!)).toMatchObject({ step, done: false });
  }
  await tap("#wiz [data-w=back]");
  await page.locator("#wiz h2", { hasText: "2. " }).waitFor();
});

test("whoever is fast is heard every time", async () => {
  const { page, tap } = await openLake("tablet", 110);
  const width = () => page.evaluate(() => window.QLMView().VZ);
  const before = await width();
  await tap("#zIn", 4);
  const fourTimes = await width();
  await tap("#zFit", 1);
  for (let i = 0; i < 4; i++) await tap("#zIn", 1);
  expect(fourTimes).toBeGreaterThan(before);
  expect(await width()).toBeCloseTo(fourTimes);

  for (const mode of ["slope", "hard", "weed", "feed", "depth"]) {
    await page.locator(`.modes [data-mode=${mode}]`).tap();
    expect(await page.locator(`.modes [data-mode=${mode}]`).getAttribute("aria-pressed")).toBe("true");
  }
  await page.locator("#menuBtn").tap();
  await sleep(150);
  await page.locator("#drwBody .uimode [data-ui=simple]").tap();
  expect(await stored(page, "qlm-ui")).toBe("simple");
});

test("a guide can be leafed through with one finger in one place", async () => {
  const { page, tap } = await openLake("tablet", 400);
  await page.evaluate(() => window.QLMNavod.Navod.open(0));
  await tap(".nv-nav > .pri", 5);
  await page.locator(".nv-main > h2", { hasText: "6. " }).waitFor();
});

test("a press that has only closed the panel beside it counts when it is repeated", async () => {
  const { page, tap } = await openLake("tablet", 400);
  await tap("#hdrAuto", 1);
  await tap("#qAuto", 1);
  await tap("#apTrips");
  expect(await page.locator("#sessDlg").isVisible()).toBe(true);
});
