/** What explains the app: the manual, and the news after an update. */

import { expect, test } from "vitest";
import { newsReleases } from "../src/settings/news-releases";
import { acceptConsent, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

test("the manual does without its pictures, and goes on where it was left", async () => {
  const { page } = await visit(browser, { expected: /navod/ });
  await page.route("**/lib/navod.en.json", (route) => route.fulfill({ status: 404 }), { times: 1 });
  await page.goto(`${service.address}/en.html?test`);
  const open = async () => {
    await page.locator("#menuBtn").click();
    if (await page.locator("#helpBtn").isHidden())
      await page.locator('[data-ic="book-open"] > summary').click();
    await page.locator("#helpBtn").click();
  };
  const heading = (text: string) => page.locator(".nv-main > h2", { hasText: text }).waitFor();

  await open();
  await heading("1. The main screen");
  expect(await page.locator(".nv-main .hint").isVisible()).toBe(true);
  await page.locator('[data-n="1"]').click();
  await heading("2. ");
  await page.keyboard.press("Escape");

  await open();
  await heading("2. ");
  const width = () =>
    page.locator(".nv-main img").evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await expect.poll(width).toBeGreaterThan(300);

  await page.locator('[data-k="18"]').click();
  await heading("19. ");
  await page.locator('[data-n="x"]').click();
  expect(await page.locator("#navod").isHidden()).toBe(true);
  expect(await page.evaluate(() => getComputedStyle(document.body).overflow)).toBe("visible");
});

test("an update tells its news once; new users don't see them", async () => {
  const [newest, before] = newsReleases.map(({ id }) => id);
  const { page } = await visit(browser);
  const seen = () => page.evaluate(() => localStorage.getItem("qlm-news-seen"));
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await expect.poll(seen).toBe(newest);
  expect(await page.locator("#newsDlg").count()).toBe(0);

  await page.evaluate((id) => localStorage.setItem("qlm-news-seen", id), before);
  await page.reload();
  await page.locator(".newsli > p").first().waitFor();
  expect(await page.locator(".newsli > p").count()).toBe(newsReleases[0].icons.length);
  await page.locator("#newsDlg:not(.unread)").click({ position: { x: 5, y: 5 } });
  expect(await page.locator("#newsDlg").count()).toBe(0);
  expect(await seen()).toBe(newest);
});
