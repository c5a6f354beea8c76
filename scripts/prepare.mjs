/** Installs and builds what the other commands need, and only what is missing or outdated. Needs nothing but Node.js. */

import { spawnSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));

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
];
const BUILT = ["dist/index.html", "dist/offline.js", "build/service.js", "build/account.js"];

export function install() {
  const [major, minor] = process.versions.node.split(".").map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(`Node.js 20.19 or newer is needed, this is ${process.versions.node}.`);
  }
  if (isInstalled()) return;
  console.log("Installing packages …");
  npm("ci", "--no-audit", "--no-fund");
}

export function build() {
  install();
  if (isBuilt()) return;
  console.log("Building …");
  npm("run", "build", "--silent");
}

/** npm notes what it has installed; packages for other systems are optional and missing there. */
function isInstalled() {
  const note = join(root, "node_modules/.package-lock.json");
  if (!existsSync(note)) return false;
  const installed = packagesOf(note);
  const wanted = Object.entries(packagesOf(join(root, "package-lock.json")));
  return wanted.every(([path, { optional, version }]) => {
    return !path || optional || installed[path]?.version === version;
  });
}

const packagesOf = (path) => JSON.parse(readFileSync(path, "utf8")).packages;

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

function npm(...words) {
  // On Windows npm is a script, which only a shell can start.
  const { status } = spawnSync("npm", words, {
    cwd: root,
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (status !== 0) stop(`"npm ${words.join(" ")}" failed.`);
}

function stop(message) {
  console.error(message);
  process.exit(1);
}
