/**
 * How fast the boat's map follows a finger that changes what the boat is to scan: a rectangle of 324 points beside ten
 * no-go zones, and a polygon kilometres long, with the processor slowed down to that of a tablet.
 */

import { startBrowser, startService, visit } from "../test/browser";
import { type Frames, lakeShown, line, type Meter, report, SLOWER, slowDown } from "./page";

const FRAMES = 120;
const AIM = "≤ 16";

const service = await startService();
const browser = await startBrowser();
try {
  const { page } = await visit(browser, { serviceWorkers: "block" });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.locator("#hdrAuto").click();
  await page.waitForTimeout(1000);
  await slowDown(page);

  console.log(`\nPlanning, processor slowed down ${SLOWER} times, ms of work a frame\n`);
  console.log(line("", "median", "worst", "aim"));
  for (const shape of ["rectangle", "polygon"] as const) {
    const { points, frames } = await page.evaluate(drag, { shape, frames: FRAMES });
    report(`${shape}, ${points} points, 10 zones`, frames, AIM);
  }
} finally {
  await browser.close();
  await service.stop();
}

/* What follows runs in the page. */

async function drag(run: {
  shape: "rectangle" | "polygon";
  frames: number;
}): Promise<{ points: number; frames: Frames }> {
  const { meter } = window as unknown as { meter: Meter };
  const { QLMView, QLMAutoMap: AM, Auto, QLMEd: Ed, __qlm } = window;
  const { lat0, lon0 } = QLMView().S!;
  AM.origin(lat0, lon0, true);
  AM.mpp = 5;
  const ring = (x: number, y: number, rx: number, ry: number, corners: number) =>
    Array.from({ length: corners }, (_, i) => {
      const angle = (2 * Math.PI * i) / corners;
      return AM.ll(x + rx * Math.cos(angle), y + ry * Math.sin(angle));
    });
  // No-go zones beside the area: the whole route is checked against each.
  __qlm.Zones.list = Array.from({ length: 10 }, (_, i) => ({
    id: i,
    name: `${i}`,
    pts: ring(-2500 + 500 * i, -1500, 200, 100, 40).map(({ lat, lon }) => [lat, lon]),
  }));

  const change = (step: number) => {
    if (run.shape === "rectangle") {
      Auto.rect = { th: 0.3, a: [step, 0], b: [1000 + step, 900] };
      Auto.gen();
    } else {
      Ed.pts = ring(step, 1000, 3000, 1200, 40);
      Ed.polyGen();
    }
    if (__qlm.Zones.routeBad(Auto.wps)) throw new Error("The route was to pass the zones.");
  };
  // The map draws its new surroundings first.
  change(0);
  await new Promise((resolve) => setTimeout(resolve, 2000));
  const frames: Frames = [];
  for (let step = 0; step < run.frames; step++) frames.push(await meter.frameAfter(() => change(step)));
  return { points: Auto.wps.length, frames };
}
