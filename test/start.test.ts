import type { Browser } from "playwright-core";
import { afterAll, beforeAll, expect, test } from "vitest";
import { acceptConsent, type Service, startBrowser, startService, visit } from "./browser";

let service: Service;
let browser: Browser;

beforeAll(async () => {
  [service, browser] = await Promise.all([startService(), startBrowser()]);
});

afterAll(async () => {
  await browser?.close();
  await service?.stop();
});

test("a new user reads the terms, looks around and comes back without a connection", async () => {
  const { context, page, errors } = await visit(browser);
  await page.goto(`${service.address}/en.html`);

  const accept = page.getByRole("button", { name: "I agree and continue" });
  expect(await accept.isDisabled()).toBe(true);
  await page.getByRole("button", { name: "I do not agree" }).click();
  await page.getByRole("button", { name: "Read again" }).click();
  await acceptConsent(page);

  await page.locator("#menuBtn").click();
  await page.locator('summary:has-text("App and account")').click();
  await page.locator("#lgOpen").click();
  await page.getByRole("button", { name: "Withdraw consent" }).click();
  await page.locator(".qdno").click();
  await page.getByRole("button", { name: "Close", exact: true }).click();

  const looks = () =>
    page.evaluate(() => [document.documentElement.dataset.theme, document.documentElement.className]);
  await page.locator("#themeBtn").click();
  expect(await looks()).toEqual(["light", ""]);
  await page.locator("#themeBtn").click();
  expect(await looks()).toEqual([undefined, "qlm-night"]);

  await page.evaluate(() => navigator.serviceWorker.ready);
  await context.setOffline(true);
  await page.reload();
  await page.locator("#menuBtn").click();
  expect(await page.locator("#drwTitle").textContent()).toBe("Features");
  expect(errors).toEqual([]);
  await context.close();
});

test("an angler signs in with the tablet, keeps a shared place on the way, and signs out", async () => {
  const shell = await startService({ SHELL_STANDIN: "1" });
  const { context, page, errors } = await visit(browser);
  await page.goto(`${shell.address}/de.html?p=48.1,17.1&n=Bucht`);
  await page.waitForURL(/index\.html\?p=48\.1,17\.1&n=Bucht/);

  await page.locator("#lang button", { hasText: "DE" }).click();
  await page.locator("#em").fill(` ${shell.admin.email} `);
  await page.locator("#pw").fill("wrong");
  await page.locator("#go").click();
  await page.locator("#err:not([hidden])").waitFor();
  await page.locator("#pw").fill(shell.admin.password);
  await page.locator("#go").click();
  await page.waitForURL(/de\.html\?p=48\.1,17\.1&n=Bucht/);
  await acceptConsent(page);

  await expect
    .poll(() => page.evaluate(() => localStorage.getItem("qlm-consent-q")), { timeout: 5000 })
    .toBe("[]");
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="smartphone"] > summary').click();
  await page.locator("#qlmLogout").click();
  await page.locator(".qdok").click();
  await page.waitForURL(/index\.html/);
  expect(await page.evaluate(() => localStorage.getItem("qlm-token"))).toBeNull();
  // The refused sign-in is an error for the browser's console, and the only one.
  expect(errors.filter((error) => !error.includes("401"))).toEqual([]);
  await context.close();
  await shell.stop();
});
