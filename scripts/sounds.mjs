/** The programs that speak and make noise for the tests and benchmarks of voice control. */

import { findProgram, installPackages } from "./packages.mjs";

const PROGRAMS = ["espeak-ng", "sox"];

const areThere = () => PROGRAMS.every((name) => findProgram(name));

export function ensureSounds() {
  if (!areThere()) installPackages(...PROGRAMS);
  if (areThere()) return;
  console.error(`The tests of voice control need these programs: ${PROGRAMS.join(", ")}.`);
  process.exit(1);
}
