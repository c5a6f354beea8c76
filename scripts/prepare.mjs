/** Builds what the other commands need, and only when it is missing or outdated. Needs nothing but Node.js. */

import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { ensureInstalled, npm, obstacleToWriting, root, stop } from "./install.mjs";

const SOURCES = [
  "src",
  "pages",
  "public",
  "service",
  "sample",
  "shell",
  "package-lock.json",
  "vite.config.ts",
  "vite.service.config.ts",
  "vite.shell.config.ts",
];
const BUILT = [
  "dist/index.html",
  "dist/offline.js",
  "build/service.js",
  "build/account.js",
  "build/shell.js",
];

/** The app's own settings are built into it; this file keeps those of the last build. */
const BUILT_IN = join(root, "build/settings.txt");

export function build() {
  ensureInstalled();
  const settings = Object.entries(process.env)
    .filter(([name]) => name.startsWith("VITE_"))
    .map((setting) => setting.join("="))
    .sort()
    .join("\n");
  if (isBuilt() && (!settings || settings === builtIn())) return;
  const obstacle = obstacleToWriting();
  if (obstacle) stop(`The app can't be built. ${obstacle}`);
  console.log("Building …");
  if (!npm("run", "build", "--silent")) stop("The build failed.");
  writeFileSync(BUILT_IN, settings);
}

const builtIn = () => (existsSync(BUILT_IN) ? readFileSync(BUILT_IN, "utf8") : "");

function isBuilt() {
  const built = BUILT.map((path) => join(root, path));
  if (!built.every(existsSync)) return false;
  const oldest = Math.min(...built.map((path) => statSync(path).mtimeMs));
  return SOURCES.every((path) => newestIn(join(root, path)) < oldest);
}

/** Tests aren't part of the build. A folder counts too: its time changes when a file in it is removed. */
function newestIn(path) {
  if (!existsSync(path) || path.endsWith(".test.ts")) return 0;
  const found = statSync(path);
  if (!found.isDirectory()) return found.mtimeMs;
  return Math.max(found.mtimeMs, ...readdirSync(path).map((name) => newestIn(join(path, name))));
}
