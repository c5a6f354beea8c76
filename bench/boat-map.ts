/**
 * How fast the boat's map follows the fingers after a whole day on the water: depths, the boat's way and 30,000 entries of
 * the ride log, in Chromium at 1280 × 800, with the processor slowed down to that of a tablet. Without a graphics chip the
 * browser also fills the canvas with it, so a tablet does better than these figures.
 */

import type { RideLogEntry } from "../src/mission/ride-log";
import { startBrowser, startService, visit } from "../test/browser";
import { lakeShown, line, reportGestures, SLOWER, slowDown } from "./page";

const service = await startService();
const browser = await startBrowser();
try {
  const { page } = await visit(browser, { serviceWorkers: "block" });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.locator("#hdrAuto").click();
  await page.evaluate(rideAllDay);
  await page.waitForTimeout(5000);
  const tiles = await page.evaluate(countTiles);
  await slowDown(page);

  console.log(
    `\nBoat's map with ${tiles} tiles, processor slowed down ${SLOWER} times, ms of work a frame\n`,
  );
  console.log(line("", "median", "worst", "aim"));
  await reportGestures(page, "#apMap");
} finally {
  await browser.close();
  await service.stop();
}

/* What follows runs in the page. */

/** Lanes over the whole lake, again and again, with the boat waiting at their ends. */
function rideAllDay(): void {
  const { AM, Auto, MapDL, RideLog } = window.__qlm;
  // Pause the download of the offline map: on the water it runs only now and then.
  Object.assign(MapDL, { stop: true, paused: true });
  AM._saving = true;
  const at = (i: number): [number, number] => {
    const lane = Math.floor(i / 100);
    const along = Math.min(80, i % 100) * 3 - 120;
    return [lane % 2 ? -along : along, ((lane * 4.8) % 240) - 120 + Math.sin(i) * 0.4];
  };
  const start = Date.now() - 30_000 * 2000;
  RideLog.a = Array.from({ length: 30_000 }, (_, i): RideLogEntry => {
    const { lat, lon } = AM.ll(AM.cx + at(i)[0], AM.cy + at(i)[1]);
    return [start + i * 2000, lat, lon, i % 50 < 40 ? 0 : (i >> 4) % 4];
  });
  AM.trail = Array.from({ length: 600 }, (_, i) => [AM.cx + at(i)[0], AM.cy + at(i)[1]]);
  const [x, y] = AM.trail[599];
  Auto.boat = { ...AM.ll(x, y), t: Date.now(), src: "tcp" };
  AM.mpp = 0.78;
  AM.showLink = true;
  AM.setFollow(false);
}

/** Counts the tiles that are drawn in a view that is turned halfway. */
async function countTiles(): Promise<number> {
  const { AM } = window.__qlm;
  const { drawImage } = CanvasRenderingContext2D.prototype;
  const places = new Set<string>();
  CanvasRenderingContext2D.prototype.drawImage = function (image: CanvasImageSource, ...rest: number[]) {
    if (image instanceof HTMLImageElement && image.width === 256) places.add(String(rest.slice(4, 6)));
    Reflect.apply(drawImage, this, [image, ...rest]);
  };
  AM.rot = Math.PI / 4;
  AM.setFollow(false);
  await new Promise((resolve) => setTimeout(resolve, 300));
  CanvasRenderingContext2D.prototype.drawImage = drawImage;
  return places.size;
}
