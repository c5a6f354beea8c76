/** The app in the engines that the other journeys don't drive, one of them that of every iPad. */

import { mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, test } from "vitest";
import { findFirefox, findWebKit } from "../scripts/browser.mjs";
import { type Service, startService } from "./browser";
import { PAGES } from "./built-pages";
import { Engine } from "./engines";

declare global {
  interface Window {
    errors: string[];
  }
}

/**
 * Looked up once on loading; a browser that isn't found makes its test skip, not fail.
 */
const isInstalled = { Firefox: findFirefox() !== null, WebKit: findWebKit() !== null };
const SAMPLES = 10;

let pages: string;
let service: Service;

beforeAll(async () => {
  pages = mkdtempSync(join(tmpdir(), "pages-"));
  // Links to the built pages, so that one page can differ here while the build stays as it is.
  for (const name of readdirSync(PAGES)) symlinkSync(join(PAGES, name), join(pages, name));
  const page = readFileSync(join(PAGES, "en.html"), "utf8");
  // The link has to go first: writing through it would change the built page itself.
  rmSync(join(pages, "en.html"));
  // The function travels as its source text, so begin can't use imports or constants of this
  // module. Being a replacement string, its text must also hold no pattern such as "$&".
  writeFileSync(join(pages, "en.html"), page.replace("<head>", `<head><script>(${begin})()</script>`));
  service = await startService({ PAGES: pages });
});

afterAll(async () => {
  // The service may be undefined if the preparation failed. It stops before its folder is removed.
  await service?.stop();
  rmSync(pages, { recursive: true });
});

/** Runs in the page before everything else. */
function begin(): void {
  Object.assign(localStorage, { "qlm-home-skip": "1", "qlm-ui": "adv" });
  window.errors = [];
  // Errors are kept as text, since an Error object would lose its message on the way from the page
  // to the test.
  const note = (error: unknown) =>
    window.errors.push(error instanceof Error ? `${error}\n${error.stack}` : `${error}`);
  // For a script of another origin the browser hides the error object, and only the message is
  // left.
  window.addEventListener("error", ({ error, message }) => note(error ?? message));
  window.addEventListener("unhandledrejection", ({ reason }) => note(reason));
  // A step of the start that fails leaves the others running.
  const { warn } = console;
  console.warn = (...words) => {
    if (String(words[0]).startsWith("start:")) words.forEach(note);
    warn(...words);
  };
}

/**
 * A missing element gives false, not an error, so Engine.until goes on asking until it appears.
 */
const isShown = (selector: string, text = "") => {
  const element = document.querySelector(selector);
  return element?.checkVisibility() === true && element.textContent.includes(text);
};

/** A browser without graphics says that it can't draw the 3-D view. */
const isDrawn = () =>
  document.querySelector("#lv3dLegA")!.checkVisibility() ||
  document.querySelector("#lv3dMsg")!.textContent.includes("cannot draw");

/** The window itself changes its height on the way to full screen and back. */
const fillWindow = (height: number) => {
  const { bottom } = document.querySelector("#mapCtl")!.getBoundingClientRect();
  const margin = Number.parseFloat(getComputedStyle(document.body).paddingBottom);
  // With a height of 700 and a padding of 12, the controls must end between 685 and 691.
  return !document.fullscreenElement && innerHeight === height && Math.abs(bottom + margin - height) < 3;
};

test.concurrent.for(["Firefox", "WebKit"] as const)(
  "%s shows the lake, and records what a boat measures",
  async (name, { skip, expect }) => {
    // Skips before a browser is started, so there is nothing to close.
    skip(!isInstalled[name], `${name} isn't installed here.`);
    const engine = await Engine.start(name);
    try {
      await engine.open(`${service.address}/en.html?test`);
      await engine.until("the lake's figures are there", isShown, "#stats div");
      await engine.until("the map is free", () => !document.querySelector("#loadDlg[open]"));

      // Measured before full screen, as the height the window must come back to.
      const height = await engine.run(() => innerHeight);
      await engine.until("map and controls fill the window", fillWindow, height);
      await engine.click("#zFull");
      await engine.until("the map is shown alone", () => document.fullscreenElement !== null);
      await engine.run(() => document.exitFullscreen());
      await engine.until("map and controls fill the window again", fillWindow, height);

      // In full screen it lies over the map.
      await engine.click(".top #hdrAuto");
      await engine.click("#qAuto");
      await engine.click(".apmore > summary");
      await engine.click("#apSim");
      await engine.until("the boat lies in the water", isShown, "#apState", "In water");
      await engine.click("#autoClose");
      await engine.click("#qRec");
      // SAMPLES is handed over as an argument because the function runs in the page, where this
      // module's constants don't exist.
      await engine.until("it measures", (least) => window.QLMLive.rows.length > least, SAMPLES);
      await engine.click("#lv3dBtn");
      await engine.until("the bottom is drawn, or why it isn't", isDrawn);
      await engine.click("#lv3dBtn");
      // The first match in the page is clicked; #qStop counts only while it isn't hidden.
      await engine.click("#qStop:not([hidden]), #qRec");
      // The comparison heeds capitals, and "imul" fits both "Simul" and "simul".
      await engine.until("the recording is kept", isShown, "#notices", "imul");
      await engine.click("#qClose");

      await engine.click("#fdOpen");
      await engine.until("the recording is listed", isShown, "#fdBody", "simul");
      // Read last, so that errors from any step since the page loaded count.
      expect(await engine.run(() => window.errors)).toEqual([]);
    } finally {
      await engine.close();
    }
  },
);
