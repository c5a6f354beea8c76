/** Builds what the other commands need, and only when it is missing or outdated. Needs nothing but Node.js. */

import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { ensureInstalled, npmInSilence, obstacleToWriting, root, stop } from "./install.mjs";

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

/** What the last build was made of. File times can't tell: the clock may have been wrong, and copied files keep theirs. */
const NOTE = join(root, "build/made-of.json");

export function build() {
  ensureInstalled();
  const last = existsSync(NOTE) ? readFileSync(NOTE, "utf8") : "{}";
  // The app's own settings are built into it. When the environment has none, those of the last build stay.
  const named = Object.entries(process.env).filter(([name]) => name.startsWith("VITE_"));
  const settings = named.length ? named.sort() : settingsIn(last);
  const note = JSON.stringify({ settings, sources: digestOfSources() });
  if (note === last && BUILT.every((path) => existsSync(join(root, path)))) return;
  const obstacle = obstacleToWriting();
  if (obstacle) stop(`The app can't be built. ${obstacle}`);
  console.log("Building …");
  // Forget the digest first, so that an interrupted build isn't taken for a complete one.
  if (existsSync(NOTE)) writeFileSync(NOTE, JSON.stringify({ settings }));
  Object.assign(process.env, Object.fromEntries(settings));
  if (!npmInSilence("run", "build", "--silent")) stop("The build failed.");
  writeFileSync(NOTE, note);
}

function settingsIn(note) {
  try {
    return JSON.parse(note).settings ?? [];
  } catch {
    // A power cut has left half of the file.
    return [];
  }
}

function digestOfSources() {
  const digest = createHash("sha256");
  for (const path of SOURCES.flatMap(filesIn).sort())
    digest.update(path).update(readFileSync(join(root, path)));
  return digest.digest("hex");
}

/** Tests aren't part of the build. */
function filesIn(path) {
  const found = statSync(join(root, path), { throwIfNoEntry: false });
  if (found?.isDirectory())
    return readdirSync(join(root, path)).flatMap((name) => filesIn(`${path}/${name}`));
  return found && !path.endsWith(".test.ts") ? [path] : [];
}
