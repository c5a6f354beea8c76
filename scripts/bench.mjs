/** `npm run bench`: prepares what is missing and runs the benchmarks; with `-- engine` only the one of that name. */

import { spawnSync } from "node:child_process";
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { root } from "./install.mjs";
import { build as buildApp } from "./prepare.mjs";

const sources = readdirSync(join(root, "bench")).filter((file) => file.endsWith(".ts"));
const known = sources.map((file) => file.slice(0, -3));
const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !known.includes(name));
if (unknown.length) {
  console.error(`No benchmark "${unknown.join('", "')}". There are: ${known.join(", ")}`);
  process.exit(1);
}
const names = wanted.length ? wanted : known;

buildApp();
const { build } = await import("vite");
await build({
  root,
  configFile: false,
  publicDir: false,
  logLevel: "warn",
  build: {
    ssr: true,
    outDir: join(root, "build/bench"),
    emptyOutDir: true,
    target: "node20",
    rollupOptions: {
      input: Object.fromEntries(names.map((name) => [name, join(root, `bench/${name}.ts`)])),
    },
  },
});

// Each in a process of its own, so that none runs in the memory that another one has left behind.
let failed = false;
for (const name of names) {
  const { status } = spawnSync(process.execPath, [join(root, `build/bench/${name}.js`)], {
    stdio: "inherit",
  });
  if (status !== 0) {
    console.error(`The benchmark "${name}" failed.`);
    failed = true;
  }
}
process.exit(failed ? 1 : 0);
