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

/** Nobody takes a tap for the second one so long after the last, in ms. The test needn't wait for that: a tap tells its time. */
const NEW = 800;

interface Thumb {
  page: Page;
  /** Taps the middle of what is found there, so often. */
  tap(found: string | Locator, times?: number): Promise<void>;
}

async function thumbOn(page: Page, gap: number): Promise<Thumb> {
  const fingers = new Fingers(await page.context().newCDPSession(page), { x: 0, y: 0, width: 1, height: 1 });
  return {
    page,
    async tap(found, times = 2) {
      const target = typeof found === "string" ? page.locator(found) : found;
      // It waits until the target stands still and can be reached.
      await target.hover({ trial: true });
      const { x, y, width, height } = (await target.boundingBox())!;
      const place: [number, number] = [x + width / 2, y + height / 2];
      for (let tap = 0; tap < times; tap++) {
        const made = fingers.lifted + gap;
        await fingers.tap(place, tap ? made : Math.max(Date.now(), fingers.lifted + NEW));
        // By the next frame the page has heard the click, too, and shows what that brings.
        await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))));
      }
    },
  };
}

async function openLake(size: keyof typeof SIZES, gap: number): Promise<Thumb> {
  const { page } = await visit(browser, { viewport: SIZES[size], hasTouch: true, isMobile: true });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  return thumbOn(page, gap);
}

const stored = (page: Page, key: string) => page.evaluate((key) => localStorage.getItem(key), key);
const isRecording = (page: Page) => page.evaluate(() => window.QLMLive.recording);
const button = (page: Page, name: string) => page.getByRole("button", { name }).first();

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
  await expect.poll(() => page.locator("#drawer").isHidden()).toBe(true);
  await expect.poll(() => stored(page, "qlm-ui")).toBe("adv");

  await tap("#uiChip", 1);
  await tap(".frb.simple-only");
  await expect.poll(() => stored(page, "qlm-ui")).toBe("adv");
  await expect.poll(() => page.locator(".vcrb.on").count()).toBe(0);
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
  await expect.poll(points).toBe(0);
  await tap("#apBarNo");
  await tap("#qAuto", 1);
  await tap("#apPoly");
  await expect.poll(points).toBe(4);
  await tap("#apBarNo");
  await tap("#qAuto", 1);
  await tap("#apZone");
  await tap("#sessDlg .pri");
  await expect.poll(points).toBe(0);
  await tap("#apBarNo");

  const link = await isOn("#apLink");
  await tap("#apTrips", 1);
  await tap(button(page, "Show"));
  await expect.poll(() => isOn("#apLink")).toBe(link);
  // A tap beside the dialog only closes it.
  await tap("#apTrips", 1);
  await tap(button(page, "Edit"));
  await tap("#qSet");
  await expect.poll(() => page.locator("#apGo, #qSettings").filter({ visible: true }).count()).toBe(0);

  await tap("#qRec");
  await expect.poll(() => isRecording(page)).toBe(true);
  await expect.poll(orders).toEqual([]);
  await tap("#lv3dBtn");
  await expect.poll(() => page.locator("#lv3dBtn").textContent()).toBe("Sonar");
  await tap("#qClose");
  await expect.poll(() => page.locator("#qv").isHidden()).toBe(true);
  await tap("#liveStop");
  await expect.poll(() => isRecording(page)).toBe(false);
  await expect.poll(() => page.locator("#qv").isHidden()).toBe(true);
  await expect.poll(orders).toEqual([]);

  // STOP hears the first touch. A button that has just been STOP does nothing else yet.
  await tap("#hdrAuto", 1);
  await sleep(NEW);
  await tap("#qRec", 1);
  await page.locator("#qRec", { hasText: "STOP" }).waitFor();
  await tap("#qRec", 1);
  await expect.poll(orders).not.toEqual([]);
});

test.each([120, 250])("what a double tap switches or opens stays so, %i ms apart", async (gap) => {
  const { page, tap } = await openLake("phone", gap);
  const scans = page.locator(".frb", { hasText: "Scans" });
  await tap(scans);
  await expect.poll(() => scans.getAttribute("aria-expanded")).toBe("true");
  await tap("#hdrAuto");
  await tap("#qMapa");
  await expect.poll(() => page.locator("#apBar").isVisible()).toBe(true);
  await tap("#apBarNo", 1);
  await tap("#qAuto");
  await expect.poll(() => page.locator("#qPanel").isVisible()).toBe(true);
  await tap(".apmore > summary");
  await expect.poll(() => page.locator(".apmore[open]").count()).toBe(1);
  // Beside the panel both taps only close that.
  await tap("#apTrips");
  await expect.poll(() => page.locator("#qPanel, #sessDlg").filter({ visible: true }).count()).toBe(0);
  await tap("#apTrips");
  await expect.poll(() => page.locator("#sessDlg").isVisible()).toBe(true);
});

test("what ends a survey comes where the button was that shows it", async () => {
  const { page, tap } = await openLake("phone", 250);
  await tap("#hdrLive");
  await tap("#liveX", 1);
  await tap("#hdrLive");
  await expect.poll(() => isRecording(page)).toBe(true);
  await tap("#liveStop", 1);
  await expect.poll(() => isRecording(page)).toBe(false);
});

test("what comes by itself takes no press that was on its way, and a guide loses no step and hides no message", async () => {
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
  await tap(".qhc[data-go=map]");
  await expect.poll(() => page.locator("#qv").isHidden()).toBe(true);
  await tap("#menuBtn");
  if (await page.locator("#wizBtn").isHidden()) await tap('[data-ic="book-open"] > summary', 1);
  await tap("#wizBtn");
  for (const step of [2, 3]) {
    await tap("#wiz [data-w=next]");
    await expect
      .poll(async () => JSON.parse((await stored(page, "qlm-wizard"))!))
      .toMatchObject({ step, done: false });
  }
  await tap("#wiz [data-w=back]");
  await page.locator("#wiz h2", { hasText: "2. " }).waitFor();

  // While the survey is open, messages stand at the foot, too.
  await tap("#hdrLive");
  await page.locator("#err").evaluate((line) => line.removeAttribute("hidden"));
  await page.locator(".message > button").tap({ trial: true, timeout: 5000 });
});

test("fast taps all count where they are meant", async () => {
  const { page, tap } = await openLake("tablet", 110);
  const width = () => page.evaluate(() => window.QLMView().VZ);
  const before = await width();
  await tap("#zIn", 4);
  const fourTimes = await width();
  await tap("#zFit", 1);
  for (let i = 0; i < 4; i++) await tap("#zIn", 1);
  expect(fourTimes).toBeGreaterThan(before);
  await expect.poll(width).toBeCloseTo(fourTimes);

  for (const mode of ["slope", "hard", "weed", "feed", "depth"]) {
    await page.locator(`.modes [data-mode=${mode}]`).tap();
    await page.locator(`.modes [data-mode=${mode}][aria-pressed=true]`).waitFor();
  }
  await page.locator("#menuBtn").tap();
  await page.locator("#drwBody .uimode [data-ui=simple]").tap();
  await expect.poll(() => stored(page, "qlm-ui")).toBe("simple");

  await page.evaluate(() => window.QLMNavod.Navod.open(0));
  await tap(".nv-nav > .pri", 5);
  await page.locator(".nv-main > h2", { hasText: "6. " }).waitFor();
});
