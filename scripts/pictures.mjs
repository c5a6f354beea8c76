/** `npm run pictures`: takes the pictures of the manual and the README anew, from the app's own screens. */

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
