/** The app as its user likes it: the home screen, the simple and the advanced app, and windows that stay where they are put. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { acceptConsent, lakeShown, pageWaits, toggleWindow, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

const captions = (page: Page, selector: string) => page.locator(`${selector}:visible`).allInnerTexts();

test("a new user is asked what he wants to do, and finds only what he needs", async () => {
  const { page } = await visit(browser, { newcomer: true });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  const home = page.locator("#qlmHome");
  await home.waitFor();
  await page.keyboard.press("Escape");
  expect(await home.isVisible()).toBe(false);
  expect(await captions(page, ".frb")).toEqual(["Tabs", "3D", "Scans", "Spots", "Voice", "More"]);
  await page.locator("#menuBtn").click();
  expect(await captions(page, ".drw-grp > summary > span:first-of-type")).toEqual([
    "Guides and help",
    "Sounds",
    "App and account",
    "Voice control (beta)",
    "Voice announcements",
  ]);

  await page.reload();
  await home.locator("[data-bt=vuzod]").click();
  expect(await page.locator("#boatTypeSeg .on").getAttribute("data-bt")).toBe("vuzod");
  await home.getByText("Do not show it next time").click();
  await home.getByText("Area scan and boat control").click();
  await page.locator("#qv").waitFor();
  expect(await home.isVisible()).toBe(false);

  await page.reload();
  await page.locator("#menuBtn").waitFor();
  await pageWaits(page, 500);
  expect(await home.isVisible()).toBe(false);
});

test("a window opens again where it was left; the simple app closes those that it doesn't have", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await page.locator("#stats div").first().waitFor();
  await toggleWindow(page, "Spots");
  await toggleWindow(page, "Map");
  const settings = page.locator('.fwin[data-id="fw2"]');
  const below = () =>
    settings.locator(".fwb").evaluate((list) => list.scrollHeight - list.firstElementChild!.clientHeight);
  // Messages stand beside it, and need no space below its last control.
  expect(await below()).toBe(0);
  const title = (await settings.locator(".fwt").boundingBox())!;
  await page.mouse.move(title.x + 20, title.y + 20);
  await page.mouse.down();
  await page.mouse.move(title.x + 520, title.y + 60, { steps: 4 });
  await page.mouse.up();
  const left = await settings.boundingBox();
  expect(await below()).toBeGreaterThan(0);

  await page.reload();
  await page.locator("#stats div").first().waitFor();
  expect(await settings.boundingBox()).toMatchObject({ x: left!.x, y: left!.y });
  await settings.locator("[data-ui=simple]").click();
  expect(await captions(page, ".fwt")).toEqual([expect.stringContaining("My spots")]);
  await page.locator("#uiChip").click();
  expect(await settings.isVisible()).toBe(false);
});

test("the units of the user are those of the map's figures", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  const deepest = page.locator("#stats div").nth(1);
  expect(await deepest.textContent()).toMatch(/ m deepest/);
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="smartphone"] > summary').click();
  await page.locator("#uLen").selectOption("ft");
  expect(await deepest.textContent()).toMatch(/ ft deepest/);
  expect(await page.locator("#pTrip option").first().textContent()).toMatch(/ \d+ ft · max [\d.]+ ft$/);
  expect(await page.locator("#pInfo").innerText()).toMatch(/depth [\d.]+ ft .* from start \d+ ft$/);
});

test("the menu shows what another tablet of the account has chosen meanwhile", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const chosen = {
    shTitle: ["qlm-share-title", "Our lake"],
    shFmt: ["qlm-share-fmt", "sq"],
    sjSel: ["qlm-scanjoin", "auto"],
    slSel: ["qlm-scanload", "all"],
    "snd-drop": ["qlm-snd-drop", "off"],
    xTypeMode: ["qlm-typemode", "rel"],
  };
  await page.evaluate((stored) => Object.assign(localStorage, stored), {
    ...Object.fromEntries(Object.values(chosen)),
    "qlm-share-cont": "0",
    "qlm-share-nums": "0",
    "qlm-xSync": "1",
  });
  await page.locator("#menuBtn").click();
  for (const [id, [, value]] of Object.entries(chosen)) {
    expect([id, await page.locator(`#${id}`).inputValue()]).toEqual([id, value]);
  }
  const switches = ["#shCont", "#shNum", "#xSync"].map((id) => page.locator(id).isChecked());
  expect(await Promise.all(switches)).toEqual([false, false, true]);
});

test("no switch of the menu brings a deletion under the finger that goes on, and both deletions ask", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.locator("#menuBtn").click();
  for (const [group, id, deletion] of [
    ["download", "xOff", "#offClr"],
    ["smartphone", "xCache", "#cacheClr"],
  ]) {
    await page.locator(`[data-ic="${group}"] > summary`).click();
    const height = () => page.locator("#drwBody").evaluate((body) => body.scrollHeight);
    const before = await height();
    await page.locator(`#${id}`).check();
    await page.locator(deletion).waitFor();
    expect(await height()).toBe(before);
    await page.locator(deletion).click();
    await page.locator(".qdtx", { hasText: "Without internet" }).waitFor();
    await page.locator(".qdno").click();
  }
});
