/**
 * The journeys visit a copy of the built pages. Whoever builds the app meanwhile would pull the files from under them, and a
 * page of the test mode loads itself anew then: the menu that was open on it is gone.
 */

import { cpSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Where a journey finds them. */
export const PAGES = process.env.PAGES!;

export default function copyPages(): () => void {
  const folder = mkdtempSync(join(tmpdir(), "pages-"));
  cpSync("dist", folder, { recursive: true });
  process.env.PAGES = folder;
  return () => rmSync(folder, { recursive: true });
}
