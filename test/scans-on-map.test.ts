import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { acceptConsent, lakeShown, pressInPanel, signIn, told, visit } from "./browser";
import { keep, type Recording, recording } from "./recordings";
import { browser, service, startTogether } from "./together";

startTogether();

const lake = [48.789, 22.012] as const;
/** Two runs of one day. */
const runs = [5, 8].map((hour) => recording(Date.UTC(2026, 4, 17, hour), { minutes: 2, lake }));
const [first, second] = runs.map(({ key }) => key);

/** The lake of the day in the administrator's account, with these runs on the map; the account has `uploaded`. */
async function openLake(
  runs: Recording[],
  uploaded = runs[1],
  [latitude, longitude]: readonly [number, number] = lake,
): Promise<Page> {
  const { page } = await visit(browser, {
    geolocation: { latitude, longitude, accuracy: 5 },
    permissions: ["geolocation"],
  });
  await page.goto(`${service.address}/index.html`);
  const place = {
    id: "s1",
    name: "Peg 9",
    lat: latitude,
    lon: longitude,
    t0: 1,
    t1: 1,
    scans: runs.map(({ key }) => key),
  };
  const stored = {
    "qlm-sess": JSON.stringify({ list: [place], cur: "s1" }),
    "qlm-scanload": "all",
    "qlm-upd": JSON.stringify({ [uploaded.key]: 1 }),
  };
  await page.evaluate((stored) => Object.assign(localStorage, stored), stored);
  await keep(page, runs);
  await page.locator("#lang button", { hasText: "EN" }).click();
  await signIn(page, service);
  await page.waitForURL(/en\.html/);
  const created = uploaded.key.slice("live:".length);
  const query = new URLSearchParams({
    name: "",
    created,
    dur: "100000",
    lat: `${latitude}`,
    lon: `${longitude}`,
  });
  await page.evaluate(
    async ({ address, body }) => {
      const headers = { "X-CSRF-Token": window.QLM_SRV?.csrf ?? "" };
      await fetch(address, { method: "POST", headers, body });
    },
    { address: `api?a=upload&${query}`, body: uploaded.depths },
  );
  await acceptConsent(page);
  await told(page, "Session “Peg 9” loaded");
  return page;
}

test("what was open last comes back at its place, with the run, the moment and the part of the map", async () => {
  const page = await openLake([{ ...runs[0], sonar: "" }], runs[1]);
  await page.evaluate(() => Object.assign(localStorage, { "qlm-scanload": "last", "qlm-xLast": "1" }));
  await page.reload();
  const onMap = async () => (await page.locator("#scans .scanrow").allInnerTexts()).sort();
  await expect.poll(onMap).toHaveLength(1);
  await lakeShown(page);
  await page.locator("#fdOpen").click();
  await page.locator("#fdBody .account").getByRole("button", { name: "Load", exact: true }).click();
  await expect.poll(onMap).toHaveLength(2);
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });
  const open = await onMap();

  await page.locator("#pTrip").selectOption("1");
  await page.locator("#pSeek").fill("700");
  for (let press = 0; press < 3; press++) await page.locator("#zIn").click();
  const view = async () => {
    const { VZ, VX, VY } = await page.evaluate(() => window.QLMView());
    return [await page.locator("#pInfo").innerText(), ...[VZ, VX, VY].map(Math.round)];
  };
  const left = await view();
  for (const mode of ["last", "all", "none"]) {
    await page.evaluate((mode) => localStorage.setItem("qlm-scanload", mode), mode);
    await page.reload();
    await told(page, "Session “Peg 9” loaded");
    await expect.poll(view).toEqual(left);
    expect(await onMap(), mode).toEqual(open);
  }
});

const panel = (page: Page) => page.locator("#sessDlg");
const press = (page: Page, text: string) =>
  panel(page).getByRole("button", { name: text, exact: true }).click();

const openScans = (page: Page) => pressInPanel(page, "#apScans");

async function joinBoth(page: Page): Promise<void> {
  await openScans(page);
  await press(page, "Join scans…");
  for (const box of await panel(page).locator("input").all()) await box.check();
  await press(page, "Join ticked");
  await page.locator(".qdok", { hasText: "Merge" }).click();
}

/** The files of the scan store with their lengths in lines. */
const stored = (page: Page) =>
  page.evaluate(async () => {
    const opening = indexedDB.open("qlm-skeny", 1);
    await new Promise((resolve) => opening.addEventListener("success", resolve));
    const store = opening.result.transaction("zip").objectStore("zip");
    const [keys, files] = [store.getAllKeys(), store.getAll()];
    await new Promise((resolve) => files.addEventListener("success", resolve));
    opening.result.close();
    const lines = async (file: File) => (await file.text()).trim().split("\n").length;
    return Object.fromEntries(
      await Promise.all(keys.result.map(async (key, i) => [key, await lines(files.result[i])])),
    );
  });

const inAccount = (page: Page) =>
  page.evaluate(async () => {
    const { scans } = await (await fetch("api?a=list")).json();
    return scans.map(({ created_ms }: { created_ms: number }) => `live:${created_ms}`);
  });

test("scans are hidden and shown, and two runs of a day become one, with their sonar and in the account", async () => {
  const page = await openLake(runs);
  const before = await stored(page);
  // The account's copy of a run is needless where the run was recorded.
  expect(Object.keys(before)).toEqual([first, second, `son:${first}`, `son:${second}`]);
  const shown = (n: string) =>
    page.locator("#src", { hasText: `Boat · ${n} ` }).waitFor({ state: "attached" });

  await openScans(page);
  await panel(page).locator("input").first().uncheck();
  await shown("1 scan");
  await press(page, "Done");
  await openScans(page);
  expect(await panel(page).locator("small:visible").allInnerTexts()).toEqual([
    expect.stringMatching(/^\d+ points · hidden$/),
    expect.stringMatching(/^\d+ points$/),
  ]);
  await press(page, "Show all");
  await shown("2 scans");
  await press(page, "Done");

  // The tablet can't keep the joined scan.
  await page.evaluate(() => {
    const remove = IDBObjectStore.prototype.delete;
    IDBObjectStore.prototype.delete = () => {
      IDBObjectStore.prototype.delete = remove;
      throw new DOMException("The disk is full.", "QuotaExceededError");
    };
  });
  await joinBoth(page);
  await page.locator(".qdtx", { hasText: "Joining failed." }).waitFor();
  expect(await stored(page)).toEqual(before);
  await page.locator(".qdok").click();
  await page.keyboard.press("Escape");

  expect(await inAccount(page)).toEqual([second]);
  await joinBoth(page);
  const n = before[first] + before[second] - 2;
  await told(
    page,
    `Scans joined into #1 (${n} points) · pieces in the cloud will be replaced at the next internet.`,
  );
  await shown("1 scan");
  const sonar = before[`son:${first}`] + before[`son:${second}`];
  expect(await stored(page)).toEqual({ [first]: n + 1, [`son:${first}`]: sonar });
  await expect.poll(() => inAccount(page)).toEqual([first]);

  // From the boat mode the way leads to the map that it covers.
  await openScans(page);
  await press(page, "Show");
  await page.locator("#map").click({ trial: true });
});

test("runs of two days that become one leave the day between them on the map, on every tablet", async () => {
  const water = [48.1, 17.2] as const;
  const days = [10, 11, 12].map((day) => recording(Date.UTC(2026, 11, day, 8), { minutes: 2, lake: water }));
  const names = (page: Page) => page.locator("#scans .scanrow span").allInnerTexts();
  const shown = (page: Page) => expect.poll(async () => (await names(page)).map(dayOf));
  const dayOf = (name: string) => name.replace(/ \d\d:.*/, "");

  const page = await openLake(days, days[1], water);
  await openScans(page);
  await press(page, "Join scans…");
  for (const i of [0, 2]) await panel(page).locator("input").nth(i).check();
  await press(page, "Join ticked");
  await page.locator(".qdok", { hasText: "Merge" }).click();
  await told(page, "Scans joined into #1");
  await shown(page).toEqual(["#1 · 10/12/2026", "#2 · 11/12/2026"]);
  await page.reload();
  await shown(page).toEqual(["#1 · 10/12/2026", "#2 · 11/12/2026"]);
  await expect.poll(() => inAccount(page)).toContain(days[0].key);

  // The other tablet has recorded the second day itself.
  const other = await openLake([days[1]], days[1], water);
  await shown(other).toEqual(["#1 · 11/12/2026", "☁ 10/12/2026"]);
});
