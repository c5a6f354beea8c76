import { createHash } from "node:crypto";
import { mkdtempSync, readdirSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { unzipSync, zipSync } from "fflate";
import type { Browser, CDPSession, Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { sampleSurvey } from "../sample/survey";
import { texts } from "../service/texts";
import {
  enter,
  lakeShown,
  type Service,
  startBrowser,
  startService,
  told,
  type Visit,
  visit,
} from "./browser";
import { keep, recording as recordingOf } from "./recordings";
import { browser, service, startTogether } from "./together";

startTogether();

interface Handles {
  __qlm: Pick<typeof import("../src/library/upload-queue"), "UpQ"> &
    Pick<typeof import("../src/library/upload"), "srvUpload"> &
    Pick<typeof import("../src/base/scan-store"), "idbDo">;
}

/** The English page of a user who has just signed in. */
async function start(browser: Browser, service: Service, search = ""): Promise<Visit> {
  const visitor = await visit(browser, { expected: /ERR_|413|507/ });
  const { page } = visitor;
  await enter(page, service, search);
  return visitor;
}

/** One page's network has one session: a second one wouldn't end what the first has set. */
const sessions = new WeakMap<Page, CDPSession>();

async function slowDown({ context, page }: Visit, bytesPerSecond: number): Promise<void> {
  const session = sessions.get(page) ?? (await context.newCDPSession(page));
  sessions.set(page, session);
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
  // The upload takes forty seconds, and the service is killed before.
  await slowDown(visitor, 1e5);
  const sending = page.waitForRequest(/a=upload/);
  const broken = page.waitForEvent("requestfailed", (request) => request.url().includes("a=upload"));
  await page.evaluate(async (size) => {
    const { UpQ, idbDo } = (window as unknown as Handles).__qlm;
    const bytes = Uint8Array.from({ length: size }, (_, i) => (i * i) >> 3);
    await idbDo("readwrite", (store) => void store.put(new Blob([bytes]), "live:1"));
    UpQ.add("live:1", { name: "Evening", created: 1_790_000_000_000 });
  }, recording.length);
  await sending;
  const incoming = join(folder, "incoming");
  const arrived = () => readdirSync(incoming).some((name) => statSync(join(incoming, name)).size > 0);
  await expect.poll(arrived).toBe(true);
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

const survey = (hour: number, minutes = 2) => sampleSurvey({ minutes, start: Date.UTC(2026, 4, 17, hour) });
const csv = (name: string, bytes: Uint8Array) => ({ name, mimeType: "text/csv", buffer: Buffer.from(bytes) });
const zip = (name: string, bytes: Uint8Array) => ({
  name,
  mimeType: "application/zip",
  buffer: Buffer.from(bytes),
});
const exported = (hour: number, minutes?: number) => {
  const { bathymetry, sonar } = survey(hour, minutes);
  return zip(`${hour}.zip`, zipSync({ "bathymetry.csv": bathymetry, "sonar.csv": sonar }));
};

const inAccount = (page: Page): Promise<{ id: number; size: number }[]> =>
  page.evaluate(async () => (await (await fetch("api?a=list")).json()).scans);
async function fileOf(page: Page, id: number): Promise<Uint8Array> {
  const read = async (id: number) => [
    ...new Uint8Array(await (await fetch(`api?a=file&id=${id}`)).arrayBuffer()),
  ];
  return Uint8Array.from(await page.evaluate(read, id));
}
/** Settles once the account has the file, and the device has let it go. */
async function pickAndSend(page: Page, file: ReturnType<typeof csv>): Promise<void> {
  const queued = page.waitForFunction(() => localStorage["qlm-upq"]?.includes("pick:"));
  await page.locator("#csv").setInputFiles([file]);
  await queued;
  await page.waitForFunction(() => localStorage["qlm-upq"] === "[]");
}
const saved = (page: Page) => page.locator(".toast", { hasText: "Scan saved to the cloud" }).waitFor();

test("a picked scan goes up over a weak signal while the angler works, also after the page is loaded anew", async () => {
  const visitor = await start(browser, service);
  const { page } = visitor;
  const file = exported(5, 6);
  await slowDown(visitor, 5e4);
  const sending = page.waitForRequest(/a=upload/);
  await page.locator("#csv").setInputFiles([file]);
  await lakeShown(page);
  await sending;
  await page.reload();
  const site = await visitor.context.newPage();
  const unsent = site.getByText(texts.en.unsent);
  await site.goto(`${service.address}/app?lang=en`);
  await unsent.waitFor();
  await slowDown(visitor, -1);
  await saved(page);
  expect(await inAccount(page)).toMatchObject([{ size: file.buffer.length }]);
  await site.reload();
  await unsent.waitFor({ state: "hidden" });
});

test("what the account refuses is told and stays on the device, and what has no connection goes up once there is one", async () => {
  const { context, page } = await start(browser, service);
  const before = (await inAccount(page)).length;
  await pickAndSend(page, exported(6, 1));
  const error = "The service's disk is full.";
  await page.route(/a=upload/, (route) => route.fulfill({ status: 507, json: { error } }), { times: 2 });
  await page.locator("#csv").setInputFiles([exported(6)]);
  await told(page, new RegExp(`^6.zip: The scan is shown, but was not saved to your account: ${error}$`));
  const shown = await page.locator("#scans").innerText();
  // The angler makes room: what the account has is only the beginning of this scan.
  await page.locator("#fdOpen").click();
  const beginning = page.locator(".account .myscan", { hasText: "· 1 min" });
  await beginning.getByRole("button", { name: "Delete from the server" }).click();
  await page.locator(".qdok").click();
  await beginning.waitFor({ state: "detached" });
  expect(await page.locator("#scans").innerText()).toBe(shown);

  await page.reload();
  await page.locator("#fdOpen").click();
  const refused = page.locator(".recordings .myscan", { hasText: `6.zip · 0.8 MB ${error}` });
  await refused.getByRole("button", { name: "Upload" }).click();
  await told(page, `The scan was not saved to the cloud: ${error}`);
  await refused.getByRole("button", { name: "Load", exact: true }).click();
  await lakeShown(page);
  await expect.poll(async () => (await inAccount(page)).length).toBe(before + 1);

  await context.setOffline(true);
  await page.locator("#csv").setInputFiles([exported(8), exported(9)]);
  await told(page, "There is no internet now");
  await context.setOffline(false);
  await expect.poll(async () => (await inAccount(page)).length).toBe(before + 3);
});

test("depths and sonar that are picked as two files reach the account as one scan", async () => {
  const { page } = await start(browser, service);
  const before = await inAccount(page);
  const { bathymetry, sonar } = survey(11);
  await page.locator("#csv").setInputFiles([csv("sonar.csv", sonar), csv("bathymetry.csv", bathymetry)]);
  await saved(page);
  const added = (await inAccount(page)).filter(({ id }) => !before.some((scan) => scan.id === id));
  expect(added).toHaveLength(1);
  const files = unzipSync(await fileOf(page, added[0].id));
  expect(Object.keys(files)).toEqual(["bathymetry.csv", "sonar.csv"]);
  expect(Buffer.compare(files["sonar.csv"], sonar)).toBe(0);
});

test("of a ride that is picked bit by bit the account keeps the most complete scan", async () => {
  const { page } = await start(browser, service);
  const before = await inAccount(page);
  const { bathymetry, sonar } = survey(17);
  const depths = csv("bathymetry.csv", bathymetry);
  const added = async () =>
    (await inAccount(page)).filter(({ id }) => !before.some((scan) => scan.id === id));
  const pick = async (file: typeof depths, asked: RegExp) => {
    const answered = page.waitForResponse(asked);
    await page.locator("#csv").setInputFiles([file]);
    await answered;
  };
  await pick(depths, /a=upload/);
  await expect.poll(added).toHaveLength(1);
  const [{ id: alone }] = await added();

  await pick(csv("sonar.csv", sonar), /a=delete/);
  const whole = await added();
  expect(whole).toHaveLength(1);
  expect(whole[0].id).not.toBe(alone);
  expect(Object.keys(unzipSync(await fileOf(page, whole[0].id)))).toEqual(["bathymetry.csv", "sonar.csv"]);

  await pickAndSend(page, depths);
  expect(await added()).toEqual(whole);
});

test("the backup of a recording that the account has isn't saved a second time", async () => {
  const { page } = await start(browser, service);
  const before = (await inAccount(page)).length;
  const run = recordingOf(Date.UTC(2026, 4, 17, 14), { minutes: 2 });
  // The recording begins at the bank: for half a minute the water is too shallow for a sounding.
  const [header, ...rows] = run.depths.split("\n");
  const shallow = rows.map((row, i) => (i < 30 ? row.replace(/(?<=^[\d.]+,[\d.]+,)[\d.]+/, "0.1") : row));
  await keep(page, [{ ...run, depths: [header, ...shallow].join("\n") }]);
  await page.locator("#fdOpen").click();
  await page.locator(".recordings").getByRole("button", { name: "Upload" }).click();
  await page.getByText("☁ in the cloud").waitFor();
  const [{ id }] = await inAccount(page);
  await page.locator(".recordings").getByRole("button", { name: "Load" }).click();
  await lakeShown(page);
  await pickAndSend(page, zip("qlm-sken-20260517-140000.zip", await fileOf(page, id)));
  expect(await inAccount(page)).toHaveLength(before + 1);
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
