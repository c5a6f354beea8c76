import { createHash } from "node:crypto";
import { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { surveyZip } from "../sample/survey";
import { texts } from "../service/texts";
import { enter, type Service, startBrowser, startService, type Visit, visit } from "./browser";

interface Handles {
  __qlm: Pick<typeof import("../src/scan/upload-queue"), "UpQ"> &
    Pick<typeof import("../src/scan/upload"), "srvUpload"> &
    Pick<typeof import("../src/base/scan-store"), "idbDo">;
}

/** The English page of a user who has just signed in. */
async function start(browser: Browser, service: Service, search = ""): Promise<Visit> {
  const visitor = await visit(browser, { expected: /ERR_|413/ });
  const { page } = visitor;
  await enter(page, service, search);
  return visitor;
}

async function slowDown({ context, page }: Visit, bytesPerSecond: number): Promise<void> {
  const session = await context.newCDPSession(page);
  const uplink = { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput: bytesPerSecond };
  await session.send("Network.emulateNetworkConditions", uplink);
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
  const visitor = await start(browser, service, "?test&gate");
  const { page } = visitor;
  await slowDown(visitor, 1e6);
  const sending = page.waitForRequest(/a=upload/);
  const broken = page.waitForEvent("requestfailed", (request) => request.url().includes("a=upload"));
  await page.evaluate(async (size) => {
    const { UpQ, idbDo } = (window as unknown as Handles).__qlm;
    const bytes = Uint8Array.from({ length: size }, (_, i) => (i * i) >> 3);
    await idbDo("readwrite", (store) => void store.put(new Blob([bytes]), "live:1"));
    UpQ.add("live:1", { name: "Evening", created: 1_790_000_000_000 });
  }, recording.length);
  await sending;
  const arrived = () => readdirSync(join(folder, "incoming")).length;
  await expect.poll(arrived).toBe(1);
  await page.waitForTimeout(500);
  await service.kill();
  await broken;

  service = await startService({ PORT: new URL(service.address).port }, folder);
  await slowDown(visitor, -1);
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

test("a picked file that didn't reach the account is named, and goes up when it is added again", async () => {
  const [service, browser] = await Promise.all([startService(), startBrowser()]);
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
  });
  const { page } = await start(browser, service);
  const survey = (hour: number) => ({
    name: `${hour}.zip`,
    mimeType: "application/zip",
    buffer: Buffer.from(surveyZip({ minutes: 2, start: Date.UTC(2026, 4, 17, hour) })),
  });
  const stored = () => page.evaluate(async () => (await (await fetch("api?a=list")).json()).scans.length);

  await page.route(/a=upload/, (route) => route.abort("connectionreset"), { times: 1 });
  await page.locator("#csv").setInputFiles([survey(5), survey(8)]);
  const lost = "5.zip: The scan is shown, but was not saved to your account: no connection. To save it, add";
  await page.locator("#err", { hasText: lost }).waitFor();
  expect([await page.locator("#scans .scanrow").count(), await stored()]).toEqual([2, 1]);

  await page.locator("#csv").setInputFiles([survey(5)]);
  await page.locator("#err", { hasText: /^The scan was already on the map, I added its sonar.$/ }).waitFor();
  expect(await stored()).toBe(2);
});

test("the service's reason for a refusal comes long before a slow connection has sent the file", async () => {
  const [service, browser] = await Promise.all([startService({ UPLOAD_MB: "1" }), startBrowser()]);
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
  });
  const visitor = await start(browser, service, "?test&gate");
  await slowDown(visitor, 5e4);
  const failure = await visitor.page.evaluate(() => {
    const { srvUpload } = (window as unknown as Handles).__qlm;
    return srvUpload(new Blob([new Uint8Array(4e6)]), { name: "" });
  });
  expect(failure).toBe(texts.en.errors.tooLarge);
});
