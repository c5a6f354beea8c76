/** Makes programs for Node.js out of TypeScript files, with everything that they import. */

import { join } from "node:path";
import { root } from "./install.mjs";

/** The files by name. Gives the folder that the programs are in afterwards. */
export async function bundle(name, files) {
  const { build } = await import("vite");
  const folder = join(root, "build", name);
  await build({
    root,
    configFile: false,
    publicDir: false,
    logLevel: "warn",
    build: {
      ssr: true,
      outDir: folder,
      emptyOutDir: true,
      target: "node20",
      rollupOptions: { input: files },
    },
  });
  return folder;
}
