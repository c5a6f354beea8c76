import type { Browser, Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { enter, type Service, startBrowser, startService, toggleWindow, type Visit, visit } from "./browser";

/** A tablet at the water, signed in to the account. */
async function tablet(browser: Browser, service: Service): Promise<Visit> {
  const geolocation = { latitude: 48.789, longitude: 22.012, accuracy: 5 };
  const visitor = await visit(browser, { geolocation, permissions: ["geolocation"] });
  const { page } = visitor;
  await enter(page, service);
  return visitor;
}

async function savePoint(page: Page, coordinates: string): Promise<void> {
  await page.locator("#zCoord").click();
  await page.locator(".qdin").fill(coordinates);
  await page.locator(".qdok").click();
  await page.locator("code", { hasText: coordinates }).waitFor({ state: "attached" });
}

const points = async (page: Page) => (await page.locator("#pins code").allTextContents()).sort();

/** Everything that was saved on it has reached the account. */
const settled = (page: Page) =>
  page.waitForFunction(() => !localStorage.getItem("qlm-pd") && !localStorage.getItem("qlm-swim-pd"));

test("two tablets of one angler show the same, and lose nothing that either saved without a connection", async () => {
  const [service, browser] = await Promise.all([startService(), startBrowser()]);
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
  });
  const first = await tablet(browser, service);
  const { page: one } = first;
  await savePoint(one, "48.789100, 22.012000");
  await savePoint(one, "48.789200, 22.012000");
  const swimHere = one.locator("#mpop button", { hasText: "My swim here" });
  // The surroundings may come onto the map just then.
  const opensPopup = async () => {
    await one.locator("#map").click();
    await one.waitForTimeout(500);
    return swimHere.isVisible();
  };
  await expect.poll(opensPopup, { timeout: 20_000 }).toBe(true);
  await swimHere.click();
  await one.locator("#menuBtn").click();
  await one.locator('[data-ic="smartphone"] > summary').click();
  await one.locator("#xSync").check();
  await one.keyboard.press("Escape");
  await one.locator("#themeBtn").click();
  const themeOfAccount = () =>
    one.evaluate(async () => (await (await fetch("api?a=state")).json()).settings?.["qlm-theme"]);
  await expect.poll(themeOfAccount, { timeout: 10_000 }).toBe("light");
  await settled(one);

  const second = await tablet(browser, service);
  const { page: other } = second;
  await other.locator("html[data-theme=light]").waitFor();
  await other.locator("#swimInfo", { hasText: "Swim:" }).waitFor({ state: "attached" });
  expect(await points(other)).toEqual(["48.789100, 22.012000", "48.789200, 22.012000"]);
  const places = (page: Page) =>
    page.evaluate(() => JSON.parse(localStorage["qlm-sess"]).list.map(({ id }: { id: string }) => id));
  expect(await places(other)).toEqual(await places(one));

  for (const { context } of [first, second]) await context.setOffline(true);
  await savePoint(one, "48.789300, 22.012000");
  await toggleWindow(one, "Spots");
  await one.locator(".pinrow", { hasText: "48.789100" }).locator("button", { hasText: "Delete" }).click();
  await savePoint(other, "48.789400, 22.012000");
  for (const { context, page } of [first, second]) {
    await context.setOffline(false);
    await settled(page);
  }
  await one.reload();
  await one.locator("code", { hasText: "48.789400" }).waitFor();
  const all = ["48.789200, 22.012000", "48.789300, 22.012000", "48.789400, 22.012000"];
  expect([await points(one), await points(other)]).toEqual([all, all]);
}, 120_000);
