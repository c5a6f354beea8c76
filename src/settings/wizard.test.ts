// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { isUnsaved } from "../app/leave";
import { session } from "../app/session";
import { fakeTiles } from "../automap/fake-tiles";
import { readJson, writeJson } from "../base/store";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { stopMeasuring } from "../live/recording";
import { FirstTripWizard, setUpWizard } from "./wizard";

vi.mock("../map/drawer", () => ({ menuOpen() {} }));
vi.mock("../live/recording", { spy: true });

const here = { lat: 48.1486, lon: 17.1077 };

/** How the recording ends: saved, kept without room for it, or with an error. */
let ending: "saved" | "kept" | "failed" = "saved";
vi.mocked(stopMeasuring).mockImplementation(async () => {
  if (ending === "failed") throw new Error("The disk is gone.");
  return true;
});
isUnsaved.perform(() => ending === "kept");

const exitApp = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  fakeTiles();
  localStorage.clear();
  document.body.innerHTML =
    '<div id="notices"><div class="message"><p id="err"></p></div></div><div class="drw-help"></div>';
  vi.stubGlobal("DozirizArer", { exitApp });
  exitApp.mockClear();
  AM.me = null;
  ending = "saved";
  Course.isHome();
});
afterEach(() => {
  FirstTripWizard.close();
  session.test = false;
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const settle = () => vi.advanceTimersByTimeAsync(50);
const press = async (selector: string) => {
  document.querySelector<HTMLElement>(selector)!.click();
  await settle();
};
const rows = () =>
  [...document.querySelectorAll("#wiz li:not(.plain)")].map(({ className }) => className || "open");
const stored = () => readJson("qlm-wizard", (value) => value, null);

test.each([
  ["nothing", null, null],
  ["the first step", { step: 1 }, null],
  ["the second step", { step: 2 }, "2."],
  ["the end", { step: 3, done: true }, null],
])("after a start with %s stored the guide goes on where it was", async (_, progress, heading) => {
  if (progress) FirstTripWizard.put(progress);
  setUpWizard();
  await vi.advanceTimersByTimeAsync(5900);
  expect(document.querySelector("#wiz")).toBeNull();
  await vi.advanceTimersByTimeAsync(200);
  expect(document.querySelector("#wiz h2")?.textContent.slice(0, 2) ?? null).toBe(heading);
});

test("in test mode there is no guide", async () => {
  session.test = true;
  FirstTripWizard.put({ step: 3 });
  setUpWizard();
  await vi.advanceTimersByTimeAsync(7000);
  expect(document.querySelector("#wiz, #wizBtn")).toBeNull();
});

test("the maps are ticked while their tiles are there, and can be fetched once there is a position", async () => {
  setUpWizard();
  await press("#wizBtn");
  const download = () => document.querySelector<HTMLButtonElement>("[data-w=dl]")!;
  expect([rows(), download().disabled]).toEqual([["ok", "open", "open"], true]);

  AM.me = here;
  await vi.advanceTimersByTimeAsync(2500);
  expect([rows(), download().disabled]).toEqual([["ok", "ok", "open"], false]);
  // The device was full a moment ago.
  writeJson("qlm-mapfull", Date.now());
  await press("[data-w=dl]");
  await vi.advanceTimersByTimeAsync(20_000);
  expect(rows()).toEqual(["ok", "ok", "ok"]);

  fakeTiles();
  await vi.advanceTimersByTimeAsync(2600);
  expect(rows()).toEqual(["ok", "ok", "open"]);
});

test.each([
  ["the recording is saved", { ending: "saved" }, ".qdok", true],
  ["there was no room for the recording", { ending: "kept" }, ".qdok", false],
  ["the recording could not be ended", { ending: "failed" }, ".qdok", false],
  ["the angler stays", { ending: "saved" }, ".qdno", false],
  ["the boat is on a mission", { ending: "saved", isBusy: true }, ".qdok", false],
] as const)("closing the app: %s", async (_, given, answer, closes) => {
  ending = given.ending;
  if ("isBusy" in given) Course.setOff(scanOf([]));
  FirstTripWizard.open(2);
  await press("[data-w=exit]");
  await press(answer);
  expect(exitApp).toHaveBeenCalledTimes(closes ? 1 : 0);
  expect(stored()).toEqual({ step: closes ? 3 : 2 });
  expect(document.querySelector("#err")!.textContent !== "").toBe(ending === "failed");
});

test("boat, home and scan tick the last step, and its button ends the guide for good", async () => {
  FirstTripWizard.open(3);
  Object.assign(Auto, { connected: true, homePt: here });
  Course.setOff(scanOf([]));
  await vi.advanceTimersByTimeAsync(2500);
  expect(rows()).toEqual(["ok", "ok", "ok"]);
  await press("[data-w=fin]");
  expect([document.querySelector("#wiz"), stored()]).toEqual([null, { step: 3, done: true }]);
  Object.assign(Auto, { connected: false, homePt: null });
  Course.isHome();
});
