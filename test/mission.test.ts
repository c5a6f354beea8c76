/** The simulated boat scans an area: sent, followed, stopped, finished after another start of the page. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { lakeShown, pressInPanel, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

/** The simulated boat lies on the sample lake, has its home there, and sails thirty times as fast as a real one. */
async function floatBoat(page: Page): Promise<void> {
  // The address is loaded anew with each call, so a second call in the same test is also the other
  // start of the page.
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await pressInPanel(page, "#apSim");
  await page.locator("#apState", { hasText: "Home OK" }).waitFor();
  await page.locator("#apSimK").selectOption("30");
}

async function startScan(page: Page): Promise<void> {
  await page.evaluate(() => {
    // The area is set directly instead of being drawn with a finger, and gen has to run after it,
    // before the start button is tapped.
    window.Auto.rect = { th: 0, a: [10, 10], b: [50, 40] };
    window.Auto.gen();
  });
  await page.locator("#autoStart").tap();
  await page.locator(".qdok").tap();
  // The slash right after one digit means that points 3 to 9 match and point 13 doesn't. The boat
  // is then under way, with points behind it.
  await page.locator("#apProg", { hasText: /point [3-9]\// }).waitFor();
}

const boatIsAt = (page: Page) => page.evaluate(() => [window.QLMSim.lat, window.QLMSim.lon]);

test("an area is scanned, with a stop and another start of the page in between", async () => {
  const { page } = await visit(browser, { hasTouch: true });
  await floatBoat(page);
  const message = (text: string) => page.locator("#autoMsg", { hasText: text }).waitFor();
  await startScan(page);
  await page.locator("#autoStop").tap();
  await message("Boat stopped and holding position.");
  await page.locator("#autoPause", { hasText: "Continue" }).tap();
  await page.locator("#err", { hasText: "Continuing scan #1" }).waitFor();
  await page.locator("#autoStop").tap();
  await message("Boat stopped and holding position.");
  // The position is read after the message has come. The exact comparison below fails if the boat
  // drifts on by any amount while the offer to finish appears.
  const stopped = await boatIsAt(page);
  await page.locator("#autoResume", { hasText: "Finish the mission (from point" }).waitFor();
  expect(await boatIsAt(page)).toEqual(stopped);

  await floatBoat(page);
  await page.locator("#autoResume").tap();
  await page.locator(".qdok").tap();
  await page.locator("#err", { hasText: "Continuing scan #1" }).waitFor();
  await page.locator("#apProg", { hasText: "Mission" }).waitFor();
  await message("The boat is standing in place");
  expect(await page.locator("#autoResume").isHidden()).toBe(true);
  expect(await page.evaluate(() => [window.Auto.scanning, window.Auto.mission])).toEqual([false, null]);
});

test("a boat whose battery runs low comes home when the angler agrees; a tap beside the question isn't an answer", async () => {
  const { page } = await visit(browser, { hasTouch: true });
  await floatBoat(page);
  // This replaces the thirtyfold speed that floatBoat has chosen.
  await page.locator("#apSimK").selectOption("10");
  await startScan(page);
  await page.evaluate(() => {
    window.QLMSim.bat = 7;
  });
  const question = page.locator("#sessDlg", { hasText: "Low battery – returning home" });
  await question.waitFor();
  // The tap goes beside the question. Had it closed the dialog, the boat would have lost its call
  // home without an answer.
  await page.touchscreen.tap(60, 600);
  expect(await question.isVisible()).toBe(true);
  await question.getByText("Return now").tap();
  await page.locator("#autoMsg", { hasText: "The boat is home" }).waitFor();
  await question.waitFor({ state: "hidden" });
});

/** As browsers do with a page that nobody sees: its timers run once a minute. */
const lockTablet = (page: Page) =>
  page.evaluate(() => {
    // The browser's own function is taken before the replacement below, or slowed would call
    // itself without end.
    const { setTimeout } = window;
    // A wait of 250 ms becomes 60,000 ms, and one of 90,000 ms stays as it is.
    const slowed = (run: TimerHandler, ms = 0, ...words: unknown[]) =>
      setTimeout(run, Math.max(60_000, ms), ...words);
    Object.assign(window, { setTimeout: slowed, setInterval: slowed });
    // An own property of the document hides the browser's read-only one. It has to be there before
    // the event is sent, since listeners read it then.
    Object.defineProperty(document, "hidden", { value: true });
    document.dispatchEvent(new Event("visibilitychange"));
  });

test("a boat whose battery runs low is called home in time while the tablet is locked", async () => {
  const { page } = await visit(browser, { hasTouch: true });
  await floatBoat(page);
  await page.locator("#apSimK").selectOption("10");
  await startScan(page);
  // The scan gets under way at ten times the speed, and the boat then sails at the real one, so
  // the slowed timers aren't measured against a hurried boat.
  await page.locator("#apSimK").selectOption("1");
  await lockTablet(page);
  await page.evaluate(() => {
    window.QLMSim.bat = 5;
  });
  await expect.poll(() => page.evaluate(() => window.Auto.mission)).toBe("home");
});
