/** Finds the browsers that the journeys and benchmarks drive. */

import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

/** Path of the first of these programs that is installed. */
export function findProgram(...names) {
  const folders = (process.env.PATH ?? "").split(delimiter);
  const paths = names.flatMap((name) => folders.map((folder) => join(folder, name)));
  return paths.find(existsSync) ?? null;
}

/** The first one has no windows, toolbars and extensions: the journeys start many of them. */
const CHROMIUM = [
  "chromium-headless-shell",
  "chromium",
  "chromium-browser",
  "google-chrome-stable",
  "google-chrome",
  "chrome.exe",
];

/** Path of the browser: the setting CHROMIUM, else the first one on the PATH. */
export const findChromium = () => process.env.CHROMIUM ?? findProgram(...CHROMIUM);

export const findFirefox = () => findProgram("firefox-esr", "firefox");

/** WebKit is driven by a program that brings its browser, and needs a screen for it. */
export function findWebKit() {
  const driver = findProgram("WebKitWebDriver");
  const screen = findProgram("Xvfb");
  return driver && screen ? { driver, screen } : null;
}
