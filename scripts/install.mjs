/** Installs the packages that the other commands need. Runs with nothing but Node.js. */

import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));

/** Ends the program with a message when Node.js is too old or the packages can't be installed. */
export function ensureInstalled() {
  const [major, minor] = process.versions.node.split(".").map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stop(`Node.js 20.19 or newer is needed, this is ${process.versions.node}.`);
  }
  if (isInstalled()) return;
  console.log("Installing packages …");
  if (!npm("ci", "--no-audit", "--no-fund")) stop("The packages could not be installed.");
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

/** Whether the command went well; its output goes straight to the terminal. */
export function npm(...words) {
  // On Windows npm is a script, which only a shell can start.
  const shell = process.platform === "win32";
  return spawnSync("npm", words, { cwd: root, stdio: "inherit", shell }).status === 0;
}

export function stop(message) {
  console.error(message);
  process.exit(1);
}
