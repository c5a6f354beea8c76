/** The map is what the page is for: all of it is in sight on a tablet, with what is opened on it. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { acceptConsent, SIZES, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

/**
 * Only the upper and lower edges are compared with the window, so an element that sticks out
 * sideways still counts as in sight.
 */
const inSight = (page: Page, selector: string) =>
  page.locator(selector).evaluate((element) => {
    const { top, bottom } = element.getBoundingClientRect();
    return top >= 0 && bottom <= window.innerHeight;
  });

test.each([
  ["on its side", SIZES.tablet],
  ["upright", SIZES.upright],
])("a tablet %s shows the whole map with its replay, and all of it in full screen", async (_, viewport) => {
  const { page } = await visit(browser, { viewport });
  await page.goto(`${service.address}/en.html?test`);
  await page.locator("#pTrip option").first().waitFor({ state: "attached" });
  const areInSight = async () => (await inSight(page, ".mapbox")) && inSight(page, "#mapCtl");
  await expect.poll(areInSight).toBe(true);
  await page.locator("#hdrLive").click();
  await page.locator("[data-mode=relief]").click();
  await page.locator("#liveX").click();
  await expect.poll(areInSight).toBe(true);

  const { x, y, width, height } = (await page.locator("#map").boundingBox())!;
  // The tap lands 12 pixels above the map's lower edge, where a popup has the least room below it,
  // and the popup must still fit into the window.
  await page.mouse.click(x + width / 2, y + height - 12);
  await expect.poll(() => inSight(page, "#mpop")).toBe(true);

  await page.locator("#zFull").click();
  // The difference is 0 when the card has nothing to scroll, so nothing of it is cut off. The
  // locator finds the card only once it fills the screen.
  const hidden = () =>
    page.locator(".mapbox:fullscreen").evaluate((card) => card.scrollHeight - card.clientHeight);
  await expect.poll(hidden).toBe(0);

  // The 3-D view has no button that leads out of the full screen: the two part again.
  await page.locator("#zFull").click();
  await page.locator(":fullscreen").waitFor({ state: "detached" });
  const changes = await page.evaluate(async () => {
    // The event of the full screen that was left just now comes with the next frame.
    await new Promise(requestAnimationFrame);
    const screens: boolean[] = [];
    return new Promise<boolean[]>((resolve) => {
      document.addEventListener("fullscreenchange", () => {
        // push returns the new length, so the second event ends the wait with both states in their
        // order.
        if (screens.push(document.fullscreenElement !== null) === 2) resolve(screens);
      });
      // Both clicks happen in one task, so the second one doesn't wait for the full screen that
      // the first one asks for.
      for (const id of ["zFull", "b3d"]) document.getElementById(id)!.click();
      // If an event stays away, the states seen so far are returned after ten seconds, and the
      // comparison fails with them instead of hanging.
      setTimeout(resolve, 10_000, screens);
    });
  });
  expect(changes).toEqual([true, false]);
});

test("before the first scan the map has the sonar's space, too, and a message says that there is none", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await page.locator("#err", { hasText: "No scan yet" }).waitFor();
  expect(await page.locator("#echo").isHidden()).toBe(true);
  const { width } = (await page.locator(".canvaswrap").boundingBox())!;
  expect(width).toBeGreaterThan(1000);
});

test("the header's buttons take one row, with their words where these fit", async () => {
  const { page } = await visit(browser, { viewport: { width: 1024, height: 600 } });
  await page.goto(`${service.address}/de.html?test`);
  const sizes = () =>
    page.evaluate(() =>
      [".actions", "#menuBtn"].map((part) => {
        const { width, height } = document.querySelector(part)!.getBoundingClientRect();
        // Two different questions share the list: a menu button wider than 60 pixels has its
        // words, and an action bar lower than 60 pixels has one row. At 1024 pixels only the row
        // holds, at 1600 both do.
        return part === "#menuBtn" ? width > 60 : height < 60;
      }),
    );
  await expect.poll(sizes).toEqual([true, false]);
  await page.setViewportSize({ width: 1600, height: 900 });
  await expect.poll(sizes).toEqual([true, true]);
});
