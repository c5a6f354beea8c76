/** `npm test`: installs what is missing, then checks style, types, the build, the units and the journeys. */

import { spawnSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { ensureChromium } from "./browser.mjs";
import { install, root } from "./prepare.mjs";

install();
ensureChromium();

let passed = 0;
let failed = 0;

/** Runs one of the project's tools; its output goes straight to the terminal. */
function step(name, tool, ...words) {
  console.log(`\n── ${name}`);
  const started = Date.now();
  const path = join(root, "node_modules", tool);
  const { status } = spawnSync(process.execPath, [path, ...words], { cwd: root, stdio: "inherit" });
  console.log(
    `── ${name}: ${status === 0 ? "good" : "FAILED"}, ${((Date.now() - started) / 1000).toFixed(1)} s`,
  );
  return status === 0;
}

function check(...step_) {
  if (step(...step_)) passed++;
  else failed++;
}

/** Counts the single tests; a run that ends badly without a failed test counts as one. */
function tests(name, project) {
  const folder = mkdtempSync(join(tmpdir(), "tests-"));
  const report = join(folder, "report.json");
  const words = [
    "run",
    "--project",
    project,
    "--reporter=default",
    "--reporter=json",
    `--outputFile.json=${report}`,
  ];
  const good = step(name, "vitest/vitest.mjs", ...words);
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

check("style", "@biomejs/biome/bin/biome", "check", "--error-on-warnings", ".");
check("types", "typescript/bin/tsc", "--noEmit");
const built =
  step("build of the app", "vite/bin/vite.js", "build", "--logLevel", "warn") &&
  step(
    "build of the service",
    "vite/bin/vite.js",
    "build",
    "--config",
    "vite.service.config.ts",
    "--logLevel",
    "warn",
  );
if (built) passed++;
else failed++;
tests("units", "unit");
if (built) tests("journeys", "journeys");

console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);
