/** A session that has ended: the angler hears of it, goes on with his work, and nothing of it is missing after the next sign-in. */

import { rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { surveyZip } from "../sample/survey";
import { enter, lakeShown, signIn, visit } from "./browser";
import { keep, recording } from "./recordings";
import { browser, service, startTogether } from "./together";

startTogether();

/** Ends the session on the service, as a change of the password does. */
async function endSession(page: Page): Promise<void> {
  const token = await page.evaluate(() => localStorage.getItem("qlm-token") ?? "");
  const answer = await fetch(`${service.address}/token?a=logout`, {
    method: "POST",
    headers: { "X-QLM-Token": token },
  });
  expect(answer.ok).toBe(true);
}

const kept = (page: Page) =>
  page.evaluate(async () => {
    const ask = async (what: string) => (await fetch(`api?a=${what}`)).json();
    const [{ pins }, { scans }] = await Promise.all([ask("state"), ask("list")]);
    return [pins?.length ?? 0, scans.length];
  });

test("in a browser the map goes on working, and what was added meanwhile reaches the account", async () => {
  const scan = join(tmpdir(), `signed-out-${process.pid}.zip`);
  writeFileSync(scan, surveyZip({ minutes: 3, start: Date.UTC(2026, 5, 1, 5) }));
  onTestFinished(() => rmSync(scan));
  const { page } = await visit(browser, { expected: /401/ });
  await enter(page, service);
  await keep(page, [recording(Date.UTC(2026, 5, 2, 5))]);
  await page.locator("#fdOpen").click();
  const upload = page.locator(".recordings").getByRole("button", { name: "Upload" });
  await upload.waitFor();
  await endSession(page);
  await upload.click();
  await page.locator("#fdBody a", { hasText: "Log in" }).waitFor();
  const told = page.locator("#notices p", { hasText: "Your sign-in has ended." }).first();
  await told.waitFor();
  expect(await page.getByText(/internet now|only with internet/).count()).toBe(0);

  await page.reload();
  await told.waitFor();

  await page.locator("#zCoord").click();
  await page.locator(".qdin").fill("48.789100, 22.012000");
  await page.locator(".qdok").click();
  await page.locator("#csv").setInputFiles(scan);
  await lakeShown(page);
  await told.waitFor();
  await page.locator("#fdOpen").click();
  await page.locator("#fdBody", { hasText: "goes into your account once you sign in again" }).waitFor();
  await page.locator("#fdBody a", { hasText: "Log in" }).click();

  await page.getByText("everything on this device is still there").waitFor();
  await signIn(page, service);
  await page.waitForURL(/en\.html/);
  await expect.poll(() => kept(page)).toEqual([1, 2]);
});

test("after the session has ended, loading a scan leads to the sign-in, and to nothing else", async () => {
  const { page } = await visit(browser, { expected: /401/ });
  await enter(page, service);
  await keep(page, [recording(Date.UTC(2026, 5, 3, 5))]);
  await page.locator("#fdOpen").click();
  await page.locator(".recordings").getByRole("button", { name: "Upload" }).click();
  const load = page.locator(".account .myscan").getByRole("button", { name: "Load" }).first();
  await load.waitFor();
  await endSession(page);
  await load.click();
  await page.locator("#notices a", { hasText: "Log in" }).waitFor();
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });
  expect(await page.locator("#notices").innerText()).toMatch(/^Your sign-in has ended\.[^\n]*\s+Log in\s*$/);
});

test("after the session has ended, asking for approval leads to the sign-in, too", async () => {
  const admin = { email: "waits@lake.example", password: "long enough" };
  await fetch(`${service.address}/auth?mode=register`, { method: "POST", body: JSON.stringify(admin) });
  const { page } = await visit(browser, { expected: /401/ });
  await enter(page, { ...service, admin });
  await page.locator("#fdOpen").click();
  await page.locator("#accReq").waitFor();
  await endSession(page);
  await page.locator("#accReq").click();
  await page.locator("#accReq").waitFor({ state: "detached" });
  expect(await page.locator("#fdBody").innerText()).toMatch(/^Your sign-in has ended\.[^\n]*\s+Log in\s*$/);
});

test("a tablet leads to the sign-in, which says why", async () => {
  const { context, page } = await visit(browser, { expected: /401/ });
  await context.addInitScript({ path: "build/shell.js" });
  await enter(page, service);
  await endSession(page);
  await page.reload().catch(() => "It is on its way to the sign-in already.");
  await page.waitForURL(/index\.html/);
  await page.getByText("Your sign-in has ended.").waitFor();
  await signIn(page, service);
  await page.waitForURL(/en\.html/);
});
