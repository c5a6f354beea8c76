/*
 * Deletes all data through the page's menu while a loop keeps writing to IndexedDB, then compares
 * what is left in localStorage, IndexedDB and the caches. Some of the entries planted beforehand
 * must go and others must stay. The question is opened twice: first dismissed, then confirmed.
 */
import { expect, test } from "vitest";
import { acceptConsent, nextPress, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

test("deleting all data leaves the sign-in and the unsent withdrawal, also while a recording is saved", async () => {
  const { page } = await visit(browser, { hasTouch: true, newcomer: true });
  await page.goto(`${service.address}/en.html?test&gate`);
  await acceptConsent(page);
  await page.evaluate(async () => {
    const keys = ["qlm-token", "qlm-user", "qlm-owner", "qlm-pins", "other"];
    for (const key of keys) localStorage.setItem(key, "[]");
    await Promise.all(["qlm-podklad", "qlm-app-pages"].map((name) => caches.open(name)));
    // A recorder that keeps saving until the page is gone.
    const { idbDo } = window.__qlm;
    // Each call schedules the next even if its write failed, so saving goes on while the database
    // is being deleted. The key stays the same, so the 2 MB are overwritten and don't pile up.
    const save = async () => {
      await idbDo("readwrite", (store) => void store.put(new Uint8Array(2e6), "live:1")).catch(() => {});
      setTimeout(save);
    };
    await save();
    await save();
  });

  await page.locator("#menuBtn").click();
  await page.locator('summary:has-text("App and account")').click();
  await page.locator("#lgOpen").scrollIntoViewIfNeeded();
  await nextPress(page);
  await page.locator("#lgOpen").click();
  const deletion = page.getByRole("button", { name: "Delete all data on the device" });
  await deletion.click();
  await page.locator(".qdlg:not(.unread)").waitFor();
  // Measured for a tap by coordinates, since a locator's own tap would wait until nothing covers
  // the button.
  const close = await page.getByText("Close", { exact: true }).boundingBox();
  // A tap beside the question ends it, and doesn't reach the button under the finger.
  await page.touchscreen.tap(close!.x + close!.width / 2, close!.y + close!.height / 2);
  await page.locator(".qdlg").waitFor({ state: "detached" });
  await deletion.click();
  await page.locator(".qdok").click();

  await page.getByText("Before using the app").waitFor();
  // Read only once the consent question is back. Of the planted entries, "qlm-pins" and the cache
  // "qlm-podklad" must be gone.
  const left = await page.evaluate(async () => ({
    keys: Object.keys(localStorage).sort(),
    databases: await indexedDB.databases(),
    tiles: await caches.has("qlm-podklad"),
    pages: await caches.has("qlm-app-pages"),
    last: JSON.parse(localStorage.getItem("qlm-consent-q") ?? "[]").at(-1)?.action,
  }));
  expect(left).toEqual({
    keys: ["other", "qlm-consent-q", "qlm-owner", "qlm-token", "qlm-user"],
    databases: [],
    tiles: false,
    pages: true,
    last: "withdraw",
  });
});
