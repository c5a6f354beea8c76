/** Installs the packages that the other commands need. Runs with nothing but Node.js. */

import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));

/** Ends the program with a message when Node.js doesn't fit or the packages can't be installed. */
export function ensureInstalled() {
  const { node } = process.versions;
  const [major, minor] = node.split(".").map(Number);
  // The same as "engines" in package.json.
  if (!(major >= 24 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19))) {
    stop(`This is Node.js ${node}; needed is 20 (from 20.19), 22 (from 22.12), or 24 and newer.`);
  }
  if (isInstalled()) return;
  console.log("Installing packages …");
  if (!npm("ci", "--loglevel=error")) stop("The packages could not be installed.");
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
