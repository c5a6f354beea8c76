/** `npm run account`: the accounts of the service, also while it runs. */

import { existsSync } from "node:fs";
import { join } from "node:path";
import { ensureInstalled, root } from "./install.mjs";
import { build } from "./prepare.mjs";

ensureInstalled();
if (!existsSync(join(root, "build/account.js"))) build();
await import("../build/account.js");
