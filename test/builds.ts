/** New builds of the app, and what becomes of them on a device. */

import { execFileSync } from "node:child_process";
import { createHash } from "node:crypto";
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, utimesSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, onTestFinished } from "vitest";
import { startBrowser, startService } from "./browser";
import { PAGES } from "./built-pages";

const builds = new Map<string, string>();
afterAll(() => {
  for (const folder of builds.values()) rmSync(folder, { recursive: true });
});

/** Later builds of the app: each has a name of its own, and is made once for all journeys of a file. */
function buildOf(name: string): string {
  const known = builds.get(name);
  if (known) return known;
  const folder = mkdtempSync(join(tmpdir(), "build-"));
  builds.set(name, folder);
  // Other journeys may be building too.
  const words = ["build", "--outDir", folder, "--emptyOutDir", "--logLevel", "error", "--bypass-lock"];
  const env = { ...process.env, NODE_ENV: "production", VITE_SITE: `https://${name}.example/` };
  execFileSync(process.execPath, ["node_modules/vite/bin/vite.js", ...words], { env });
  // All files get the same time, as in reproducible packages.
  for (const file of filesIn(folder)) utimesSync(join(folder, file), 0, 0);
  return folder;
}

/** Replaces the service's build by a later one. */
export function deploy(name: string, pages: string): void {
  const build = buildOf(name);
  for (const file of readdirSync(pages)) rmSync(join(pages, file), { recursive: true });
  // The offline worker comes last: it marks the build as complete.
  const worker = join(build, "offline.js");
  cpSync(build, pages, { recursive: true, preserveTimestamps: true, filter: (file) => file !== worker });
  cpSync(worker, join(pages, "offline.js"), { preserveTimestamps: true });
}

/** A service that can get new builds. */
export async function startWithBuilds(settings: Record<string, string> = {}) {
  const folder = mkdtempSync(join(tmpdir(), "builds-"));
  cpSync(PAGES, folder, { recursive: true });
  const [service, browser] = await Promise.all([
    startService({ ...settings, PAGES: folder }),
    startBrowser(),
  ]);
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
    rmSync(folder, { recursive: true });
  });
  const goBack = () => {
    rmSync(join(folder, "assets"), { recursive: true });
    cpSync(PAGES, folder, { recursive: true });
  };
  return { service, browser, folder, deploy: (name: string) => deploy(name, folder), goBack };
}

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: "utf8" }).filter((path) =>
    statSync(join(folder, path)).isFile(),
  );

/** The files of the build in the folder that a device with Slovak pages doesn't keep, or keeps with another content. */
export async function wrongFiles(page: Page, folder: string): Promise<string[]> {
  const kept = await page.evaluate(async () => {
    const found: [path: string, hash: string][] = [];
    for (const name of (await caches.keys()).filter((name) => name.startsWith("qlm-app-"))) {
      const cache = await caches.open(name);
      for (const { url } of await cache.keys()) {
        const content = await (await cache.match(url))!.arrayBuffer();
        const hash = new Uint8Array(await crypto.subtle.digest("SHA-256", content));
        found.push([new URL(url).pathname.slice(1), hash.join()]);
      }
    }
    return found;
  });
  return filesIn(folder).filter((path) => {
    if (/html$|^offline|-(cyrillic|greek|vietnamese)-|navod\.(?!sk)/.test(path)) return false;
    const content = readFileSync(join(folder, path));
    const hash = createHash("sha256").update(content).digest().join();
    const copies = kept.filter(([name]) => name === path);
    return !copies.length || copies.some(([, other]) => other !== hash);
  });
}

/** The addresses of the page's scripts, which change with every build. */
export const scripts = (page: Page) =>
  page.locator("script[src]").evaluateAll((all) => all.map((script) => (script as HTMLScriptElement).src));

/** Looks for a new build, and tells what became of it. */
export const update = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready;
    await registration.update();
    // A page opened meanwhile may have found it first.
    const worker = registration.installing ?? registration.waiting;
    if (!worker) return "none";
    await new Promise<void>((resolve) => {
      worker.addEventListener("statechange", () => {
        if (worker.state === "activated" || worker.state === "redundant") resolve();
      });
    });
    return worker.state;
  });
