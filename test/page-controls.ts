/** Brings the scripts of `test/page` into a page. */

import { fileURLToPath } from "node:url";
import type { JSHandle, Page } from "playwright-core";
import { build, type Rollup } from "vite";

export type PageControls = typeof import("./page/index");

let script: Promise<string> | undefined;

export async function readControls(page: Page): Promise<JSHandle<PageControls>> {
  // The promise is stored before the bundle is ready, so pages that ask at the same time share one
  // build.
  script ??= bundle();
  // The bundle declares `controls`, and the expression after it makes that object the value which
  // the handle points to.
  return page.evaluateHandle<PageControls>(`${await script}; controls`);
}

async function bundle(): Promise<string> {
  const entry = fileURLToPath(new URL("page/index.ts", import.meta.url));
  const [{ output }] = (await build({
    configFile: false,
    logLevel: "warn",
    build: { write: false, minify: false, lib: { entry, formats: ["iife"], name: "controls" } },
  })) as Rollup.RollupOutput[];
  return output[0].code;
}
