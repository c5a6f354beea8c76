/**
 * Makes the base model of the neural recogniser anew, in public/lib/tfvoice, from speech that espeak-ng synthesises. Takes
 * a quarter of an hour and three cores; it needs Debian's python3-torch.
 */

import { spawn } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { bundle } from "../bundle.mjs";
import { ensureInstalled, root } from "../install.mjs";
import { ensurePrograms } from "../programs.mjs";

const PARTS = 3;
const MINUTES = 7;
const PYTHON = "/usr/bin/python3";
/** Makes malloc keep freed memory: getting it from the system again is slow. */
const KEEP_MEMORY = {
  MALLOC_MMAP_MAX_: "0",
  MALLOC_TRIM_THRESHOLD_: "30000000000",
  MALLOC_TOP_PAD_: "500000000",
};

ensureInstalled();
ensurePrograms("espeak-ng", "sox", "PyTorch");

const programs = await bundle("voice-model", { windows: join(root, "scripts/voice-model/windows.ts") });
const folder = mkdtempSync(join(tmpdir(), "voice-model-"));
try {
  console.log("Speaking …");
  const parts = Array.from({ length: PARTS }, (_, part) =>
    run(process.execPath, join(programs, "windows.js"), folder, part, PARTS),
  );
  await Promise.all(parts);
  console.log("Learning …");
  await run(
    PYTHON,
    join(root, "scripts/voice-model/train.py"),
    folder,
    join(root, "public/lib/tfvoice"),
    MINUTES,
  );
} finally {
  rmSync(folder, { recursive: true });
}

function run(program, ...words) {
  const running = spawn(program, words.map(String), {
    stdio: "inherit",
    env: { ...process.env, ...KEEP_MEMORY },
  });
  return new Promise((resolve, reject) => {
    running.on("exit", (code) =>
      code === 0 ? resolve() : reject(new Error(`${words[0]} ended with ${code}.`)),
    );
  });
}
