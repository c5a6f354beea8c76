/**
 * Goes through the app with the sample lake and the simulated boat, once in each language, and takes the pictures of the
 * manual on the way. Those of the main screen and of boat mode are the README's, too.
 */

import { writeFileSync } from "node:fs";
import type { Page } from "playwright-core";
import type { PictureKey } from "../../src/manual/section";
import type { Texts } from "../../src/texts";
import { cs } from "../../src/texts/cs";
import { de } from "../../src/texts/de";
import { en } from "../../src/texts/en";
import { hu } from "../../src/texts/hu";
import { sk } from "../../src/texts/sk";
import { lakeShown, startBrowser, startService } from "../../test/browser";
import { groundTile } from "./ground";

/** What the angler has noted at the two spots. */
const EDITIONS = {
  sk: { locale: "sk-SK", notes: ["Hrb pri hrane", "Záber 14 kg"] },
  en: { locale: "en-GB", notes: ["Hump at the edge", "Bite, 14 kg"] },
  cs: { locale: "cs-CZ", notes: ["Hrb u hrany", "Záběr 14 kg"] },
  hu: { locale: "hu-HU", notes: ["Púp a törésnél", "Kapás, 14 kg"] },
  de: { locale: "de-DE", notes: ["Buckel an der Kante", "Biss, 14 kg"] },
};
const tables: Record<string, Texts> = { sk, en, cs, hu, de };
type Language = keyof typeof EDITIONS;

const README = {
  a_main: "docs/lake.webp",
  f_lodka: "docs/boat-mode.webp",
};

const SIZE = { width: 1280, height: 688 };
/** Small parts of the screen are shown larger than they are. */
const DENSITY = 1.5;
/** A wider picture is made smaller, in pixels. */
const WIDEST = 1100;
const QUALITY = 0.8;
/** A part of the screen that has changed this often is taken as it is. */
const CHANGES = 4;

const HUMP = { la: 48.78937, lo: 22.01222 };
const SWIM = { la: 48.78896, lo: 22.01248 };
/** The simulated boat takes its time. */
const SAILING = { timeout: 120_000 };

/** Metres a pixel, and the middle: the lake before the boat. */
const BOAT_MAP = [0.2, SWIM.la + 0.00036, SWIM.lo] as const;

const HOUR = 3600_000;

/** The stored data of an angler who was here yesterday: two spots on the sample lake, both fed. */
function stored([hump, bite]: string[]): Record<string, string> {
  const now = Date.now();
  const spots = [
    { ...HUMP, d: 3.2, k: "vyvazka", note: hump, fed: "L", t: now - 2 * HOUR },
    { la: 48.78934, lo: 22.01278, d: 4.2, k: "zaber", note: bite, fed: "R", t: now - 20 * HOUR },
  ];
  const pins = spots.map(({ fed, t, ...pin }) => ({
    ...pin,
    go: { [fed]: true, end: "home", t, fed: [fed] },
  }));
  const feedings = spots.map(({ la, lo, d, note, fed, t }) => ({ t, k: fed, la, lo, d, note }));
  return {
    "qlm-ui": "adv",
    "qlm-pins": JSON.stringify(pins),
    "qlm-feedlog": JSON.stringify(feedings),
    "qlm-swim": JSON.stringify(SWIM),
    // With a full device the map of the surroundings isn't fetched.
    "qlm-mapdl": JSON.stringify({ full: now }),
  };
}

/** Hidden in the pictures, because it comes and goes by itself. */
const QUIET = "#notices, #attr, #mapDl, #autoMsg, #apToast { display: none !important }";

/** A part of the page, or an element on it. */
type Take = (what?: Clip | string) => Promise<void>;
type Clip = { x: number; y: number; width: number; height: number };
interface Visit {
  page: Page;
  words: Texts;
  tap(selector: string): Promise<void>;
}

/** Each way leads to what the picture shows, and back from there. */
const ways: Record<PictureKey, (visit: Visit, take: Take) => Promise<void>> = {
  async a_main({ page, tap }, take) {
    await page.locator("#pSeek").evaluate((slider: HTMLInputElement) => {
      slider.value = String(0.4 * Number(slider.max));
      slider.dispatchEvent(new Event("input", { bubbles: true }));
    });
    await tap("#zIn");
    await take();
  },

  async c_windows({ words, tap }, take) {
    const spots = `.frb[title="${words.pins.card}"]`;
    await tap(spots);
    await take({ x: 0, y: 90, width: 640, height: 598 });
    await tap(spots);
  },

  async d_karty({ tap }, take) {
    await tap('[data-mode="slope"]');
    await take("#mapCtl");
    await tap('[data-mode="depth"]');
  },

  async b_menu({ page, tap }, take) {
    await tap("#menuBtn");
    await tap('#drwBody [data-ic="book-open"] > summary');
    // An opened group comes into sight by itself.
    await page.waitForTimeout(600);
    await page.locator(".drw").evaluate((drawer) => drawer.scrollTo(0, 0));
    await take({ x: 560, y: 0, width: 720, height: 688 });
    await tap("#drwClose");
  },

  async h_3d({ page, tap }, take) {
    // Make the map large, so that all controls of the 3-D view fit.
    await tap("#mapCtl .fwx");
    await page.locator(".echosplit").hover();
    await page.mouse.down();
    await page.mouse.move(SIZE.width, 300, { steps: 5 });
    await page.mouse.up();
    await tap("#b3d");
    await page.waitForTimeout(3000);
    await take(".canvaswrap");
    await tap("#b3d");
  },

  async g_auto({ page, tap }, take) {
    await tap("#hdrAuto");
    await tap("#qAuto");
    await tap(".apmore > summary");
    await tap("#apSim");
    await page.waitForFunction(() => window.Auto.homePt && window.Auto.st?.water);
    await page.locator("#qPanel").evaluate((panel) => panel.scrollTo(0, 0));
    await take("#qPanel");
    await tap("#qAuto");
  },

  async e_bod({ page }, take) {
    await showOnBoatMap(page);
    const [x, y] = await page.evaluate(
      ({ la, lo }) => window.__qlm.AM.toS(...window.__qlm.AM.xy(la, lo)),
      HUMP,
    );
    await page.locator("#apMap").tap({ position: { x, y: y - 20 } });
    await take("#qMap");
  },

  async l_poslat({ page, tap }, take) {
    await page.locator("#apMenu button").first().tap();
    await take("#apGo");
    await tap("#goX");
  },

  async j_vyvozy({ tap }, take) {
    await tap("#apTrips");
    await take("#sessDlg");
    await tap("#sessDlg .pnlbt .pri");
  },

  async k_dennik({ tap }, take) {
    await tap("#qAuto");
    await tap("#apFeed");
    await take("#sessDlg");
    await tap("#sessDlg .pnlbt .pri");
  },

  async i_oblast({ page, tap }, take) {
    await tap("#qMapa");
    // Away from the bank, and from the home that would cover a handle.
    await page.locator("#apMap").hover();
    await page.mouse.down();
    await page.mouse.move(352, 275, { steps: 5 });
    await page.mouse.up();
    await take("#qMap");
    await tap("#apBarOk");
    await tap(".qdok");
  },

  async f_lodka({ page }, take) {
    await page.waitForFunction(() => (window.Auto.progress()?.pct ?? 0) > 40, null, SAILING);
    await take();
  },

  m_echo: (_, take) => take("#qEcho"),
};

/** The boat and what lies before it, whatever the map opens on. */
async function showOnBoatMap(page: Page): Promise<void> {
  await page.evaluate(([scale, la, lo]) => {
    const { AM } = window.__qlm;
    AM.mpp = scale;
    AM.goTo(la, lo);
  }, BOAT_MAP);
  await page.waitForTimeout(500);
}

const service = await startService();
const browser = await startBrowser();
try {
  await Promise.all((Object.keys(EDITIONS) as Language[]).map(takeAll));
} finally {
  await browser.close();
  await service.stop();
}

/** When the tour fails in one language, its pictures so far are kept, and the other languages go on. */
async function takeAll(language: Language): Promise<void> {
  const page = await newPage(language);
  const visit = { page, words: tables[language], tap: (selector: string) => page.locator(selector).tap() };
  const pictures: Partial<Record<PictureKey, string>> = {};
  let next = "start";
  try {
    await openLake(page, language);
    for (const key of Object.keys(ways) as PictureKey[]) {
      next = key;
      await ways[key](visit, async (what) => {
        pictures[key] = await pictureOf(page, what);
      });
    }
  } catch (error) {
    const seen = `build/pictures/${next}.${language}.png`;
    await page.screenshot({ path: seen }).catch(() => {});
    console.error(`No pictures in "${language}": "${next}" failed, ${seen} shows where.\n${error}`);
    process.exitCode = 1;
    return;
  }
  const file = `public/lib/navod.${language}.json`;
  const content = `${JSON.stringify(pictures, null, 2)}\n`;
  writeFileSync(file, content);
  console.log(file, Math.round(content.length / 1024), "KB");
  if (language !== "en") return;
  for (const [key, path] of Object.entries(README)) {
    writeFileSync(path, Buffer.from(pictures[key as PictureKey]!.split(",")[1], "base64"));
  }
}

async function newPage(language: Language): Promise<Page> {
  const { locale, notes } = EDITIONS[language];
  const context = await browser.newContext({
    viewport: SIZE,
    deviceScaleFactor: DENSITY,
    hasTouch: true,
    locale,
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
  }, stored(notes));
  return context.newPage();
}

async function openLake(page: Page, language: Language): Promise<void> {
  await page.goto(`${service.address}/${language}.html?test`);
  await lakeShown(page);
  await page.waitForTimeout(3000);
}

/** Takes the picture once the screen stands still, which takes time on a busy machine. The live sonar never does. */
async function pictureOf(page: Page, what?: Clip | string): Promise<string> {
  const options = { style: QUIET, animations: "disabled" } as const;
  const look = () =>
    typeof what === "string"
      ? page.locator(what).screenshot(options)
      : page.screenshot({ ...options, clip: what });
  let before = await look();
  for (let i = 0; i < CHANGES; i++) {
    await page.waitForTimeout(600);
    const now = await look();
    if (now.equals(before)) break;
    before = now;
  }
  return toWebp(page, before.toString("base64"));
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
