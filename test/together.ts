/** One service and one browser for all journeys of a file. */

import type { Browser } from "playwright-core";
import { afterAll, beforeAll } from "vitest";
import { type Service, startBrowser, startService } from "./browser";

export let service: Service;
export let browser: Browser;

export function startTogether(settings?: Record<string, string>): void {
  beforeAll(async () => {
    [service, browser] = await Promise.all([startService(settings), startBrowser()]);
  });
  afterAll(async () => {
    await browser?.close();
    await service?.stop();
  });
}
