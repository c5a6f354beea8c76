/*
 * Opens the app in a browser with a simulated position and a page clock that the tests push
 * forward, and checks which recordings lie on the map when the tablet wakes, moves or opens a
 * saved place. The stored places and recordings must be there before the app's page is loaded for
 * the test; after that the position or a press in the panel decides what is loaded. Recordings are
 * told apart by their day in May, and a check follows the app's message that the place has
 * changed. The account test keeps its scans on the service instead and starts with an empty stock.
 */
import { execFileSync } from "node:child_process";
import type { BrowserContext, Page } from "playwright-core";
import { expect, test } from "vitest";
import { acceptConsent, nextPress, pressInPanel, signIn, told, type Visit, visit } from "./browser";
import { daysInMay, keep, type Recording, recordingInMay } from "./recordings";
import { browser, service, startTogether } from "./together";

startTogether();

type Water = readonly [latitude: number, longitude: number];
const A: Water = [48.789, 22.012];
const B: Water = [48.889, 22.012];
/** Nobody has ever scanned there. */
const FAR: Water = [49.5, 22.012];
/** Within the same 20 metres as A. */
const BESIDE_A: Water = [A[0] + 0.00015, A[1]];
/**
 * Both lie between A and B and kilometres from either: the first is about 3.4 km north of A, the
 * second about 4.3 km south of B.
 */
const ON_THE_ROAD: Water[] = [
  [48.82, 22.02],
  [48.85, 22.02],
];

const place = (id: string, [lat, lon]: Water, t1: number) => {
  const name = `Peg ${id}`;
  return { id, name, lat, lon, t0: 1, t1, scans: [], rect: null };
};

/** A tablet with its recordings that has been at both waters, last at B. */
async function fill(page: Page, stock: Recording[]): Promise<void> {
  // Place c comes before a in the list and has the later `t1` (7 against 5), yet lies some 17
  // metres off A. So a tablet standing at A gets "Peg a" only if the app goes by distance.
  const places = {
    list: [place("c", BESIDE_A, 7), place("a", A, 5), place("b", B, 9), place("far", FAR, 1)],
    cur: "b",
  };
  await page.evaluate((places) => localStorage.setItem("qlm-sess", places), JSON.stringify(places));
  await keep(page, stock);
}

/**
 * Three recordings of A and one of B: [3] is the newest of A, and a 4 on the map means that B's
 * water is shown.
 */
const stock = [recordingInMay(1, A), recordingInMay(2, A), recordingInMay(3, A), recordingInMay(4, B)];

const carry = (context: BrowserContext, [latitude, longitude]: Water) =>
  context.setGeolocation({ latitude, longitude, accuracy: 5 });

/**
 * With null the permission is granted but no position is set, which leaves the app waiting for
 * one.
 */
async function start(at: Water | null): Promise<Visit> {
  const visitor = await visit(browser, { permissions: ["geolocation"] });
  const { context, page } = visitor;
  if (at) await carry(context, at);
  // The clock has to be in place before the page loads, or the app's first timers would run on
  // real time.
  await page.clock.install();
  // Storage belongs to an origin, so a page of the service must be open before it can be filled.
  // The second page has the same origin and finds everything there when it starts.
  await page.goto(`${service.address}/index.html`);
  await fill(page, stock);
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  return visitor;
}

/** The app looks for another place once a minute. */
async function drive({ context, page }: Visit, to: Water): Promise<void> {
  await page.clock.fastForward(60_000);
  await carry(context, to);
  // Waits until the app itself has taken over the new position; forwarding the clock earlier would
  // be lost on the old one. Comparing the latitude is enough, as the waters driven to all differ
  // in it.
  await page.waitForFunction((latitude) => window.QLMMap.Sess.pos?.lat === latitude, to[0]);
  await page.clock.fastForward(3000);
}

async function openPeg(page: Page, id: string): Promise<void> {
  // The message of the last opening goes once it was read.
  await page.clock.fastForward(60_000);
  await pressInPanel(page, "#apSess");
  await nextPress(page);
  // The text matches any part of a row, and a click on several matches fails: no place's name may
  // contain another's.
  await page.locator("#sessDlg .pnlrow button", { hasText: `Peg ${id}` }).click();
  await told(page, `Session “Peg ${id}” loaded`);
}

test("the tablet shows the water where it wakes, and after a drive the next one", async () => {
  const visitor = await start(A);
  const { page } = visitor;
  await told(page, "Session “Peg a” loaded");
  expect(await daysInMay(page)).toEqual([3]);
  // The last position that the boat's map knows mustn't be taken for the present one.
  await page.locator("#hdrAuto").click();
  await page.locator("#qClose").click();

  for (const position of ON_THE_ROAD) {
    await drive(visitor, position);
    await told(page, "New place – the map is clean");
    expect(await daysInMay(page)).toEqual([]);
  }
  // An open dialog isn't interrupted.
  await pressInPanel(page, "#apSess");
  // The tablet arrives at B while the dialog is open, so the change of place is still due when the
  // dialog closes.
  await drive(visitor, B);
  expect(await page.locator("#sessDlg").isVisible()).toBe(true);
  await page.keyboard.press("Escape");
  await page.clock.fastForward(3000);
  await told(page, "Session “Peg b” loaded");
  expect(await daysInMay(page)).toEqual([4]);
  const places = () => page.evaluate(() => JSON.parse(localStorage["qlm-sess"]));
  const { list } = await places();
  // The two stops on the road have left no entry in the list, and its order is unchanged.
  expect(list.map(({ name }: { name: string }) => name)).toEqual(["Peg c", "Peg a", "Peg b", "Peg far"]);

  // Planning from afar: what the user opens himself is his choice until he is on his way.
  await openPeg(page, "a");
  // One jump fires a due timer at most once, so the shorter steps give timers that were set during
  // the first one their turn. Together they are longer than what a change of place takes in
  // `drive`, and the tablet still stands at B.
  for (const time of [60_000, 3000, 3000]) await page.clock.fastForward(time);
  expect((await places()).cur).toBe("a");
  expect(await daysInMay(page)).toEqual([3]);
});

test("the scans on arrival are those that the user has chosen", async () => {
  const { page } = await start(A);
  await told(page, "Session “Peg a” loaded");
  // Each mode replaces what the one before has left: "last" must bring the map back from [1, 2, 3]
  // to [3]. Recording 4 belongs to B and appears in none of them.
  for (const [mode, shown] of [
    ["none", []],
    ["list", [-1, -2, 3]],
    ["all", [1, 2, 3]],
    ["last", [3]],
  ] as const) {
    // The control lies in the menu, behind the boat mode.
    await page.locator("#slSel").selectOption(mode, { force: true });
    // The place is opened again because the chosen mode is applied when a place is loaded.
    await openPeg(page, "a");
    expect(await daysInMay(page), mode).toEqual(shown);
  }
  // Nothing lies around the new place, and in this mode nothing would clear the map of another water.
  await page.locator("#slSel").selectOption("all", { force: true });
  await openPeg(page, "far");
  expect(await daysInMay(page)).toEqual([]);
});

test("until the tablet's position is known the map shows its last place; what the user has loaded meanwhile stays", async () => {
  const first = await start(null);
  const waiting = first.page.locator(".toast", { hasText: "Waiting for the tablet's position" });
  await waiting.waitFor();
  // Without a position the stored `cur` decides: that is b, whose only recording is 4.
  expect(await daysInMay(first.page)).toEqual([4]);
  await first.page.clock.fastForward(25_000);
  expect(await waiting.isVisible()).toBe(true);
  // This makes 35 seconds in all: the message still stood after 25, and now the app has given up
  // waiting and settles for the last place.
  await first.page.clock.fastForward(10_000);
  await told(first.page, "Session “Peg b” loaded");
  expect(await waiting.count()).toBe(0);
  expect(await daysInMay(first.page)).toEqual([4]);

  const second = await start(null);
  const { context, page } = second;
  const { depths } = recordingInMay(9, A);
  const file = { name: "own.csv", mimeType: "text/csv", buffer: Buffer.from(depths) };
  await page.locator("#csv").setInputFiles([file]);
  await expect.poll(() => daysInMay(page)).toEqual([9]);
  await carry(context, A);
  await told(page, "Session “Peg a” loaded");
  // The place under the tablet was loaded, but the file that the user opened while waiting isn't
  // replaced by recording 3.
  expect(await daysInMay(page)).toEqual([9]);
  await drive(second, B);
  await told(page, "Session “Peg b” loaded");
  // A real drive does change the map: B's recording comes first, and the user's own file stays in
  // the list behind it.
  expect(await daysInMay(page)).toEqual([4, -9]);
});

const friend = { email: "friend@lake.example", password: "long enough", name: "Friend" };

/** Puts a recording of A into an account, the way a tablet does. */
async function upload({ key, depths }: Recording, headers: HeadersInit): Promise<void> {
  const [lat, lon] = A.map(String);
  // The key is "live:" followed by the time that the service wants as `created`.
  const created = key.slice("live:".length);
  const query = new URLSearchParams({ name: "", created, dur: "120000", lat, lon });
  const answer = await fetch(`${service.address}/api?a=upload&${query}`, {
    method: "POST",
    headers,
    body: depths,
  });
  expect(answer.ok).toBe(true);
}

async function tokenOf({ email, password }: { email: string; password: string }): Promise<HeadersInit> {
  const body = JSON.stringify({ email, password, device: "test" });
  const headers = { "Content-Type": "application/json" };
  const answer = await fetch(`${service.address}/token?a=login`, { method: "POST", headers, body });
  return { "X-QLM-Token": (await answer.json()).token, ...headers };
}

/** Keys of the cloud scans that the device keeps. */
const copies = (page: Page) =>
  page.evaluate(async () => {
    const opening = indexedDB.open("qlm-skeny", 1);
    // IndexedDB answers by events. The listener is added in the same turn as the request, so the
    // event can't be missed.
    await new Promise((resolve) => opening.addEventListener("success", resolve));
    const reading = opening.result.transaction("zip").objectStore("zip").getAllKeys();
    await new Promise((resolve) => reading.addEventListener("success", resolve));
    opening.result.close();
    return reading.result.map(String).filter((key) => /^(srv|shr):/.test(key));
  });

test("scans of the account and of friends come to the water, and are there without a connection", async () => {
  await fetch(`${service.address}/auth?mode=register`, { method: "POST", body: JSON.stringify(friend) });
  // A new account has to be approved before it can log in. The script works on the folder of the
  // running service and is finished before the next line.
  execFileSync(process.execPath, ["build/account.js", "approve", friend.email], {
    env: { DATA: service.folder },
  });
  const [mine, friends] = [await tokenOf(service.admin), await tokenOf(friend)];
  await upload(recordingInMay(1, A), mine);
  await upload(recordingInMay(2, A), mine);
  await upload(recordingInMay(3, A), friends);
  const share = { method: "POST", headers: friends, body: JSON.stringify({ who: service.admin.email }) };
  expect((await fetch(`${service.address}/api?a=share_add`, share)).ok).toBe(true);

  const { context, page } = await visit(browser, {
    permissions: ["geolocation"],
    expected: /ERR_/,
  });
  await carry(context, A);
  await page.clock.install();
  await page.goto(`${service.address}/index.html`);
  // Nothing is stored on the device, so whatever appears on the map must have come from the
  // service.
  await fill(page, []);
  await page.locator("#lang button", { hasText: "EN" }).click();
  await signIn(page, service);
  await acceptConsent(page);
  await told(page, "Session “Peg a” loaded");
  // Recording 3 is newer but belongs to the friend: alone on the map is the newest of the user's
  // own.
  await expect.poll(() => daysInMay(page)).toEqual([2]);

  await page.evaluate(() => localStorage.setItem("qlm-scanload", "all"));
  await openPeg(page, "a");
  // Recording 2 was there already and keeps its place; the others join after it.
  await expect.poll(() => daysInMay(page)).toEqual([2, 1, 3]);
  expect(await page.locator("#scans").textContent()).toContain("👤 Friend");

  await context.setOffline(true);
  await openPeg(page, "a");
  // Checked at once and not polled: the copies on the device have to be on the map by the time the
  // message comes.
  expect(await daysInMay(page)).toEqual([2, 1, 3]);

  // A network that takes every request and never answers; one of the copies is missing.
  await page.route(/api\?/, () => {});
  await context.setOffline(false);
  await page.evaluate(async () => {
    const opening = indexedDB.open("qlm-skeny", 1);
    await new Promise((resolve) => opening.addEventListener("success", resolve));
    // The first entry of the stored list is recording 2, as the next check shows by its absence.
    const [key] = JSON.parse(localStorage["qlm-srvlist"]).map(({ id }: { id: string }) => `srv:${id}`);
    opening.result.transaction("zip", "readwrite").objectStore("zip").delete(key);
    // Closing waits for the transaction that is still running, so the deletion is carried out.
    opening.result.close();
  });
  await openPeg(page, "a");
  // The missing scan is left out, and the two others don't wait for the silent network.
  expect(await daysInMay(page)).toEqual([1, 3]);

  // Scans that were deleted elsewhere, or are no longer shared, don't stay on the device.
  const { scans } = await (await fetch(`${service.address}/api?a=list`, { headers: mine })).json();
  const post = async (action: string, headers: HeadersInit, id: number) =>
    fetch(`${service.address}/api?a=${action}`, { method: "POST", headers, body: JSON.stringify({ id }) });
  const { mine: viewers } = await (
    await fetch(`${service.address}/api?a=share_list`, { headers: friends })
  ).json();
  // These requests come from the test and not from the page, so the route that swallows the page's
  // requests doesn't hold them up.
  expect((await post("delete", mine, scans[1].id)).ok).toBe(true);
  expect((await post("share_del", friends, viewers[0].id)).ok).toBe(true);
  await page.unroute(/api\?/);
  await openPeg(page, "a");
  // Of two own scans and a shared one, the deleted and the no longer shared one are gone, which
  // leaves a single copy.
  await expect.poll(() => copies(page)).toEqual([`srv:${scans[0].id}`]);
});

test("a picture of the last map shows until the real one replaces it", async () => {
  const { context, page } = await start(A);
  await told(page, "Session “Peg a” loaded");
  const isKept = async () => {
    await page.clock.runFor(1000);
    return page.evaluate(async () => {
      // Opening a database that doesn't exist would create an empty one, and the app would then
      // find it without its store. So the name is looked up first.
      const present = await indexedDB.databases();
      if (!present.some(({ name }) => name === "qlm-lastmap")) return false;
      const opening = indexedDB.open("qlm-lastmap");
      await new Promise((resolve) => opening.addEventListener("success", resolve));
      const counting = opening.result.transaction("maps").objectStore("maps").count();
      await new Promise((resolve) => counting.addEventListener("success", resolve));
      opening.result.close();
      return counting.result > 0;
    });
  };
  await expect.poll(isKept).toBe(true);
  const bounds = (page: Page) => page.locator(".canvaswrap").boundingBox();
  // Only the page is closed: its context keeps the storage, and with it the picture for the next
  // page.
  await page.close();

  const next = await context.newPage();
  // Until the scans can be read the picture is all there is. What the page's head has read of them is held back, too.
  await next.addInitScript(() => {
    const asked = new Promise((resolve) => window.addEventListener("go on", resolve, { once: true }));
    let ahead: unknown;
    // What the page writes here is accepted at once, but whoever reads it gets a promise that is
    // fulfilled only after "go on". Before anything was written the answer is undefined, as it
    // would be without this.
    Object.defineProperty(window, "QLMAhead", {
      get: () => ahead && asked.then(() => ahead),
      set: (read) => {
        ahead = read;
      },
    });
    const post = Worker.prototype.postMessage;
    Worker.prototype.postMessage = function (...message: unknown[]) {
      // Each message waits for the first "go on" after it was posted, and those that wait together
      // go out in their old order.
      window.addEventListener("go on", () => Reflect.apply(post, this, message), { once: true });
    };
  });
  await next.goto(`${service.address}/en.html`);
  const picture = next.locator("#lastMap");
  await picture.getByText("Your last map").waitFor();
  expect(await next.locator("dialog[open]").count()).toBe(0);
  const before = await bounds(next);
  // One event isn't enough: a message that is posted after it waits for another. So the poll sends
  // the event again until the picture is gone.
  const goOn = async () => {
    await next.evaluate(() => window.dispatchEvent(new Event("go on")));
    return picture.isHidden();
  };
  await expect.poll(goOn).toBe(true);
  // The map must take exactly the place of the picture, without a jump in the layout.
  expect(await bounds(next)).toEqual(before);
  expect(await daysInMay(next)).toHaveLength(1);
});
