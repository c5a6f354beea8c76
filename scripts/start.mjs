/** `npm start`: prepares what is missing and runs the service. With `-- --shell` the pages run as on the tablet. */

import { build } from "./prepare.mjs";

// Ended by a signal, npm takes only the shell with it that stands between them.
const { ppid } = process;
const watch = () => process.ppid === ppid || process.kill(process.pid, "SIGTERM");
if (process.env.npm_lifecycle_event) setInterval(watch, 1000).unref();

build();
process.env.SHOW_NEWEST = "1";
if (process.argv.includes("--shell")) process.env.SHELL_STANDIN = "1";
await import("../build/service.js");
