/** `npm run pictures`: takes the manual's pictures anew, from the app's own screens. They are part of the next build. */

import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { bundle } from "./bundle.mjs";
import { root } from "./install.mjs";
import { build } from "./prepare.mjs";
import { ensurePrograms } from "./programs.mjs";

build();
ensurePrograms("Chromium");
const folder = await bundle("pictures", { manual: join(root, "scripts/pictures/manual.ts") });
await import(pathToFileURL(join(folder, "manual.js")).href);
