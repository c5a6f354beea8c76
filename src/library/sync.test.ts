// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { LoadedScan } from "../scan/records";

vi.mock("../map/features", () => ({ addFeature() {} }));
const reload = vi.spyOn(location, "reload").mockImplementation(() => {});
vi.useFakeTimers();

/** What the service keeps, and how it answers. */
let account: Record<string, unknown>;
let status: number;
let onPost: () => void;

async function answer(_: string, { method, body }: RequestInit): Promise<Response> {
  if (status !== 200) return new Response("{}", { status });
  if (method === "POST") {
    account = JSON.parse(String(body));
    onPost();
  }
  return new Response(JSON.stringify(account));
}

const pin = (t: number) => ({ la: 48, lo: 17, d: 2, t, s: "s1" });
const times = (pins: unknown) => (pins as { t: number }[]).map(({ t }) => t);
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const stored = (key: string) => localStorage.getItem(key);

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  reload.mockClear();
  account = {};
  status = 200;
  onPost = () => {};
  vi.stubGlobal("fetch", answer);
});
afterEach(() => vi.clearAllTimers());

/** The page starts with what the device has stored. */
async function start(records: Record<string, string> = {}) {
  for (const [key, text] of Object.entries(records)) localStorage.setItem(key, text);
  vi.resetModules();
  const { useTexts } = await import("../texts");
  useTexts((await import("../texts/en")).en);
  const { session } = await import("../app/session");
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  const { app, loadState } = await import("../app/state");
  loadState();
  document.body.innerHTML = '<div id="mpop"></div>';
  (await import("../live/at-work")).setUpAtWork();
  (await import("../pins/changed-elsewhere")).followSpots();
  (await import("../start/account-values")).joinAccountValues();
  (await import("./sync")).setUpSync();
  await pass(10);
  return { app, ...(await import("../pins/store")), ...(await import("../boat/auto")) };
}

test("a refused request doesn't count as an empty account: it is repeated, and both sides keep their spots", async () => {
  status = 503;
  account = { pins: [pin(2)], swim: { la: 1, lo: 1 } };
  const { app } = await start({ "qlm-pins": JSON.stringify([pin(1)]), "qlm-pd": "1" });
  expect(times(app.allPins)).toEqual([1]);
  status = 200;
  await pass(60_000);
  expect([times(account.pins), times(app.allPins), app.swimSpot?.la]).toEqual([[2, 1], [2, 1], 1]);
  expect([times(JSON.parse(stored("qlm-pins")!)), stored("qlm-pd")]).toEqual([[2, 1], null]);
});

test.each([
  ["the answer has no end", "GET", () => new Response(new ReadableStream())],
  ["the service can't keep it now", "POST", () => new Response("{}", { status: 503 })],
  ["the service has too much to do", "POST", () => new Response("{}", { status: 429 })],
])("a spot is sent later when %s", async (_, failing, failure) => {
  const { addPin } = await start();
  vi.stubGlobal("fetch", async (address: string, options: RequestInit) =>
    (options.method ?? "GET") === failing ? failure() : answer(address, options),
  );
  addPin(pin(1));
  await pass(1000);
  vi.stubGlobal("fetch", answer);
  await pass(3 * 60_000);
  expect([times(account.pins), stored("qlm-pd")]).toEqual([[1], null]);
});

test("signing out sends what was saved last, but doesn't wait for a service that is silent", async () => {
  const { addPin } = await start();
  const { sendUnsent } = await import("../app/leave");
  addPin(pin(1));
  await Promise.all([sendUnsent(), pass(10)]);
  expect([times(account.pins), stored("qlm-pd")]).toEqual([[1], null]);
  vi.stubGlobal("fetch", () => new Promise(() => {}));
  addPin(pin(2));
  const over = vi.fn();
  void sendUnsent().then(over);
  await pass(2000);
  expect(over).toHaveBeenCalled();
});

test("a spot that is saved while others are being sent is sent after them", async () => {
  const { addPin } = await start();
  addPin(pin(1));
  onPost = () => {
    onPost = () => expect(stored("qlm-pd")).toBe("1");
    addPin(pin(2));
  };
  await pass(1000);
  expect([times(account.pins), stored("qlm-pd")]).toEqual([[1, 2], null]);
});

test("what is changed while the former state is being sent stays as the angler left it", async () => {
  const { addPin, removePin, app } = await start({ "qlm-base": "osm" });
  const { changedForAccount } = await import("../app/session");
  addPin(pin(1));
  localStorage.setItem("qlm-xSync", "1");
  const bases: unknown[] = [];
  for (const [before, after] of [
    ["osm", "sat"],
    ["none", "sat"],
  ]) {
    localStorage.setItem("qlm-base", before);
    onPost = () => {
      onPost = () => {};
      localStorage.setItem("qlm-base", after);
      if (app.allPins.length) removePin(app.allPins[0]);
    };
    changedForAccount();
    await pass(2000);
    bases.push([stored("qlm-base"), (account.settings as Record<string, string>)["qlm-base"]]);
  }
  expect(bases).toEqual([
    ["sat", "sat"],
    ["sat", "sat"],
  ]);
  expect([app.allPins, account.pins]).toEqual([[], []]);
});

test("values that have reached the account can be changed and deleted again, although its answer was lost", async () => {
  const { addPin, removePin, app } = await start({ "qlm-base": "osm", "qlm-xSync": "1" });
  vi.stubGlobal("fetch", async (address: string, options: RequestInit) => {
    const given = await answer(address, options);
    if (options.method !== "POST") return given;
    status = 503;
    throw new TypeError("connection lost");
  });
  localStorage.setItem("qlm-base", "sat");
  addPin(pin(1));
  await pass(1000);
  expect(times(account.pins)).toEqual([1]);
  removePin(app.allPins[0]);
  localStorage.setItem("qlm-base", "osm");
  await pass(1000);

  status = 200;
  vi.stubGlobal("fetch", answer);
  await pass(2 * 60_000);
  expect([app.allPins, account.pins, stored("qlm-base")]).toEqual([[], [], "osm"]);
});

test("a spot that another device has deleted stays deleted, also when this one never got the answer to its upload", async () => {
  const { addPin, app } = await start();
  const arrived: (string | null)[] = [];
  let isLost = true;
  vi.stubGlobal("fetch", async (address: string, options: RequestInit) => {
    const names = new URLSearchParams(address.split("?")[1]);
    const given = await answer(address, options);
    given.headers.set("X-QLM-Rev", "monday");
    given.headers.set("X-QLM-Known", "1");
    given.headers.set("X-QLM-Arrived", arrived.includes(names.get("sent")) ? "1" : "0");
    if (options.method !== "POST") return given;
    arrived.push(names.get("as"));
    if (isLost) throw new TypeError("connection lost");
    return given;
  });
  addPin(pin(1));
  await pass(1000);
  expect(times(account.pins)).toEqual([1]);
  account = { pins: [pin(2)], swim: null };
  isLost = false;
  await pass(60_000);
  expect([times(app.allPins), times(account.pins)]).toEqual([[2], [2]]);
});

test("a spot that the device has no space for is sent all the same", async () => {
  account = { pins: [], swim: null };
  const { addPin, app } = await start({ "qlm-pins": "[]" });
  localStorage.removeItem("qlm-sync-base");
  const full = vi.spyOn(localStorage, "setItem").mockImplementation(() => {
    throw new Error("full");
  });
  addPin(pin(1));
  await pass(1000);
  full.mockRestore();
  expect([times(app.allPins), times(account.pins)]).toEqual([[1], [1]]);
});

test("what belongs to one device is neither sent nor taken over", async () => {
  const own = {
    "qlm-consent": "mine",
    "qlm-upq": "[1]",
    "qlm-token": "secret",
    "qlm-lang": "hu",
    "qlm-echo-sm": '{"t":1}',
  };
  const foreign = Object.fromEntries(Object.keys(own).map((key) => [key, '{"t":0,"v":0,"s":0}']));
  account = {
    pins: [],
    swim: null,
    settings: { ...foreign, "qlm-xSync": "1", "qlm-base": "osm", other: "1" },
  };
  const { addPin } = await start(own);
  addPin(pin(1));
  await pass(1000);
  expect({ ...localStorage }).toMatchObject({ ...own, "qlm-xSync": "1", "qlm-base": "osm" });
  expect(stored("other")).toBeNull();
  const { "qlm-sess": _, ...settings } = account.settings as Record<string, string>;
  expect(settings).toEqual({ "qlm-echo-sm": '{"t":1}', "qlm-xSync": "1", "qlm-base": "osm" });
});

test("new settings load the page again once, but never while the boat is connected, or over the user's own map", async () => {
  account = { pins: [], swim: null, settings: { "qlm-xSync": "1", "qlm-base": "osm" } };
  const { Auto, addPin } = await start();
  expect(reload).toHaveBeenCalledTimes(1);
  sessionStorage.clear();
  Auto.connected = true;
  for (const base of ["sat", "none"]) {
    account = { ...account, settings: { "qlm-xSync": "1", "qlm-base": base } };
    addPin(pin(1));
    await pass(1000);
  }
  expect([reload.mock.calls.length, stored("qlm-base")]).toEqual([1, "none"]);
  Auto.connected = false;
  const { app } = await import("../app/state");
  app.scans = [{ live: false } as LoadedScan];
  addPin(pin(2));
  await pass(1000);
  expect(reload).toHaveBeenCalledTimes(1);
  app.scans = [];
  addPin(pin(3));
  await pass(1000);
  expect(reload).toHaveBeenCalledTimes(2);
});

test("the page loads again when somebody else signs in on another one, but not while the boat is connected", async () => {
  const { Auto } = await start({ "qlm-owner": "anna" });
  const { storedChanged } = await import("../base/stored-changes");
  const owners: [string, number][] = [];
  for (const owner of ["", "anna", "ben"]) {
    Auto.connected = owner === "ben";
    localStorage.setItem("qlm-owner", owner);
    storedChanged(["qlm-owner"]);
    await pass(0);
    owners.push([owner, reload.mock.calls.length]);
  }
  expect(owners).toEqual([
    ["", 0],
    ["anna", 0],
    ["ben", 0],
  ]);
  Auto.connected = false;
  await pass(1000);
  expect(reload).toHaveBeenCalledTimes(1);
});

test("with the sync turned off here, settings are neither taken over nor sent", async () => {
  const settings = { "qlm-xSync": "1", "qlm-base": "osm" };
  account = { pins: [], swim: null, settings };
  const { addPin } = await start({ "qlm-xSync": "0", "qlm-base": "sat" });
  addPin(pin(1));
  await pass(1000);
  expect(stored("qlm-base")).toBe("sat");
  expect(account).toMatchObject({ pins: [{ t: 1 }], settings });
});

test("an account that has lost its settings gets them back from a tablet that shares them", async () => {
  const settings = { "qlm-xSync": "1", "qlm-base": "sat", "qlm-zones": "[1]" };
  const { addPin } = await start(settings);
  await pass(1000);
  expect(account.settings).toEqual(settings);
  account = { pins: [], swim: null };
  addPin(pin(1));
  await pass(1000);
  expect({ ...localStorage }).toMatchObject(settings);
  expect(account).toMatchObject({ pins: [{ t: 1 }], settings });
});

test("a place takes the name that it was given on another tablet, and keeps one that was given here", async () => {
  const { addPin } = await start();
  const { Sess, savePlaces } = await import("../places/sess");
  addPin({ la: 48, lo: 17, d: 2, t: 1 });
  const [spot] = Sess.d.list;
  const named = { ...spot, id: "s2", name: "Oak", lat: 49 };
  Sess.d.list.push(named);
  savePlaces();
  const there = {
    list: [
      { ...spot, name: "Bay" },
      { ...named, name: "Spot" },
    ],
    cur: null,
  };
  account = { pins: [], settings: { "qlm-xSync": "1", "qlm-sess": JSON.stringify(there) } };
  await pass(1000);
  expect(Sess.d.list.map(({ name }) => name)).toEqual(["Bay", "Oak"]);
});

test("the trips to a spot that were deleted on another tablet are gone here, too", async () => {
  account = { pins: [{ ...pin(1), go: { L: true, t: 5 } }], swim: null };
  const { app, savePins } = await start();
  const [spot] = app.allPins;
  account = { pins: [pin(1)], swim: null };
  const { changedForAccount } = await import("../app/session");
  changedForAccount();
  await pass(1000);
  expect([app.allPins[0] === spot, spot.go]).toEqual([true, undefined]);
  savePins();
  await pass(1000);
  expect(account).toEqual({ pins: [pin(1)], swim: null });
});

test("a device without space for the record of what was agreed still takes over what others change", async () => {
  const named = (note: string) => ({ pins: [{ ...pin(1), note }], swim: null });
  account = named("oak");
  const { app } = await start();
  const { changedForAccount } = await import("../app/session");
  const setItem = localStorage.setItem.bind(localStorage);
  const full = vi.spyOn(localStorage, "setItem").mockImplementation((key, text) => {
    if (key === "qlm-sync-base") throw new Error("full");
    setItem(key, text);
  });
  for (const note of ["reed", "bay"]) {
    account = named(note);
    changedForAccount();
    await pass(1000);
  }
  full.mockRestore();
  expect([app.allPins[0].note, account]).toEqual(["bay", named("bay")]);
});

/** Agreed on were spots 1 to 3, the first one named. Since then the tablet has deleted spot 2 and saved spot 4. */
const oak = { ...pin(1), note: "oak" };
const used = (rev?: string) => ({
  "qlm-pins": JSON.stringify([oak, pin(3), pin(4)]),
  "qlm-sync-base": JSON.stringify({ pins: [oak, pin(2), pin(3)], swim: null, ...(rev && { rev }) }),
});
const reed = { ...pin(1), note: "reed" };

test.each([
  ["goes on from there: its deletions count", "wednesday", [reed, pin(2)], "1", [reed, pin(4)]],
  [
    "was put back: what it lacks stays, as it was named last",
    "wednesday",
    [reed, pin(2)],
    "0",
    [oak, pin(3), pin(4)],
  ],
  ["was made anew", "wednesday", undefined, "0", [oak, pin(3), pin(4)]],
  ["may have been put back before the app's update", undefined, [reed, pin(2)], "0", [reed, pin(3), pin(4)]],
  ["lies with an older service", undefined, [reed, pin(2)], null, [reed, pin(4)]],
])("an account that %s", async (_, rev, pins, known, expected) => {
  account = pins ? { pins, swim: null } : {};
  const asked: string[] = [];
  vi.stubGlobal("fetch", async (address: string, options: RequestInit) => {
    asked.push(address);
    const given = await answer(address, options);
    // The service knows the version that it gave with its first answer.
    const isKnown = asked.length > 1 ? "1" : known;
    if (known) given.headers.set("X-QLM-Known", isKnown!);
    given.headers.set("X-QLM-Rev", "thursday");
    return given;
  });
  const { app } = await start(used(rev));
  await pass(1000);
  expect([account.pins, app.allPins]).toEqual([expected, expected]);
  expect(asked[0]).toBe(rev ? "api?a=state&known=wednesday" : "api?a=state");
  expect(JSON.parse(stored("qlm-sync-base")!).rev).toBe(known ? "thursday" : undefined);
});
