/** `npm start`: prepares what is missing and runs the service. With `-- --shell` the pages run as on the tablet. */

import { build } from "./prepare.mjs";

// When a signal ends npm, only the shell between the two ends with it: the service would run on.
const { ppid } = process;
const watch = () => process.ppid === ppid || process.kill(process.pid, "SIGTERM");
if (process.env.npm_lifecycle_event) setInterval(watch, 1000).unref();

build();
process.env.SHOW_NEWEST = "1";
if (process.argv.includes("--shell")) process.env.SHELL_STANDIN = "1";
await import("../build/service.js");
