/** `npm start`: prepares what is missing and runs the service. With `-- --shell` the pages run as on the tablet. */

import { build } from "./prepare.mjs";

build();
process.env.SHOW_NEWEST = "1";
if (process.argv.includes("--shell")) process.env.SHELL_STANDIN = "1";
await import("../build/service.js");
