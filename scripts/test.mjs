/** `npm test`: installs what is missing, then checks style, types, the build, the units and the journeys. */

import { spawnSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { ensureInstalled, npm, root } from "./install.mjs";
import { ensurePrograms, missingPrograms } from "./programs.mjs";

ensureInstalled();
ensurePrograms("Chromium", "espeak-ng", "sox");
for (const name of missingPrograms("Firefox", "WebKit"))
  console.log(`${name} isn't installed here: it isn't tried.`);

let passed = 0;
let failed = 0;

check("style", () => tool("@biomejs/biome/bin/biome", "check", "--error-on-warnings", "."));
check("types", () => tool("typescript/bin/tsc", "--noEmit"));
const built = check("build", () => npm("run", "build", "--silent"));
tests("units", "unit");
if (built) tests("journeys", "journeys");
else console.log("\n── journeys: left out, they need the build");

console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;

/** Runs a part under its heading and tells how it went. */
function step(name, run) {
  console.log(`\n── ${name}`);
  const started = Date.now();
  const good = run();
  console.log(`── ${name}: ${good ? "good" : "FAILED"}, ${((Date.now() - started) / 1000).toFixed(1)} s`);
  return good;
}

function check(name, run) {
  const good = step(name, run);
  if (good) passed++;
  else failed++;
  return good;
}

/** Counts the single tests; a run that ends badly without a failed test, or without any test, counts as one. */
function tests(name, project) {
  const folder = mkdtempSync(join(tmpdir(), "tests-"));
  const report = join(folder, "report.json");
  const reporters = ["--reporter=default", "--reporter=json", `--outputFile.json=${report}`];
  const good = step(name, () => tool("vitest/vitest.mjs", "run", "--project", project, ...reporters));
  let counts = { numPassedTests: 0, numFailedTests: 0 };
  try {
    counts = JSON.parse(readFileSync(report, "utf8"));
  } catch {
    console.error("The tests gave no report.");
  }
  rmSync(folder, { recursive: true });
  passed += counts.numPassedTests;
  failed += counts.numFailedTests || (good && counts.numPassedTests ? 0 : 1);
}

/** One of the installed programs; its output goes straight to the terminal. */
function tool(path, ...words) {
  const program = join(root, "node_modules", path);
  return spawnSync(process.execPath, [program, ...words], { cwd: root, stdio: "inherit" }).status === 0;
}
