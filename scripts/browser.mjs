/** Finds the Chromium that the journeys and benchmarks drive, and installs it where that is possible. */

import { findProgram, installPackages } from "./packages.mjs";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "chrome.exe"];

/** Path of the browser: the setting CHROMIUM, else the first one on the PATH. */
export const findChromium = () => process.env.CHROMIUM ?? findProgram(...NAMES);

export function ensureChromium() {
  if (!findChromium()) installPackages("chromium");
  if (findChromium()) return;
  console.error('The browser tests need Chromium: install it, or name its path in the setting "CHROMIUM".');
  process.exit(1);
}
