/** The live sonar's picture in the boat mode, with the simulated boat on the water. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { columnPacket } from "../src/live/testing";
import { lakeShown, nextPress, pageWaits, pressInPanel, visit } from "./browser";
import { Fingers } from "./fingers";
import { browser, service, startTogether } from "./together";

declare global {
  var shaders: number;
}

startTogether();

async function openSonar(before?: () => void) {
  const { context, page } = await visit(browser, { hasTouch: true });
  if (before) await page.addInitScript(before);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await pressInPanel(page, "#apSim");
  await page.locator("#apState", { hasText: "In water" }).waitFor();
  await page.locator("#qAuto").tap();
  await page.waitForFunction(() => window.QLMLive.hist.length > 150);
  const picture = (await page.locator("#lvEcho").boundingBox())!;
  return { page, picture, fingers: new Fingers(await context.newCDPSession(page), picture) };
}

const columns = (page: Page) => page.evaluate(() => window.QLMLive.hist.length);

/** The colours of the picture's right half, where no notice stands. */
const pixels = (page: Page) =>
  page.evaluate(() => {
    const { width, height } = document.querySelector<HTMLCanvasElement>("#lvEcho")!;
    const context = document.querySelector<HTMLCanvasElement>("#lvEcho")!.getContext("2d")!;
    return context.getImageData(width / 2, 0, width / 2, height).data.join();
  });

test("the picture runs on, stands while the angler looks back, and shows the depths that two fingers choose", async () => {
  const { page, picture, fingers } = await openSonar();
  const running = await pixels(page);
  await expect.poll(() => pixels(page)).not.toBe(running);

  await fingers.press([0.3, 0.5]);
  // After a single jump the browser would take the next tap for a part of it.
  for (const x of [0.35, 0.4, 0.45, 0.5]) await fingers.move([x, 0.5]);
  // The browser also ignores a tap while the picture still glides on.
  await page.waitForTimeout(100);
  await fingers.lift();
  const then = await pixels(page);
  const before = await columns(page);
  await expect.poll(() => columns(page)).toBeGreaterThan(before + 30);
  expect(await pixels(page)).toBe(then);
  await page.locator("#lvNow").tap();
  await expect.poll(() => pixels(page)).not.toBe(then);

  const shown = () => page.evaluate(() => [window.QLMLive.fixO, window.QLMLive.fixD]);
  const whole = await page.evaluate(() => window.QLMLive.echoMaxD);
  await fingers.press([0.5, 0.4], [0.5, 0.6]);
  await fingers.move([0.5, 0.3], [0.5, 0.7]);
  await fingers.lift();
  await expect.poll(shown).toEqual([expect.closeTo(whole / 4, 0), expect.closeTo(whole / 2, 0)]);
  await page.locator("#lvSc").tap();
  expect(await shown()).toEqual([0, 0]);
  expect(picture.height).toBeGreaterThan(600);
});

test("the downscan replaces the sonar's picture, and follows the depths and tones that the angler chooses", async () => {
  const { page, fingers } = await openSonar();
  await page.locator("#qSet").tap();
  await page.locator("#qDsOn").tap();
  await page.locator("#qSet").tap();
  // Alike down to 11 m, but for one strong echo.
  await page.evaluate(
    (column) => {
      setInterval(() => window.QLMLive.batch([[3, Date.now(), column]]), 50);
    },
    columnPacket(Array(1000).fill(100).fill(255, 500, 510)),
  );
  await page.locator("[data-dsm=ds]").tap();
  const whole = await page.evaluate(() => window.QLMLive.echoMaxD);
  expect(whole).toBeLessThan(8);
  /** The colour at the picture's top or foot, so many columns ago. */
  const colour = (share: 0 | 1, ago = 0) =>
    page.locator("#lvDs").evaluate(
      (canvas: HTMLCanvasElement, [share, ago]) => {
        const [x, y] = [canvas.width - 1 - ago, share * (canvas.height - 1)];
        return canvas.getContext("2d")!.getImageData(x, y, 1, 1).data.join();
      },
      [share, ago] as const,
    );
  const isBlackBelow = async () => (await colour(0)) !== (await colour(1));
  await expect.poll(isBlackBelow).toBe(false);
  await fingers.press([0.5, 0.1], [0.5, 0.7]);
  await fingers.move([0.5, 0.4], [0.5, 0.5]);
  await fingers.lift();
  await expect.poll(isBlackBelow).toBe(true);

  const older = () => colour(0, 20);
  await expect.poll(older).not.toBe("0,0,0,255");
  const before = await older();
  await page.locator("#qSet").tap();
  await page.locator("#qTone [data-k=atan]").tap();
  expect(await older()).not.toBe(before);
});

test("a finger held on a ping marks a spot where the boat was then", async () => {
  const { page, picture, fingers } = await openSonar();
  const away = 100;
  await fingers.press([1 - away / picture.width, 0.5]);
  const newest = await columns(page);
  await page.locator("#lvMenu", { hasText: "Spot in the sonar" }).waitFor();
  // However long it is held, its lift over the menu chooses nothing.
  await pageWaits(page, 600);
  await fingers.lift();
  await page.locator("#lvMenu button", { hasText: "Snag" }).tap();
  await page.locator("#err", { hasText: "it is also on the map" }).waitFor();
  const { pin, pinged } = await page.evaluate(() => {
    const pins = JSON.parse(localStorage["qlm-pins"]);
    return { pin: pins[pins.length - 1], pinged: window.QLMLive.hist.findIndex(({ mark }) => mark) };
  });
  const column = await page.evaluate((i) => window.QLMLive.hist[i], pinged);
  expect(pin).toMatchObject({ la: column.la, lo: column.lo, d: column.d, t: column.t });
  expect(Math.abs(newest - away - pinged)).toBeLessThan(20);

  // The newest pings lie beside the scale, which takes taps of its own.
  await fingers.press([1 - 4 / picture.width, 0.5]);
  await page.locator("#lvMenu").waitFor();
});

/** Runs in the page, or in a worker. */
function countShaders(): void {
  const { prototype } = WebGL2RenderingContext;
  const { linkProgram } = prototype;
  globalThis.shaders = 0;
  prototype.linkProgram = function (program) {
    globalThis.shaders++;
    linkProgram.call(this, program);
  };
}

test.each([
  ["a worker draws it", undefined],
  [
    "the page draws it, where workers have no graphics",
    () => void Object.assign(HTMLCanvasElement.prototype, { transferControlToOffscreen: undefined }),
  ],
])(
  "however often the model of the bottom is switched on, there is one, and its shaders are kept: %s",
  async (_, before) => {
    const { page } = await openSonar(before);
    page.on("worker", (worker) => void worker.evaluate(countShaders));
    await page.evaluate(countShaders);
    const counted = () => globalThis.shaders ?? 0;
    const shaders = async () => {
      const inWorkers = page.workers().map((worker) => worker.evaluate(counted));
      return (await Promise.all([page.evaluate(counted), ...inWorkers])).reduce((sum, n) => sum + n);
    };
    await page.locator("#qRec").tap();
    const button = page.locator("#lv3dBtn");
    await button.tap();
    await page.locator("#lv3dLegA", { hasText: "m" }).waitFor();
    for (let i = 0; i < 4; i++) {
      await nextPress(page);
      await button.tap();
    }
    expect(await page.locator("#lv3dCv > canvas").count()).toBe(1);
    let compiled = 0;
    const hasAll = async () => {
      const before = compiled;
      compiled = await shaders();
      return compiled > 0 && compiled === before;
    };
    await expect.poll(hasAll, { interval: 1000 }).toBe(true);
    await page.waitForTimeout(4000);
    expect(await shaders()).toBeLessThanOrEqual(compiled + 1);
  },
);
