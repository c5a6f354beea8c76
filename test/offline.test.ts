import { cpSync, mkdtempSync, readFileSync, renameSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { acceptConsent, buildInto, type Service, signIn, startBrowser, startService, visit } from "./browser";

const scripts = (page: Page) =>
  page.locator("script[src]").evaluateAll((all) => all.map((script) => (script as HTMLScriptElement).src));

/** Looks for a new build, and tells what became of it. */
const update = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready;
    await registration.update();
    const worker = registration.installing;
    if (!worker) return "none";
    await new Promise<void>((resolve) => {
      worker.addEventListener("statechange", () => {
        if (worker.state === "activated" || worker.state === "redundant") resolve();
      });
    });
    return worker.state;
  });

test("a new build takes over whole or not at all", async () => {
  const folder = mkdtempSync(join(tmpdir(), "builds-"));
  const pages = join(folder, "pages");
  cpSync("dist", pages, { recursive: true });
  let service = await startService({ PAGES: pages });
  const browser = await startBrowser();
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
    rmSync(folder, { recursive: true });
  });
  const { page } = await visit(browser, { serviceWorkers: "allow", expected: /404/ });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await page.evaluate(() => navigator.serviceWorker.ready);
  const first = await scripts(page);

  buildInto(pages, { VITE_SITE: "https://next.example/" });
  const [, hungarian] = /assets\/(hu-[^"]+)/.exec(readFileSync(join(pages, "hu.html"), "utf8"))!;
  renameSync(join(pages, "assets", hungarian), join(folder, hungarian));
  expect(await update(page)).toBe("redundant");
  await service.stop();
  await page.reload();
  await page.locator("#menuBtn").waitFor();
  expect(await scripts(page)).toEqual(first);

  renameSync(join(folder, hungarian), join(pages, "assets", hungarian));
  service = await startService({ PAGES: pages, PORT: new URL(service.address).port });
  expect(await update(page)).toBe("activated");
  // The page that is still open may load more of its own build.
  const old = await page.evaluate(
    async (address) => (await fetch(address, { cache: "no-store" })).ok,
    first[0],
  );
  expect(old).toBe(true);
  await service.stop();
  await page.reload();
  await page.locator("#menuBtn").waitFor();
  expect(await scripts(page)).not.toEqual(first);
});

/** Signs in for the first time and looks at the map once. */
async function firstVisit(page: Page, service: Service) {
  await page.goto(`${service.address}/`);
  await signIn(page, service);
  await page.waitForURL(/sk\.html/);
  await acceptConsent(page);
  await page.evaluate(() => navigator.serviceWorker.ready);
}

const nameOfUser = (page: Page) => page.evaluate(() => window.QLM_SRV?.user);

test("after one visit the start address and every language work without a connection", async () => {
  const service = await startService();
  const browser = await startBrowser();
  onTestFinished(() => browser.close());
  const { page } = await visit(browser, { serviceWorkers: "allow", expected: /a=state/ });
  await firstVisit(page, service);
  const user = await nameOfUser(page);
  await service.stop();

  await page.goto(`${service.address}/`);
  await page.waitForURL(/sk\.html/);
  for (const language of ["en", "cs", "hu", "de", "sk"]) {
    await page.locator("#menuBtn").click();
    await page.locator('[data-ic="smartphone"] > summary').click();
    await page.locator(`#hdrLang [data-lang="${language}"]`).click();
    await page.locator(`html[lang="${language}"] #menuBtn`).waitFor();
    expect(await nameOfUser(page)).toBe(user);
  }
  // So does what is loaded with its first use.
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="mic"] > summary').click();
  await page.locator("#vcAdd").waitFor();
});

test("a kept page never hides that a session has ended, nor outlives its account", async () => {
  const friend = { email: "friend@veldorka.sk", password: "long enough", name: "Friend" };
  const service = await startService();
  const browser = await startBrowser();
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
  });
  await fetch(`${service.address}/auth?mode=register`, { method: "POST", body: JSON.stringify(friend) });
  const { context, page } = await visit(browser, { serviceWorkers: "allow", expected: /a=state/ });
  const token = () => page.evaluate(() => localStorage.getItem("qlm-token"));
  await firstVisit(page, service);
  const user = await nameOfUser(page);

  // The worker's patience ends after four seconds.
  let delay = 5000;
  await context.route(/html$/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, delay));
    await route.continue();
  });
  await fetch(`${service.address}/token?a=logout`, {
    method: "POST",
    headers: { "X-QLM-Token": (await token()) ?? "" },
  });
  await page.reload();
  expect(await nameOfUser(page)).toBe(user);
  await expect.poll(token, { timeout: 5000 }).toBeNull();

  await page.goto(`${service.address}/`);
  await signIn(page, { ...service, admin: friend });
  await page.waitForURL(/sk\.html/);
  expect(await nameOfUser(page)).toBe(friend.name);

  delay = 0;
  await page.goto(`${service.address}/app`);
  await page.locator("#out").click();
  await page.locator('a[href^="auth"]').first().waitFor();
  const start = `${service.address}/sk.html`;
  await expect
    .poll(() => page.evaluate(async (address) => Boolean(await caches.match(address)), start))
    .toBe(true);
  await service.stop();
  await page.goto(start);
  await page.locator("#menuBtn").waitFor();
  expect(await nameOfUser(page)).toBeUndefined();
});
