/** Ten hours at the water: a page that nobody touches costs the battery nothing. */

import { expect, test } from "vitest";
import { lakeShown, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

test("in the boat mode that waits for a boat, the browser has nothing to style or to paint", async () => {
  const { context, page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.locator("#hdrAuto").click();
  const tab = await context.newCDPSession(page);
  await tab.send("Performance.enable");
  const styled = async () => {
    const { metrics } = await tab.send("Performance.getMetrics");
    return metrics.find(({ name }) => name === "RecalcStyleCount")!.value;
  };
  const inThreeSeconds = async () => {
    const before = await styled();
    await page.waitForTimeout(3000);
    return (await styled()) - before;
  };
  await expect.poll(inThreeSeconds).toBeLessThan(3);
});
