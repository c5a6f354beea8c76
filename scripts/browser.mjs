/** Finds the Chromium that the journeys and benchmarks drive, and installs it where that is possible. */

import { findProgram, installPackages } from "./packages.mjs";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "chrome.exe"];

/** Path of the browser: the setting CHROMIUM, else the first one on the PATH. */
export const findChromium = () => process.env.CHROMIUM ?? findProgram(...NAMES);

/** The same browser without its windows, toolbars and extensions: the journeys start many of them. */
const WITHOUT_WINDOWS = "chromium-headless-shell";

/** Path of the browser for the journeys. Where there is none without windows, the usual one does it as well. */
export const findJourneysChromium = () =>
  process.env.CHROMIUM ?? findProgram(WITHOUT_WINDOWS) ?? findChromium();

export function ensureJourneysChromium() {
  // Both are of one version: one alone could take the other's place.
  if (!process.env.CHROMIUM && !findProgram(WITHOUT_WINDOWS)) installPackages("chromium", WITHOUT_WINDOWS);
  ensureChromium();
}

export function ensureChromium() {
  if (!findChromium()) installPackages("chromium");
  if (findChromium()) return;
  console.error('The browser tests need Chromium: install it, or name its path in the setting "CHROMIUM".');
  process.exit(1);
}
