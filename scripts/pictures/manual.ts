/** Goes through the app with the sample lake and the simulated boat, and takes the pictures of the manual on the way. */

import { mkdirSync, writeFileSync } from "node:fs";
import type { Browser, Locator, Page } from "playwright-core";
import type { PictureKey } from "../../src/manual/section";
import { startBrowser, startService } from "../../test/browser";
import { groundTile } from "./ground";

/** All languages share the pictures; they show the first edition. */
const EDITION = "sk.html?test";
const FILE = "public/lib/navod.json";
const SIZE = { width: 1280, height: 688 };
/** Dialogs stand here. */
const MIDDLE = { x: 220, y: 0, width: 840, height: 688 };
/** A wider picture is made smaller, in pixels. */
const WIDEST = 1100;
const QUALITY = 0.8;

/** Places on the sample lake, with what the angler has noted there. */
const SPOTS = [
  { la: 48.78937, lo: 22.01222, d: 3.2, k: "vyvazka", note: "Hrb pri hrane" },
  { la: 48.78934, lo: 22.01278, d: 4.2, k: "zaber", note: "Záber 14 kg" },
];
const SWIM = { la: 48.78896, lo: 22.01248 };

const stored = {
  "qlm-ui": "adv",
  "qlm-pins": JSON.stringify(SPOTS),
  "qlm-swim": JSON.stringify(SWIM),
  // The map of the surroundings would be downloaded, and would say so.
  "qlm-xOff": "0",
};

/** The simulated boat takes its time. */
const SAILING = { timeout: 120_000 };

/** What comes and goes by itself is in no picture. */
const QUIET = "#notices, #attr, #mapDl, #autoMsg, #apToast { display: none !important }";

type Clip = { x: number; y: number; width: number; height: number };

const pictures: Partial<Record<PictureKey, string>> = {};

const service = await startService();
const browser = await startBrowser();
try {
  const page = await openLake(browser, `${service.address}/${EDITION}`);
  await mainScreen(page);
  await boatMode(page);
} finally {
  await browser.close();
  await service.stop();
}
mkdirSync("public/lib", { recursive: true });
writeFileSync(FILE, `${JSON.stringify(pictures, null, 2)}\n`);

async function openLake(browser: Browser, address: string): Promise<Page> {
  const context = await browser.newContext({
    viewport: SIZE,
    hasTouch: true,
    locale: "sk-SK",
    serviceWorkers: "block",
    geolocation: { latitude: SWIM.la, longitude: SWIM.lo, accuracy: 4 },
    permissions: ["geolocation"],
  });
  await context.route(
    (url) => url.hostname !== "localhost",
    (route, request) => {
      const body = groundTile(new URL(request.url()));
      if (!body) return route.abort();
      const headers = { "Access-Control-Allow-Origin": "*" };
      return route.fulfill({ contentType: "image/bmp", headers, body });
    },
  );
  await context.addInitScript((values) => {
    for (const [key, value] of Object.entries(values)) localStorage.setItem(key, value);
  }, stored);
  const page = await context.newPage();
  await page.goto(address);
  await page.locator("#pTrip option").first().waitFor({ state: "attached", timeout: 60_000 });
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });
  await page.waitForTimeout(3000);
  return page;
}

async function mainScreen(page: Page): Promise<void> {
  await page.locator("#pSeek").evaluate((slider: HTMLInputElement) => {
    slider.value = String(0.4 * Number(slider.max));
    slider.dispatchEvent(new Event("input", { bubbles: true }));
  });
  await page.locator("#zIn").tap();
  await take("a_main", page);

  const spots = page.locator('.frb[title="Moje miesta"]');
  await spots.tap();
  await take("c_windows", page, { x: 0, y: 90, width: 640, height: 598 });
  await spots.tap();

  await page.locator('[data-mode="slope"]').tap();
  await take("d_karty", page.locator("#mapCtl"));
  await page.locator('[data-mode="depth"]').tap();

  await page.locator("#menuBtn").tap();
  await page.locator('#drwBody > [data-ic="book-open"]').tap();
  await take("b_menu", page, { x: 560, y: 0, width: 720, height: 688 });
  await page.locator("#drwClose").tap();

  await page.locator("#b3d").tap();
  await page.waitForTimeout(3000);
  await take("h_3d", page.locator(".canvaswrap"));
  await page.locator("#b3d").tap();
}

async function boatMode(page: Page): Promise<void> {
  await page.locator("#hdrAuto").tap();
  await page.locator("#qAuto").tap();
  await page.locator(".apmore > summary").tap();
  await page.locator("#apSim").tap();
  await page.locator("#apState", { hasText: "Domov OK" }).waitFor();
  await page.locator("#qPanel").evaluate((panel) => panel.scrollTo(0, 0));
  await take("g_auto", page.locator("#qPanel"));
  await page.locator("#qAuto").tap();

  const map = page.locator("#apMap");
  await map.hover();
  for (let i = 0; i < 3; i++) await page.mouse.wheel(0, -200);
  await page.waitForTimeout(500);
  const [x, y] = await page.evaluate(({ la, lo }) => {
    const { AM } = window.__qlm;
    return AM.toS(...AM.xy(la, lo));
  }, SPOTS[0]);
  await map.tap({ position: { x, y: y - 20 } });
  await take("e_bod", page.locator("#qMap"));
  await page.waitForTimeout(500);
  await page.locator("#apMenu button").first().tap();
  await page.locator("#goL").setChecked(true);
  await page.locator("#goR").setChecked(false);
  await page.locator('[name="goEnd"][value="home"]').check({ force: true });
  await take("l_poslat", page, MIDDLE);
  await page.locator("#goSend").tap();
  await page.locator(".qdok").tap();
  // The log tells of it once the bait is out; by then the boat is on its way home.
  await page.waitForFunction(() => localStorage.getItem("qlm-feedlog")?.includes("L"), null, SAILING);

  await page.locator("#apTrips").tap();
  await take("j_vyvozy", page, MIDDLE);
  await page.locator("#sessDlg .pnlbt .pri").tap();
  await page.locator("#qAuto").tap();
  await page.locator("#apFeed").tap();
  await take("k_dennik", page, MIDDLE);
  await page.locator("#sessDlg .pnlbt .pri").tap();

  await map.hover();
  await page.mouse.wheel(0, 200);
  await page.locator("#qMapa").tap();
  await take("i_oblast", page.locator("#qMap"));
  await page.locator("#apBarOk").tap();
  await page.locator(".qdok").tap();
  await page.locator("#qProg", { hasText: /[3-9]\d %/ }).waitFor(SAILING);
  await take("f_lodka", page);
  await take("m_echo", page.locator("#qEcho"));
}

async function take(key: PictureKey, what: Page | Locator, clip?: Clip): Promise<void> {
  const isPage = "goto" in what;
  const page = isPage ? what : what.page();
  // What was just pressed shows its answer.
  await page.waitForTimeout(600);
  const options = { style: QUIET, animations: "disabled" } as const;
  const png = isPage ? await what.screenshot({ ...options, clip }) : await what.screenshot(options);
  const picture = await toWebp(page, png.toString("base64"));
  pictures[key] = picture;
  console.log(key, Math.round(picture.length / 1024), "KB");
}

/** The browser is the only encoder here. */
function toWebp(page: Page, png: string): Promise<string> {
  return page.evaluate(
    async ([png, widest, quality]) => {
      const image = new Image();
      image.src = `data:image/png;base64,${png}`;
      await image.decode();
      const canvas = document.createElement("canvas");
      const scale = Math.min(1, widest / image.width);
      canvas.width = Math.round(image.width * scale);
      canvas.height = Math.round(image.height * scale);
      const ctx = canvas.getContext("2d")!;
      ctx.imageSmoothingQuality = "high";
      ctx.drawImage(image, 0, 0, canvas.width, canvas.height);
      return canvas.toDataURL("image/webp", quality);
    },
    [png, WIDEST, QUALITY] as const,
  );
}
