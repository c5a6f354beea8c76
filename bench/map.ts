/**
 * How fast the bottom map follows a hand, replays a trip and draws itself anew: the sample lake in Chromium at
 * 1280 × 800, with the processor slowed down to that of a tablet. Without a graphics chip the browser also fills the
 * canvases with it, so a tablet does better than these figures.
 */

import { startBrowser, startService, visit } from "../test/browser";
import {
  FRAMES,
  type Frames,
  GESTURE_AIM,
  lakeShown,
  line,
  type Meter,
  report,
  reportGestures,
  runReplay,
  SLOWER,
  slowDown,
} from "./page";

const AIMS = { gesture: GESTURE_AIM, redraw: "≤ 150" };

const service = await startService();
const browser = await startBrowser();
try {
  const { context, page } = await visit(browser, { serviceWorkers: "block" });
  const tile = Buffer.from(await page.evaluate(paintTile), "base64");
  await context.route(/\/tile\/\d+\/\d+\/\d+$/, (route) =>
    route.fulfill({ body: tile, contentType: "image/jpeg", headers: { "Access-Control-Allow-Origin": "*" } }),
  );
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.evaluate(markLake);
  await page.reload();
  await lakeShown(page);

  await slowDown(page);

  console.log(`\nBottom map, processor slowed down ${SLOWER} times, ms of work a frame\n`);
  console.log(line("", "median", "worst", "aim"));
  await reportGestures(page, "#map");
  await page.locator("#zFit").click();
  await page.waitForTimeout(1500);
  report("replay, all overlays", await page.evaluate(runReplay, FRAMES), AIMS.gesture);
  for (const mode of await page.locator(".modes [data-mode]:visible").all()) {
    const name = await mode.getAttribute("data-mode");
    const [first, ...again] = await page.evaluate(runRedraws, name);
    report(`redraw, ${name}`, again, `${AIMS.redraw} (first time ${first.toFixed(0)})`);
  }
} finally {
  await browser.close();
  await service.stop();
}

/* What follows runs in the page. */

/** A photograph's worth of detail. */
function paintTile(): string {
  const canvas = document.createElement("canvas");
  canvas.width = 256;
  canvas.height = 256;
  const ctx = canvas.getContext("2d")!;
  for (let i = 0; i < 4096; i++) {
    ctx.fillStyle = `hsl(${90 + ((i * 37) % 60)} 35% ${20 + ((i * 53) % 25)}%)`;
    ctx.fillRect((i % 64) * 4, Math.floor(i / 64) * 4, 4, 4);
  }
  return canvas.toDataURL("image/jpeg").split(",")[1];
}

/** Spots, a swim and every feature that draws on the map; they count from the next start. */
function markLake(): void {
  const S = window.QLMView().S!;
  const at = (east: number, north: number) => ({
    la: S.lat0 + (S.ymin + S.ny * S.step * north) / S.ky,
    lo: S.lon0 + (S.xmin + S.nx * S.step * east) / S.kx,
  });
  const pins = Array.from({ length: 12 }, (_, i) => ({
    ...at(0.2 + (i % 4) * 0.2, 0.25 + Math.floor(i / 4) * 0.25),
    d: 2,
    note: "",
  }));
  localStorage.setItem("qlm-pins", JSON.stringify(pins));
  localStorage.setItem("qlm-swim", JSON.stringify(at(0.5, 0.02)));
  for (const id of ["xMud", "xPlat", "xChan", "xBand", "xCast"]) localStorage.setItem(`qlm-${id}`, "1");
}

/** Chooses the mode again and again; only the first time anything of it must be computed. */
async function runRedraws(mode: string | null): Promise<Frames> {
  const { meter } = window as unknown as { meter: Meter };
  const button = document.querySelector<HTMLElement>(`.modes [data-mode="${mode}"]`)!;
  const times: Frames = [];
  for (let k = 0; k < 6; k++) times.push(await meter.frameAfter(() => button.click()));
  return times;
}
