/** A new user finds the way from the first start to the first scan with what the screen says. */

import { expect, test } from "vitest";
import { acceptConsent, signIn, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether({ SHELL_STANDIN: "1" });

test("the guide leads to the first scan, over a restart, and STOP stays free", async () => {
  const { page } = await visit(browser, {
    newcomer: true,
    hasTouch: true,
    permissions: ["geolocation"],
    geolocation: { latitude: 48.2, longitude: 17.5, accuracy: 5 },
  });
  await page.goto(service.address);
  await page.locator("#lang").getByText("EN").tap();
  await signIn(page, service);
  await acceptConsent(page);
  const openMap = page.locator("#qlmHome").getByText("Bottom map").last();
  await openMap.tap();
  const guide = page.locator("#wiz");
  const press = (name: string | RegExp) => guide.getByRole("button", { name }).tap();
  const row = (text: string) => guide.locator("li.ok", { hasText: text }).waitFor();

  await page.locator("#menuBtn").tap();
  const group = page.locator("#drawer details", { has: page.locator("#wizBtn") });
  if (await page.locator("#wizBtn").isHidden()) await group.locator("summary").tap();
  await page.getByRole("button", { name: "First trip guide" }).tap();
  await row("The tablet position (GPS) is known.");
  await press(/Skip|Next/);
  await press("Close the app");
  await page.locator(".qdok").tap();
  await guide.getByText("3. Boat, home, scan").waitFor();

  await page.reload();
  await openMap.tap();
  await guide.getByText("3. Boat, home, scan").waitFor();
  await press("Open autopilot");
  // The boat lies on the shore beside the tablet.
  await page.evaluate(() => window.QLMSim.start());
  await row("The boat is connected.");
  await row("Home is set.");
  await press("Open autopilot");
  expect(await guide.isHidden()).toBe(true);
  await page.getByRole("button", { name: "Bottom map", exact: true }).tap();
  await page.locator("#apBarOk").tap();
  await page.locator(".qdok").tap();
  await row("A scan is running or done.");

  // With fewer soundings there is no scan.
  await page.waitForFunction(() => window.QLMLive.rows.length > 20);
  // The page has its STOP, too, whatever is open there; it also saves the scan.
  await page.locator("#qRec", { hasText: "STOP" }).waitFor();
  await page.locator("#qClose").tap();
  await page.locator("#liveX").tap();
  await page.locator("#menuBtn").tap();
  await page.locator("#liveStop").tap();
  await page.locator("#err", { hasText: /scan stopped and saved/i }).waitFor();
  await page.keyboard.press("Escape");
  await row("A scan is running or done.");
  await press("Done");
  expect(await guide.count()).toBe(0);

  // With the first kilometres the angler is no beginner any more.
  await page.evaluate(() => localStorage.setItem("qlm-mileage", "1200"));
  await page.locator("#uiChip", { hasText: "Simple mode" }).waitFor();
  await page.reload();
  await page.locator("#uiChip", { hasText: "Advanced mode" }).waitFor();
});
