/** What the pages find beside them in test mode. */

import { existsSync } from "node:fs";

/** The scan served as `test.zip`; null when there is none. */
export function testZip(): string | null {
  const path = process.env.TEST_ZIP;
  return path && existsSync(path) ? path : null;
}
