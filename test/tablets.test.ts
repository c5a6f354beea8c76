import { copyFileSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser, Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import {
  enter,
  type Service,
  signIn,
  startBrowser,
  startService,
  toggleWindow,
  type Visit,
  type VisitOptions,
  visit,
} from "./browser";
import { scripts, startWithBuilds, update } from "./builds";

/** A tablet at the water, signed in to the account. */
async function tablet(browser: Browser, service: Service, options?: VisitOptions): Promise<Visit> {
  const geolocation = { latitude: 48.789, longitude: 22.012, accuracy: 5 };
  const visitor = await visit(browser, { geolocation, permissions: ["geolocation"], ...options });
  const { page } = visitor;
  await enter(page, service);
  return visitor;
}

async function savePoint(page: Page, coordinates: string): Promise<void> {
  await page.locator("#zCoord").click();
  await page.locator(".qdin").fill(coordinates);
  await page.locator(".qdok").click();
  await shown(page, coordinates);
}

const shown = (page: Page, coordinates: string) =>
  page.locator("code", { hasText: coordinates }).waitFor({ state: "attached" });

const points = async (page: Page) => (await page.locator("#pins code").allTextContents()).sort();

/** The event that the page gets when the tablet is taken out of the bag. */
const takeOut = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));

/** Waits until everything that was saved on the tablet has reached the account. */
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
  const swimHere = one.locator("#mpop:not(.unread) button", { hasText: "My swim here" });
  // The surroundings may come onto the map just then, and close it.
  const opensPopup = async () => {
    await one.locator("#map").click();
    return swimHere.waitFor({ timeout: 2000 }).then(
      () => true,
      () => false,
    );
  };
  await expect.poll(opensPopup).toBe(true);
  await swimHere.click();
  await one.locator("#menuBtn").click();
  await one.locator('[data-ic="smartphone"] > summary').click();
  await one.locator("#xSync").check();
  await one.keyboard.press("Escape");
  await one.locator("#themeBtn").click();
  const themeOfAccount = () =>
    one.evaluate(async () => (await (await fetch("api?a=state")).json()).settings?.["qlm-theme"]);
  await expect.poll(themeOfAccount).toBe("light");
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

  await savePoint(one, "48.789500, 22.012000");
  await settled(one);
  await takeOut(other);
  await shown(other, "48.789500, 22.012000");
});

test("an older copy of the service's data takes no spot from the tablets", async () => {
  const folder = mkdtempSync(join(tmpdir(), "put-back-"));
  const [first, browser] = await Promise.all([startService({}, folder), startBrowser()]);
  let service = first;
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
    rmSync(folder, { recursive: true });
  });
  const [database, copy] = [join(folder, "service.db"), join(folder, "monday.db")];
  const restartAfter = async (copying: () => void) => {
    await service.stop();
    copying();
    service = await startService({ PORT: new URL(first.address).port }, folder);
  };
  const deletePoint = async (page: Page, coordinates: string) => {
    await page.locator(".pinrow", { hasText: coordinates }).locator("button", { hasText: "Delete" }).click();
    await settled(page);
  };

  const { page: one } = await tablet(browser, first, { expected: /ERR_/ });
  for (const n of [1, 2, 3]) await savePoint(one, `48.789${n}00, 22.012000`);
  await settled(one);
  const { page: other } = await tablet(browser, first, { expected: /ERR_/ });
  await shown(other, "48.789300");
  await toggleWindow(one, "Spots");
  await deletePoint(one, "48.789100");
  await restartAfter(() => copyFileSync(database, copy));
  await savePoint(one, "48.789400, 22.012000");
  await settled(one);

  await restartAfter(() => copyFileSync(copy, database));
  await takeOut(one);
  const inAccount = () =>
    one.evaluate(async () => {
      const { pins } = await (await fetch("api?a=state")).json();
      return pins.map(({ la }: { la: number }) => la).sort();
    });
  await expect.poll(inAccount).toEqual([48.7892, 48.7893, 48.7894]);
  await takeOut(other);
  await shown(other, "48.789400");
  await toggleWindow(other, "Spots");
  await deletePoint(other, "48.789200");
  await takeOut(one);
  const left = ["48.789300, 22.012000", "48.789400, 22.012000"];
  for (const page of [one, other]) await expect.poll(() => points(page)).toEqual(left);
});

test("an update on one tablet and an ended session on the other take nothing from either", async () => {
  const { service, browser, deploy } = await startWithBuilds();
  const begin = async () => {
    const visitor = await tablet(browser, service, { serviceWorkers: "allow", expected: /40[13]|ERR_/ });
    await visitor.page.evaluate(() => navigator.serviceWorker.ready);
    return visitor;
  };
  const first = await begin();
  const second = await begin();
  const [one, other] = [first.page, second.page];
  const before = await scripts(one);

  for (const { context } of [first, second]) await context.setOffline(true);
  await savePoint(one, "48.789100, 22.012000");
  await savePoint(other, "48.789200, 22.012000");
  deploy("next");
  const token = () => other.evaluate(() => localStorage.getItem("qlm-token"));
  const headers = { "X-QLM-Token": (await token()) ?? "" };
  await fetch(`${service.address}/token?a=logout`, { method: "POST", headers });
  for (const { page } of [first, second]) await page.reload();
  await shown(one, "48.789100");
  await shown(other, "48.789200");

  for (const { context } of [first, second]) await context.setOffline(false);
  expect(await update(one)).toBe("activated");
  await one.locator("#wuGo").click();
  await expect.poll(() => scripts(one)).not.toEqual(before);
  await settled(one);

  await other.reload();
  await expect.poll(token).toBeNull();
  await other.goto(`${service.address}/`);
  await signIn(other, service);
  await other.waitForURL(/en\.html/);
  await settled(other);
  await one.reload();
  await shown(one, "48.789200");
  const all = ["48.789100, 22.012000", "48.789200, 22.012000"];
  expect([await points(one), await points(other)]).toEqual([all, all]);
});
