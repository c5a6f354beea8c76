import { cpSync, mkdtempSync, readdirSync, renameSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { acceptConsent, buildInto, startBrowser, startService, visit } from "./browser";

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
  const { page } = await visit(browser, { expected: /404/ });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await page.evaluate(() => navigator.serviceWorker.ready);
  const first = await scripts(page);

  buildInto(pages, { VITE_SITE: "https://next.example/" });
  const hungarian = readdirSync(join(pages, "assets")).find((name) => /^hu-.*js$/.test(name))!;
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
