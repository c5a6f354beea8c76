/** Scans of the account on their way to a tablet at the water, over a line that brings one after another. */

import type { Page } from "playwright-core";
import { afterEach, beforeEach, expect, test } from "vitest";
import { acceptConsent, lakeShown, pressInPanel, signIn, type Visit, visit } from "./browser";
import { type Line, layLine } from "./line";
import { daysInMay, keep, type Recording, recordingInMay } from "./recordings";
import { browser, service, startTogether } from "./together";

startTogether();

let line: Line;
beforeEach(async () => {
  line = await layLine(service.address);
});
afterEach(() => line.close());

/** Uploads recordings to the account, as another tablet does. Gives their ids, in this order. */
async function upload(recordings: Recording[], [lat, lon]: readonly [number, number]): Promise<number[]> {
  const { email, password } = service.admin;
  const json = { "Content-Type": "application/json" };
  const body = JSON.stringify({ email, password, device: "test" });
  const answer = await fetch(`${service.address}/token?a=login`, { method: "POST", headers: json, body });
  const headers = { "X-QLM-Token": (await answer.json()).token };
  for (const { key, depths } of recordings) {
    const created = key.slice("live:".length);
    const query = new URLSearchParams({ name: "", created, dur: "120000", lat: `${lat}`, lon: `${lon}` });
    await fetch(`${service.address}/api?a=upload&${query}`, { method: "POST", headers, body: depths });
  }
  const { scans } = await (await fetch(`${service.address}/api?a=list`, { headers })).json();
  return recordings.map(
    ({ key }) => scans.find(({ created_ms }: { created_ms: number }) => key === `live:${created_ms}`).id,
  );
}

/** A tablet at the water that has these recordings and one place, and switches on all that lies around it. */
async function wake(
  stock: Recording[],
  [latitude, longitude]: readonly [number, number],
  brokenOnce?: RegExp,
): Promise<Visit> {
  const visitor = await visit(browser, {
    geolocation: { latitude, longitude, accuracy: 5 },
    permissions: ["geolocation"],
    expected: /401|ERR_/,
  });
  const { page } = visitor;
  if (brokenOnce) {
    await page.clock.install();
    await page.route(brokenOnce, (route) => route.abort(), { times: 1 });
  }
  await page.goto(`${line.address}/index.html`);
  const peg = { id: "s1", name: "Peg 1", lat: latitude, lon: longitude, t0: 1, t1: 1, scans: [], rect: null };
  await page.evaluate(
    (places) => {
      localStorage["qlm-sess"] = places;
      localStorage["qlm-scanload"] = "all";
    },
    JSON.stringify({ list: [peg], cur: "s1" }),
  );
  await keep(page, stock);
  await page.locator("#lang button", { hasText: "EN" }).click();
  await signIn(page, service);
  await page.waitForURL(/en\.html/);
  await acceptConsent(page);
  return visitor;
}

const mapShows = (page: Page) => expect.poll(() => daysInMay(page));

const startSession = async (page: Page) => {
  await pressInPanel(page, "#apSess");
  await page.locator("#sessDlg").getByRole("button", { name: "New session" }).click();
};

test("a new tablet shows each scan as soon as it has come", async () => {
  const lake = [48.789, 22.012] as const;
  const [first] = await upload([recordingInMay(1, lake), recordingInMay(2, lake)], lake);
  line.silent = /a=file/;
  const { page } = await wake([], lake);
  await page.locator("#err", { hasText: "Session “Peg 1” loaded" }).waitFor();
  line.silent = new RegExp(`a=file&id=${first}`);
  await mapShows(page).toEqual([2]);
  await lakeShown(page);
  line.silent = null;
  await mapShows(page).toEqual([2, 1]);
});

test("what a weak line has cut off comes a minute later", async () => {
  const lake = [48.689, 22.012] as const;
  const [first] = await upload([recordingInMay(8, lake), recordingInMay(9, lake)], lake);
  const { page } = await wake([], lake, new RegExp(`a=file&id=${first}`));
  await mapShows(page).toEqual([9]);
  await page.clock.fastForward(60_000);
  await mapShows(page).toEqual([9, 8]);
});

test("a new session asks once about all older scans, wherever they lie, and the map doesn't wait for that", async () => {
  const lake = [48.889, 22.012] as const;
  const { page } = await wake([recordingInMay(4, lake)], lake);
  await mapShows(page).toEqual([4]);
  await upload([recordingInMay(3, lake), recordingInMay(5, lake)], lake);
  line.silent = /a=list/;
  await startSession(page);
  await page.locator("#err", { hasText: "older scans from this place are also on the map (1)" }).waitFor();
  expect(await daysInMay(page)).toEqual([4]);

  line.silent = null;
  const panel = page.locator("#sessDlg");
  await panel.locator("h2", { hasText: "older scans of this place (3)" }).waitFor();
  await panel.locator("label", { hasText: "05/05/2026" }).click();
  await panel.getByRole("button", { name: "Show ticked" }).click();
  await mapShows(page).toEqual([-4, 5, -3]);
  await page.locator("#err", { hasText: "old scans shown: 1" }).waitFor();
});

test("nothing says that there is no scan once the account has brought one", async () => {
  const lake = [48.989, 22.012] as const;
  const { page } = await wake([], lake);
  await page.locator("#err", { hasText: "Session “Peg 1” loaded" }).waitFor();
  await upload([recordingInMay(6, lake)], lake);
  await page.evaluate(() => localStorage.setItem("qlm-scanload", "last"));
  line.silent = /a=file/;
  await startSession(page);
  const excuse = page.locator("#err", { hasText: "No scan yet" });
  await excuse.waitFor();
  line.silent = null;
  await mapShows(page).toEqual([6]);
  await excuse.waitFor({ state: "detached" });
  await pressInPanel(page, "#apSess");
  await page.locator("#sessDlg [aria-current=true]", { hasText: "0 spots · 1 scan" }).waitFor();
});
