import { cpSync, mkdtempSync, readFileSync, renameSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { acceptConsent, buildInto, type Service, signIn, startBrowser, startService, visit } from "./browser";
import { scripts, startWithBuilds, update } from "./builds";
import { layLine } from "./line";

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

/** It is loaded with its first use. */
async function openVoiceControl(page: Page) {
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="mic"] > summary').click();
  await page.locator("#vcAdd").waitFor();
}

const nameOfUser = (page: Page) => page.evaluate(() => window.QLM_SRV?.user);

/** Somebody who has the app on the device, at the end of a mobile line. */
async function atTheWater() {
  const { service, browser, deploy } = await startWithBuilds();
  const line = await layLine(service.address);
  onTestFinished(line.close);
  const { page } = await visit(browser, { serviceWorkers: "allow", expected: /ERR_|Failed to fetch|50\d/ });
  await firstVisit(page, { ...service, address: line.address });
  return { page, line, service, deploy };
}

/** Longer than this nobody looks at an empty page. */
const AT_ONCE = { timeout: 3000 };

test("after an update the app on the device opens over a signal that stalls, with a new sign-in, and without any", async () => {
  const { page, line, service, deploy } = await atTheWater();
  const first = await scripts(page);
  deploy("next");
  // The pages still come.
  line.silent = /assets|lib/;
  await page.reload({ waitUntil: "commit" });
  await page.locator("#menuBtn").waitFor(AT_ONCE);
  expect(await scripts(page)).toEqual(first);

  await page.goto(`${line.address}/app`);
  await page.locator("#out").click();
  await page.locator('a[href^="auth"]').first().waitFor();
  await page.goto(`${line.address}/`, { waitUntil: "commit" });
  await signIn(page, service);
  await page.locator("#menuBtn").waitFor(AT_ONCE);
  const user = await nameOfUser(page);
  expect(user).toBeTruthy();

  for (const weather of ["silent", "none"]) {
    if (weather === "silent") line.silent = /./;
    else line.to = null;
    await page.goto(`${line.address}/`, { waitUntil: "commit" });
    await page.locator("#menuBtn").waitFor(AT_ONCE);
    expect(await nameOfUser(page)).toBe(user);
  }
});

test("what is saved after a sign-in over a signal that stalls reaches the account", async () => {
  const { page, line, service } = await atTheWater();
  await page.goto(`${line.address}/app`);
  await page.locator("#out").click();
  await page.locator('a[href^="auth"]').first().waitFor();
  await page.goto(`${line.address}/`, { waitUntil: "commit" });
  line.silent = /html/;
  await signIn(page, service);
  await page.locator("#zCoord").click();
  await page.locator(".qdin").fill("48.789100, 22.012000");
  line.silent = null;
  await page.locator(".qdok").click();
  await page.waitForFunction(() => localStorage.getItem("qlm-pins") && !localStorage.getItem("qlm-pd"));
});

test("a new build comes in pieces, and the page that is open keeps its own until it is refreshed", async () => {
  const { page, line, service, deploy } = await atTheWater();
  const first = await scripts(page);
  const pieces = () => line.asked.splice(0).filter((url) => /assets|lib/.test(url));

  deploy("next");
  pieces();
  line.silent = /assets.start-/;
  const broken = update(page);
  await expect.poll(() => line.asked.some((url) => line.silent?.test(url))).toBe(true);
  line.to = null;
  expect(await broken).toBe("redundant");
  const asked = pieces();
  const stalled = asked.at(-1);
  const came = asked.filter((url) => url !== stalled);
  expect(came.length).toBeGreaterThan(3);

  Object.assign(line, { to: service.address, silent: null });
  expect(await update(page)).toBe("activated");
  const rest = pieces();
  expect(rest).toContain(stalled);
  expect(rest.filter((url) => came.includes(url))).toEqual([]);

  deploy("third");
  expect(await update(page)).toBe("activated");
  line.to = null;
  await openVoiceControl(page);
  await page.locator("#wuGo").click();
  await expect.poll(() => scripts(page)).not.toEqual(first);
  await page.locator("#menuBtn").waitFor();
});

test("where nothing is kept, a page whose parts are gone offers the new build", async () => {
  const { service, browser, deploy } = await startWithBuilds();
  const { page } = await visit(browser, { expected: /404|Failed to fetch/ });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  const first = await scripts(page);
  deploy("next");

  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="mic"] > summary').click();
  await page.locator("#err", { hasText: "The app has a new version." }).waitFor();
  await page.locator("#wuGo").click();
  await expect.poll(() => scripts(page)).not.toEqual(first);
  await openVoiceControl(page);
});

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
  await openVoiceControl(page);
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

  // The worker's patience ends after half a second.
  let delay = 1500;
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
