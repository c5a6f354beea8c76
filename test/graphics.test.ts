/** The browser's graphics process ends, as it does on tablets while the app is in the background. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { lakeShown, startBrowser, visit } from "./browser";
import { service, startTogether } from "./together";

startTogether();

/** Canvases are drawn by that process also where there is no graphics card. */
const DRAWN_THERE = [
  "--ignore-gpu-blocklist",
  "--enable-gpu-rasterization",
  "--use-angle=swiftshader",
  "--enable-unsafe-swiftshader",
];

/** How many colours the middle row of a canvas has. */
const colours = (page: Page, id: string) =>
  page.locator(id).evaluate((canvas: HTMLCanvasElement) => {
    const { width, height } = canvas;
    const { buffer } = canvas.getContext("2d")!.getImageData(0, height / 2, width, 1).data;
    return new Set(new Uint32Array(buffer)).size;
  });

test("the map and the sonar come back without a touch", async () => {
  const browser = await startBrowser(...DRAWN_THERE);
  try {
    const { page } = await visit(browser);
    await page.goto(`${service.address}/en.html?test`);
    await lakeShown(page);
    const isDrawn = async () => Math.min(await colours(page, "#map"), await colours(page, "#echo")) > 5;
    await expect.poll(isDrawn).toBe(true);
    const lost = page.evaluate(() =>
      new Promise((resolve) =>
        window.addEventListener("contextrestored", resolve, { capture: true, once: true }),
      ).then(() => {}),
    );
    const session = await browser.newBrowserCDPSession();
    // No answer comes: the process that would send it has ended.
    session.send("Browser.crashGpuProcess").catch(() => {});
    await lost;
    await expect.poll(isDrawn).toBe(true);
  } finally {
    await browser.close();
  }
});
