/** The maps that the app fetches while there is internet, seen without it. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { lakeShown, pressInPanel, visit } from "./browser";
import { tileColour, tileFor } from "./tiles";
import { browser, service, startTogether } from "./together";

startTogether();

const SPOT = { lat: 48.7, lon: 17.3 };
const TILES = /\/tile\/\d+\/\d+\/\d+/;

/** A tablet at a spot of its owner, with a tile host that can be cut off, made silent or slow to answer. */
async function atTheWater() {
  const { context, page } = await visit(browser, {
    geolocation: { latitude: SPOT.lat, longitude: SPOT.lon },
    permissions: ["geolocation"],
    expected: /ERR_|503/,
    tilesOutside: true,
  });
  // No time limit: thousands of tiles go through the journey's own process, which takes long on a slow machine.
  context.setDefaultTimeout(0);
  const host = { answers: "tiles" as "tiles" | "nothing" | "never" | "half" };
  await context.route(TILES, async (route, request) => {
    const address = new URL(request.url());
    const isProbe = address.search !== "";
    const column = Number(address.pathname.split("/").at(-1));
    if (host.answers === "nothing") return route.abort("internetdisconnected");
    if (host.answers === "never" && !isProbe) return;
    if (host.answers === "half" && !isProbe && column % 4 === 0) return route.fulfill({ status: 503 });
    const headers = { "Access-Control-Allow-Origin": "*" };
    await route.fulfill({ contentType: "image/png", headers, body: tileFor(address)! });
  });
  const open = async () => {
    await page.goto(`${service.address}/en.html?test`);
    await lakeShown(page);
  };
  await open();
  return { context, page, host, open };
}

/** What the boat's map paints beside the spot at this zoom, and the numbers of the tile that belongs there. */
const lookAt = (page: Page, zoom: number) =>
  page.evaluate(
    async ({ zoom, lat, lon }) => {
      const { AM, MapDL } = window.__qlm;
      Object.assign(AM, { showDepth: false, follow: false });
      [AM.cx, AM.cy] = AM.xy(lat, lon);
      AM.mpp = (156543.03 * Math.cos((AM.lat0 * Math.PI) / 180)) / 2 ** zoom;
      AM.zoomAt([0, 0], [0, 0], 1.0001, 0);
      // The map draws in the next frame.
      for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
      // The tablet's marker stands in the middle.
      const [x, y] = [Math.round(AM.W / 2) + 30, Math.round(AM.H / 2)];
      const canvas = document.querySelector<HTMLCanvasElement>("#apMap")!;
      const at = AM.ll(...AM.toW(x, y));
      const [column, row] = MapDL.txty(at.lat, at.lon, zoom);
      return {
        painted: [...canvas.getContext("2d")!.getImageData(x, y, 1, 1).data.slice(0, 3)],
        row,
        column,
      };
    },
    { zoom, ...SPOT },
  );

test("the maps that were fetched show without a connection, at every zoom", async () => {
  const { page, host, open } = await atTheWater();
  await page.evaluate((lake) => {
    localStorage.setItem("qlm-srvlist", JSON.stringify([{ id: 1, ...lake }]));
    return window.__qlm.MapDL.auto();
  }, SPOT);
  host.answers = "nothing";
  await open();
  await page.locator("#hdrAuto").click();
  // The boat's map goes no farther out.
  for (let zoom = 9; zoom <= 18; zoom++) {
    const isThere = async () => {
      const { painted, row, column } = await lookAt(page, zoom);
      return painted.join() === tileColour(zoom, row, column).join() || [zoom, painted];
    };
    await expect.poll(isThere).toBe(true);
  }
  await page.locator("#offWarn").waitFor({ state: "detached" });
});

test("a save that fails, is cancelled or finds no space says so, and the next one goes on", async () => {
  const { context, page, host } = await atTheWater();
  const save = () => pressInPanel(page, "#apSave");
  const message = (text: string) =>
    page.locator("#autoMsg", { hasText: text }).waitFor({ state: "attached" });
  const saved = () => page.evaluate(() => window.__qlm.MapDL.st().lakes?.length ?? 0);

  host.answers = "nothing";
  await save();
  await message("The map was not saved – there is no internet.");

  host.answers = "half";
  await save();
  await message("Failed: ");
  expect(await saved()).toBe(0);

  const { origin } = new URL(service.address);
  const tablet = await context.newCDPSession(page);
  await tablet.send("Storage.overrideQuotaForOrigin", { origin, quotaSize: 1000 });
  host.answers = "tiles";
  await save();
  await message("This device has no room left for the map.");
  await tablet.send("Storage.overrideQuotaForOrigin", { origin });

  host.answers = "never";
  await save();
  await page.locator("#ldNo").waitFor();
  await page.locator("#ldNo").click();
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });

  host.answers = "tiles";
  await save();
  await message("The surrounding map is saved to the tablet");
  expect(await saved()).toBe(1);
});
