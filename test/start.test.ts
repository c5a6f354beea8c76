import type { Browser, Page } from "playwright-core";
import { afterAll, beforeAll, expect, onTestFinished, test } from "vitest";
import { acceptConsent, nextPress, signIn, startBrowser, startService, visit } from "./browser";

let browser: Browser;

beforeAll(async () => {
  browser = await startBrowser();
});
afterAll(() => browser?.close());

async function serviceForTest(settings?: Record<string, string>) {
  const service = await startService(settings);
  onTestFinished(service.stop);
  return service;
}

async function openAppGroup(page: Page) {
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="smartphone"] > summary').click();
  await page.locator("#lgOpen").scrollIntoViewIfNeeded();
  await nextPress(page);
}

test("a new user reads the terms, looks around and comes back without a connection", async () => {
  const service = await serviceForTest();
  const { page } = await visit(browser, { serviceWorkers: "allow" });
  await page.goto(`${service.address}/en.html`);

  const accept = page.getByRole("button", { name: "I agree and continue" });
  expect(await accept.isDisabled()).toBe(true);
  await page.getByRole("button", { name: "I do not agree" }).click();
  await page.getByRole("button", { name: "Read again" }).click();
  await acceptConsent(page);

  await openAppGroup(page);
  await page.locator("#lgOpen").click();
  await page.getByRole("button", { name: "Withdraw consent" }).click();
  await page.locator(".qdno").click();
  await page.getByText("Close", { exact: true }).click();

  const look = () =>
    page.evaluate(() => `${document.documentElement.dataset.theme} ${document.documentElement.className}`);
  for (const next of ["light ", "undefined qlm-night", "undefined "]) {
    await nextPress(page);
    await page.locator("#themeBtn").click();
    await expect.poll(look).toBe(next);
  }

  await page.evaluate(() => navigator.serviceWorker.ready);
  await service.stop();
  await page.reload();
  await page.locator("#menuBtn").click();
  expect(await page.locator("#drwTitle").textContent()).toBe("Features");
});

test("in a browser the language changes with and without an account", async () => {
  const service = await serviceForTest();
  const { page } = await visit(browser, { serviceWorkers: "allow" });
  await page.goto(`${service.address}/en.html?n=Bay`);
  await acceptConsent(page);
  await openAppGroup(page);
  await page.locator('#hdrLang [data-lang="de"]').click();
  await page.waitForURL(/\/de\.html\?n=Bay$/);

  await page.goto(`${service.address}/index.html?n=Bay`);
  await signIn(page, service);
  await page.waitForURL(/\/sk\.html\?n=Bay$/);
  expect(await page.evaluate(() => window.QLM_SRV?.admin)).toBe(true);
  // From now on the offline worker answers for the pages, also where the service leads to another edition.
  await page.evaluate(() => navigator.serviceWorker.ready);
  await openAppGroup(page);
  await page.locator('#hdrLang [data-lang="hu"]').click();
  await page.waitForURL(/\/hu\.html$/);
});

test("the sign-in after making an account has the same language", async () => {
  const service = await serviceForTest();
  const { page } = await visit(browser);
  await page.goto(`${service.address}/auth?mode=register&lang=hu`);
  await page.getByText("Bejelentkezés").click();
  await page.waitForURL(/index\.html/);
  await page.locator("#go", { hasText: "Bejelentkezés" }).waitFor();
});

test("an angler signs in with the tablet, keeps a shared place on the way, and signs out", async () => {
  const service = await serviceForTest({ SHELL_STANDIN: "1" });
  // The refused sign-in is an error for the browser's console.
  const { page } = await visit(browser, { expected: /401/ });
  await page.goto(`${service.address}/de.html?p=48.1,17.1&n=Bucht`);
  await page.waitForURL(/index\.html\?p=48\.1,17\.1&n=Bucht/);

  await page.locator("#lang button", { hasText: "DE" }).click();
  await page.locator("#em").fill(` ${service.admin.email} `);
  await page.locator("#pw").fill("wrong");
  await page.locator("#go").click();
  // The service answers in the chosen language, not in the browser's.
  await page.getByText("Falsche E-Mail oder falsches Passwort.").waitFor();
  await page.locator("#pw").fill(service.admin.password);
  await page.locator("#go").click();
  await page.waitForURL(/de\.html\?p=48\.1,17\.1&n=Bucht/);
  await acceptConsent(page);

  await page.locator(".qdlg", { hasText: "Bucht" }).locator(".qdno").click();
  await expect.poll(() => page.evaluate(() => localStorage.getItem("qlm-consent-q"))).toBe("[]");
  await openAppGroup(page);
  await page.locator("#qlmLogout").click();
  await page.locator(".qdok").click();
  await page.waitForURL(/index\.html/);
  expect(await page.evaluate(() => localStorage.getItem("qlm-token"))).toBeNull();
});
