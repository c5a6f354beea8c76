/** Finds the browsers that the journeys and benchmarks drive, and installs them where that is possible. */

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

export const findFirefox = () => findProgram("firefox-esr", "firefox");

/** WebKit is driven by a program that brings its browser, and needs a screen for it. */
export function findWebKit() {
  const driver = findProgram("WebKitWebDriver");
  const screen = findProgram("Xvfb");
  return driver && screen ? { driver, screen } : null;
}

/** The journeys in other engines are left out where these can't be had. */
export function ensureOtherEngines() {
  const engines = [
    ["Firefox", findFirefox, ["firefox-esr"]],
    ["WebKit", findWebKit, ["webkit2gtk-driver", "xvfb"]],
  ];
  const missing = engines.filter(([, find]) => !find());
  if (missing.length) installPackages(...missing.flatMap(([, , packages]) => packages));
  for (const [name, find] of missing)
    if (!find()) console.log(`${name} isn't installed here: it isn't tried.`);
}
