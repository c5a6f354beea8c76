// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import type { Pin } from "../app/pin";
import { app, setCurrentPins } from "../app/state";
import { query } from "../base/dom";
import { AM } from "../boat/am";
import { openTrip } from "../mission/trip";
import { testGrid } from "../scan/testing";
import { MapMenu } from "./context-menu";

vi.mock("../mission/trip", { spy: true });

const menu = () => query("#apMenu")!;
const entries = () => [...menu().querySelectorAll("button")].map((button) => button.textContent?.trim());
const pinAt = (x: number, y: number, more: Partial<Pin> = {}): Pin => {
  const { lat, lon } = AM.ll(x, y);
  return { la: lat, lo: lon, d: 0, ...more };
};

const lift = (button?: HTMLElement) => button?.dispatchEvent(new MouseEvent("click", { detail: 1 }));

function choose(label: string): void {
  const button = [...menu().querySelectorAll("button")].find(({ textContent }) =>
    textContent?.includes(label),
  );
  vi.advanceTimersByTime(500);
  button?.dispatchEvent(new PointerEvent("pointerdown"));
  lift(button);
}

/** A metre is a pixel, and the middle of the canvas lies at 400, 300. */
beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  document.body.innerHTML = '<div id="apMenu" hidden></div> <div id="apGo" hidden></div>';
  AM.origin(48, 17, true);
  Object.assign(AM, { W: 800, H: 600, cx: 0, cy: 0, mpp: 1, rot: 0 });
  app.grid = null;
  setCurrentPins([]);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test.each([
  ["its tip", [400, 300], 1],
  ["its icon, 31 px above", [400, 269], 1],
  ["the first of two at one point", [440, 300], 0],
  ["none that is 32 px away", [400, 332], -1],
] as const)("a finger finds %s", (_, at, expected) => {
  setCurrentPins([pinAt(40, 0), pinAt(0, 0), pinAt(40, 0)]);
  expect(MapMenu.hit([...at])).toBe(expected);
});

test("a point becomes a spot of the chosen kind, with its depth", () => {
  app.grid = testGrid(10, 10, () => 2.345);
  MapMenu.menu([405, 295]);
  expect(menu().querySelector("p")?.textContent).toBe("Mark a spot · depth 2.35 m");
  // The finger that opened the menu is lifted over it.
  lift(menu().querySelector("button")!);
  expect([menu().hidden, app.currentPins.length]).toEqual([false, 0]);
  choose("Bite");
  expect(menu().hidden).toBe(true);
  expect(app.currentPins).toMatchObject([
    { la: expect.closeTo(48.000045), d: 2.35, note: "Bite", k: "zaber" },
  ]);
});

test("a spot offers what can be done with it, with its name as it was written", () => {
  setCurrentPins([pinAt(0, 0, { note: "<b>Old</b> oak", d: 1.5 })]);
  MapMenu.menu([400, 300]);
  expect(menu().querySelector("p")?.textContent).toBe("<b>Old</b> oak · 1.50 m");
  expect(entries()).toEqual([
    "Send boat here",
    "Share place",
    "Open in the map",
    "Change icon",
    "Delete point",
    "Close",
  ]);
  vi.mocked(openTrip).mockImplementationOnce(() => {});
  choose("Send boat here");
  expect(openTrip).toHaveBeenCalledWith(app.currentPins[0]);
});

test.each([
  ["an empty note", undefined, "Bait drop"],
  ["the name of a kind", "GPS point", "Bait drop"],
  ["never the angler's own words", "Old oak", "Old oak"],
])("another icon replaces %s", (_, note, expected) => {
  setCurrentPins([pinAt(0, 0, { note, k: "gps" })]);
  MapMenu.menu([400, 300]);
  choose("Change icon");
  choose("Bait drop");
  expect(app.currentPins).toMatchObject([{ k: "vyvazka", note: expected }]);
});

test("the spot that was asked about is deleted, wherever it stands by then, and no other one", async () => {
  const [first, second, third] = [pinAt(99, 0), pinAt(0, 0), pinAt(0, 99)];
  const answer = vi.spyOn(QDlg, "confirm");
  const ask = async (during: Pin[], answered = true) => {
    setCurrentPins([first, second, third]);
    MapMenu.menu([400, 300]);
    answer.mockImplementationOnce(async () => {
      setCurrentPins(during);
      return answered;
    });
    choose("Delete");
    await answer.mock.results.at(-1)?.value;
    await Promise.resolve();
    return app.currentPins;
  };
  expect(await ask([second, third])).toEqual([third]);
  expect(await ask([first, third])).toEqual([first, third]);
  expect(await ask([second, third], false)).toEqual([second, third]);
});
