/** New builds of the app, and what becomes of them on a device. */

import { cpSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { onTestFinished } from "vitest";
import { buildInto, startBrowser, startService } from "./browser";

/** A service that can get new builds. */
export async function startWithBuilds() {
  const folder = mkdtempSync(join(tmpdir(), "builds-"));
  cpSync("dist", folder, { recursive: true });
  const [service, browser] = await Promise.all([startService({ PAGES: folder }), startBrowser()]);
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
    rmSync(folder, { recursive: true });
  });
  const deploy = (name: string) => buildInto(folder, { VITE_SITE: `https://${name}.example/` });
  return { service, browser, deploy };
}

/** Changes with every build. */
export const scripts = (page: Page) =>
  page.locator("script[src]").evaluateAll((all) => all.map((script) => (script as HTMLScriptElement).src));

/** Looks for a new build, and tells what became of it. */
export const update = (page: Page) =>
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
