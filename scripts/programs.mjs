/** The programs that tests and benchmarks need beside Node.js. As root on Debian the missing ones are installed. */

import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { findChromium, findFirefox, findProgram, findWebKit } from "./browser.mjs";
import { stop } from "./install.mjs";

/** How each is found, and the Debian packages that bring it. */
const PROGRAMS = {
  Chromium: [findChromium, "chromium-headless-shell"],
  "espeak-ng": [() => findProgram("espeak-ng"), "espeak-ng"],
  sox: [() => findProgram("sox"), "sox"],
  Firefox: [findFirefox, "firefox-esr"],
  WebKit: [findWebKit, "webkit2gtk-driver", "xvfb"],
  PyTorch: [() => existsSync("/usr/lib/python3/dist-packages/torch"), "python3-torch", "python3-numpy"],
};

/** Those of these programs that are missing and can't be installed. */
export function missingPrograms(...names) {
  const missing = () => names.filter((name) => !PROGRAMS[name][0]());
  const packages = missing().flatMap((name) => PROGRAMS[name].slice(1));
  if (packages.length && existsSync("/etc/debian_version") && process.getuid() === 0) {
    console.log(`Installing ${packages.join(", ")} …`);
    apt("update");
    apt("install", "-y", "--no-install-recommends", ...packages);
  }
  return missing();
}

export function ensurePrograms(...names) {
  const missing = missingPrograms(...names);
  if (missing.length) stop(`Please install what is missing here: ${missing.join(", ")}.`);
}

function apt(...words) {
  spawnSync("apt-get", ["-qq", ...words], {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
  });
}
