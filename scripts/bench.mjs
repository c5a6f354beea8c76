/** `npm run bench`: prepares what is missing and runs the benchmarks; with `-- engine` only the one of that name. */

import { spawnSync } from "node:child_process";
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { bundle } from "./bundle.mjs";
import { root } from "./install.mjs";
import { build } from "./prepare.mjs";
import { ensurePrograms } from "./programs.mjs";

const sources = readdirSync(join(root, "bench")).filter((file) => file.endsWith(".ts"));
const known = sources.map((file) => file.slice(0, -3));
const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !known.includes(name));
if (unknown.length) {
  console.error(`No benchmark "${unknown.join('", "')}". There are: ${known.join(", ")}`);
  process.exit(1);
}
const names = wanted.length ? wanted : known;

build();
ensurePrograms("Chromium");
if (names.includes("voice")) ensurePrograms("espeak-ng", "sox");
const files = Object.fromEntries(names.map((name) => [name, join(root, `bench/${name}.ts`)]));
const folder = await bundle("bench", files);

console.log(`\nReference: ${reference()} ms. Figures compare only where that is the same.`);

// Each in a process of its own, so that none runs in the memory that another one has left behind.
let failed = false;
for (const name of names) {
  const { status } = spawnSync(process.execPath, [join(folder, `${name}.js`)], {
    stdio: "inherit",
  });
  if (status !== 0) {
    console.error(`The benchmark "${name}" failed.`);
    failed = true;
  }
}
process.exit(failed ? 1 : 0);

/** How fast the machine is just now, which changes when others work on it. */
function reference() {
  const values = new Float64Array(1e6);
  const times = Array.from({ length: 5 }, () => {
    const started = performance.now();
    for (let run = 0; run < 40; run++) {
      for (let i = 0; i < values.length; i++) values[i] = values[i] / 2 + Math.sqrt(i + run);
    }
    return performance.now() - started;
  });
  return Math.min(...times).toFixed(0);
}
