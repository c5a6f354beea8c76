/** Installs the packages that the other commands need. Runs with nothing but Node.js. */

import { spawnSync } from "node:child_process";
import { accessSync, constants, existsSync, mkdtempSync, readFileSync, rmSync, statfsSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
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
  const obstacle = obstacleToWriting() ?? obstacleToFetching();
  if (obstacle) stop(`The packages can't be installed. ${obstacle}`);
  console.log("Installing packages …");
  if (!install()) stop("The packages could not be installed.");
}

/** npm's cache lies in the home folder. The user of a service may have none, or one that can't be written. */
function install() {
  if (hasHome()) return npm("ci", "--loglevel=error");
  const cache = mkdtempSync(join(tmpdir(), "packages-"));
  const isDone = npm("ci", "--loglevel=error", `--cache=${cache}`);
  rmSync(cache, { recursive: true, force: true });
  return isDone;
}

function hasHome() {
  try {
    const kept = join(homedir(), ".npm");
    accessSync(existsSync(kept) ? kept : homedir(), constants.W_OK);
    return true;
  } catch {
    return false;
  }
}

/** Disk space for the packages and the built app, in megabytes. */
const SPACE = 500;

export function obstacleToWriting() {
  // Files that were made by a start as another user can't be written.
  for (const name of ["", "node_modules", "dist", "build"]) {
    const folder = join(root, name);
    try {
      if (existsSync(folder)) accessSync(folder, constants.W_OK);
    } catch (error) {
      return `The folder ${folder} can't be written (${error.code}). Does it belong to another user?`;
    }
  }
  // On a full disk npm leaves out parts of the packages and calls that a success.
  const { bavail, bsize } = statfsSync(root);
  const free = Math.floor((bavail * bsize) / 1e6);
  if (free >= SPACE || existsSync(join(root, "node_modules"))) return null;
  return `Packages and app need ${SPACE} MB on the disk, and ${free} are free.`;
}

/** Without a connection the installation would try on for minutes, and end without naming the reason. */
function obstacleToFetching() {
  const limits = ["--fetch-retries=1", "--fetch-retry-mintimeout=1000", "--fetch-timeout=10000"];
  const { stdout } = runNpm(["ping", "--json", ...limits], "pipe");
  const { error } = JSON.parse(stdout || "{}");
  // A registry that refuses to answer, as with E404, has been reached.
  if (!error || /^E\d/.test(error.code)) return null;
  return `npm's registry can't be reached: ${error.summary}\nBehind a proxy, HTTPS_PROXY must hold its address.`;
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
export const npm = (...words) => runNpm(words, "inherit").status === 0;

/** The same, but prints the output only when the command fails. */
export function npmInSilence(...words) {
  const { status, stdout, stderr } = runNpm(words, "pipe");
  if (status !== 0) console.error(`${stdout}${stderr}`);
  return status === 0;
}

function runNpm(words, stdio) {
  // On Windows npm is a script, which only a shell can start.
  const shell = process.platform === "win32";
  return spawnSync("npm", words, { cwd: root, stdio, shell, encoding: "utf8" });
}

export function stop(message) {
  console.error(message);
  process.exit(1);
}
