import { createHash } from "node:crypto";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { acceptConsent, signIn, startBrowser, startService, visit } from "./browser";

interface Handles {
  __qlm: Pick<typeof import("../src/scan/upload-queue"), "UpQ"> &
    Pick<typeof import("../src/base/scan-store"), "idbDo">;
}

const recording = Buffer.from(Uint8Array.from({ length: 4e6 }, (_, i) => (i * i) >> 3));

test("a recording goes up whole although the service is killed on the way", async () => {
  const folder = mkdtempSync(join(tmpdir(), "upload-"));
  let service = await startService({}, folder);
  const browser = await startBrowser();
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
    rmSync(folder, { recursive: true });
  });
  const { context, page } = await visit(browser, { expected: /ERR_/ });
  await page.goto(`${service.address}/index.html`);
  await signIn(page, service);
  await page.waitForURL(/sk\.html/);
  await page.goto(`${service.address}/en.html?test&gate`);
  await acceptConsent(page);

  const session = await context.newCDPSession(page);
  const slow = { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput: 1e6 };
  await session.send("Network.emulateNetworkConditions", slow);
  const sending = page.waitForRequest(/a=upload/);
  const broken = page.waitForEvent("requestfailed", (request) => request.url().includes("a=upload"));
  await page.evaluate(async (size) => {
    const { UpQ, idbDo } = (window as unknown as Handles).__qlm;
    const bytes = Uint8Array.from({ length: size }, (_, i) => (i * i) >> 3);
    await idbDo("readwrite", (store) => void store.put(new Blob([bytes]), "live:1"));
    UpQ.add("live:1", { name: "Evening", created: 1_790_000_000_000 });
  }, recording.length);
  await sending;
  await page.waitForTimeout(500);
  await service.kill();
  await broken;

  service = await startService({ PORT: new URL(service.address).port }, folder);
  const sent = page.waitForResponse(/a=upload/);
  await page.reload();
  expect((await sent).ok()).toBe(true);
  const stored = await page.evaluate(async () => {
    const { scans } = await (await fetch("api?a=list")).json();
    const file = await (await fetch(`api?a=file&id=${encodeURIComponent(scans[0].id)}`)).arrayBuffer();
    const digest = new Uint8Array(await crypto.subtle.digest("SHA-256", file));
    return { names: scans.map(({ name }: { name: string }) => name), digest: [...digest] };
  });
  expect(stored.names).toEqual(["Evening"]);
  expect(Buffer.from(stored.digest)).toEqual(createHash("sha256").update(recording).digest());
});
