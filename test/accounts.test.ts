import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { enter, type Service, signIn, startBrowser, startService, visit } from "./browser";

const friend = { email: "friend@veldorka.sk", password: "long enough", name: "Friend" };

const signOut = async (page: Page) => {
  // Its end isn't awaited: the page is gone by then.
  await page.evaluate(() => void window.QLMLogout?.());
  await page.waitForURL(/index\.html/);
};

const spots = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem("qlm-pins") ?? "[]").length);

test("two anglers take turns on one tablet, and both find their spots again", async () => {
  const service = await startService({ SHELL_STANDIN: "1" });
  const browser = await startBrowser();
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
  });
  const registration = await fetch(`${service.address}/auth?mode=register`, {
    method: "POST",
    body: JSON.stringify(friend),
  });
  expect(registration.ok).toBe(true);
  const guest: Service = { ...service, admin: friend };

  const { context, page } = await visit(browser);
  await enter(page, service);
  await page.evaluate(() => {
    const pins = Array.from({ length: 2000 }, (_, i) => ({ la: 48 + i / 1e5, lo: 17, d: 2, s: "s1" }));
    localStorage.setItem("qlm-pins", JSON.stringify(pins));
    // The browser keeps five million characters: there is no space for a second copy of the spots.
    const used = Object.entries(localStorage).flat().join("").length;
    localStorage.setItem("other", "x".repeat(5 * 1024 * 1024 - used - 1000));
  });
  await signOut(page);

  const disk = await context.newCDPSession(page);
  const { origin } = new URL(service.address);
  await disk.send("Storage.overrideQuotaForOrigin", { origin, quotaSize: 1 });
  await signIn(page, guest);
  await page.getByText("The storage of this device is full").waitFor();
  expect(await spots(page)).toBe(2000);

  await disk.send("Storage.overrideQuotaForOrigin", { origin });
  await signIn(page, guest);
  await page.waitForURL(/en\.html/);
  expect(await spots(page)).toBe(0);

  await signOut(page);
  await signIn(page, service);
  await page.waitForURL(/en\.html/);
  expect(await spots(page)).toBe(2000);
});
