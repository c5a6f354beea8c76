/**
 * The journeys visit a copy of the built pages. A build that runs meanwhile would replace the files under them, and a page in
 * test mode would reload, and lose the menu that is open.
 */

import { cpSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** The folder of the copy. */
export const PAGES = process.env.PAGES!;

export default function copyPages(): () => void {
  const folder = mkdtempSync(join(tmpdir(), "pages-"));
  cpSync("dist", folder, { recursive: true });
  process.env.PAGES = folder;
  return () => rmSync(folder, { recursive: true });
}
