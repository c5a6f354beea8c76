// @vitest-environment happy-dom

import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { app } from "../app/state";
import { render } from "../base/dom";
import type { CanvasPoint } from "../boat/am";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { Ed, type EditorMode, Go } from "../boat/drawing";
import { BoatCmd } from "../boat/frames";
import { boatRemark } from "../boat/messages";
import { Zones } from "../boat/no-go-zones";
import { autopilotPanel } from "../panel/markup";
import { placeOpened } from "../places/news";
import { setUpBattery } from "./battery";
import { beginEditor, setUpEditor } from "./editor";
import { endEditor } from "./editor-bar";
import { confirmEdit } from "./editor-confirm";
import { dragPoint, grabPoint, tapDrawing } from "./editor-fingers";
import { setHome } from "./home";
import { setUpPlan } from "./plan";
import { setUpBoatTrips } from "./trip";
import { setUpTripDialog } from "./trip-dialog";
import { setUpZones } from "./zones";

vi.mock("../boat/messages", { spy: true });
vi.mock("./home", { spy: true });

const said = vi.fn();
const { started, maySend } = vi.hoisted(() => ({ started: vi.fn(), maySend: vi.fn(() => true) }));
vi.mock("./upload", async (original) => ({ ...(await original<object>()), sendPlan: started, maySend }));

beforeAll(() => {
  document.body.innerHTML = `<div></div><div class="round" data-buttons="header"></div>`;
  render(autopilotPanel(), document.querySelector("div")!);
  setUpZones();
  setUpBattery();
  setUpPlan();
  setUpEditor();
  setUpBoatTrips();
  // The dialog's interval would run on after the test.
  vi.useFakeTimers();
  setUpTripDialog();
  vi.useRealTimers();
  vi.mocked(boatRemark).mockImplementation(said);
});

/** A metre is a pixel, and the boat lies in the middle of the map, at 400, 300. */
beforeEach(() => {
  if (Ed.mode) endEditor(true);
  AM.origin(48, 17, true);
  Object.assign(AM, { W: 800, H: 600, cx: 0, cy: 0, mpp: 1, rot: 0 });
  Object.assign(Auto, {
    boat: { ...AM.ll(0, 0), t: 0 },
    homePt: null,
    connected: true,
  });
  Course.isHome();
  Course.planned([]);
  app.currentPins = [];
  Zones.list = [];
  vi.clearAllMocks();
});

const at = (x: number, y: number) => AM.ll(...AM.toW(x, y));
const pointOf = ({ lat, lon }: { lat: number; lon: number }) =>
  AM.toS(...AM.xy(lat, lon)).map(Math.round) as CanvasPoint;
const points = () => Ed.pts?.map(pointOf);
const zoneAround = (x: number, y: number) => {
  const corners = [at(x - 20, y - 20), at(x + 20, y - 20), at(x + 20, y + 20), at(x - 20, y + 20)];
  Zones.list.push({ id: 1, name: "reeds", pts: corners.map(({ lat, lon }) => [lat, lon] as const) });
};
const bar = () => document.querySelector("#apBar")!.textContent;

test("a new area lies ahead of the boat, however the map is turned, and has its lanes", () => {
  AM.rot = Math.PI / 2;
  beginEditor("area");
  const { th, a, b } = Auto.rect!;
  expect([th, b![0] - a[0], b![1] - a[1]]).toEqual([Math.PI / 2, 80, 60]);
  expect(Course.plan).toHaveLength(26);
  expect(bar()).toContain("13 passes");
  // The same button again drops it.
  beginEditor("area");
  expect([Ed.mode, Auto.rect, Course.plan]).toEqual([null, null, []]);
});

test.each<[string, EditorMode, () => void, string]>([
  ["nobody knows where the map is", "area", () => Object.assign(AM, { lat0: Number.NaN }), "no position yet"],
  ["the boat follows its lanes", "poly", () => Course.setOff(scanOf([])), "under way"],
  ["there is no home to lead to", "back", () => {}, "home point first"],
])("refused: %s", (_, mode, arrange, reason) => {
  arrange();
  beginEditor(mode);
  expect(Ed.mode).toBeNull();
  expect(said.mock.lastCall?.[0]).toContain(reason);
});

test("a corner comes onto the edge that was tapped, and goes again; three stay", () => {
  beginEditor("poly");
  expect(points()).toEqual([
    [365, 288],
    [435, 288],
    [435, 232],
    [365, 232],
  ]);
  tapDrawing([440, 260]);
  expect([points()![2], Ed._sel]).toEqual([[440, 260], 2]);
  const remove = document.querySelector<HTMLElement>("#apBarDel")!;
  for (let i = 0; i < 4; i++) remove.click();
  expect(points()).toEqual([
    [365, 288],
    [435, 288],
    [435, 232],
  ]);
  expect(said.mock.lastCall?.[0]).toContain("at least 3");
});

test("a route takes the spot that was meant, ends with holding, and stays out of the zones", () => {
  const { lat, lon } = at(500, 300);
  app.currentPins = [{ la: lat, lo: lon, d: 2, note: "gravel" }];
  zoneAround(600, 300);
  beginEditor("route");
  tapDrawing([510, 310]);
  tapDrawing([600, 300]);
  tapDrawing([500, 400]);
  expect(points()).toEqual([
    [500, 300],
    [500, 400],
  ]);
  expect(Course.plan.map(({ action }) => action)).toEqual([0, BoatCmd.HOLD]);
  const offset = grabPoint([510, 405])!;
  dragPoint([560, 405], offset);
  dragPoint([610, 305], offset);
  expect(points()![1]).toEqual([550, 400]);
});

test("the target and the home are dragged by their icons", () => {
  beginEditor("goto");
  const offset = grabPoint([400, 250])!;
  dragPoint([450, 250], offset);
  expect(pointOf(Go.target!)).toEqual([450, 270]);
  expect(bar()).toContain("stays in place");

  beginEditor("home");
  tapDrawing([420, 320]);
  void confirmEdit();
  expect(pointOf(vi.mocked(setHome).mock.lastCall![0])).toEqual([420, 320]);
  expect(Ed.mode).toBeNull();
});

test("a scan sets off after a yes, unless the boat was stopped meanwhile or a zone lies in its way", async () => {
  const confirm = vi.spyOn(QDlg, "confirm").mockResolvedValue(true);
  const alert = vi.spyOn(QDlg, "alert").mockResolvedValue(true);
  beginEditor("area");
  zoneAround(400, 250);
  await confirmEdit();
  expect([alert.mock.calls.length, confirm.mock.calls.length, Ed.mode]).toEqual([1, 0, "area"]);

  Zones.list = [];
  // The route can't be sent yet, for example without a home: the drawing stays.
  maySend.mockReturnValueOnce(false);
  await confirmEdit();
  expect([confirm.mock.calls.length, Ed.mode]).toEqual([0, "area"]);

  confirm.mockImplementationOnce(async () => {
    Auto.stops++;
    return true;
  });
  await confirmEdit();
  expect([started.mock.calls.length, Ed.mode]).toEqual([0, "area"]);
  await confirmEdit();
  expect([started.mock.calls.length, Course.plan.length]).toEqual([1, 26]);
});

test.each(["home", "zone", "back"] as const)(
  "an area that waits is still there after the mode %s",
  (mode) => {
    Auto.homePt = at(100, 100);
    beginEditor("area");
    const { plan } = Course;
    beginEditor(mode);
    endEditor(true);
    expect(Course.plan).toBe(plan);
    expect(plan).toHaveLength(26);
  },
);

test("a finished scan makes way for a target, and one that was sent again doesn't", () => {
  beginEditor("area");
  endEditor(false);
  const { plan } = Course;
  Course.setOff(scanOf(plan));
  Course.done();
  Course.setOff(scanOf(plan));
  Course.stopped();
  beginEditor("goto");
  expect(Course.plan).toBe(plan);
  Course.goesOn();
  Course.done();
  Course.isHome();
  beginEditor("home");
  expect(Course.plan).toBe(plan);
  beginEditor("goto");
  expect([Course.plan, Auto.rect]).toEqual([[], null]);
});

test("a target waits for the boat's home, but nothing that wasn't sent follows to another place", () => {
  beginEditor("area");
  beginEditor("goto");
  tapDrawing([500, 400]);
  const { target } = Go;
  beginEditor("home");
  endEditor(true);
  beginEditor("goto");
  expect(Go.target).toBe(target);
  beginEditor("home");
  placeOpened();
  expect([Go.target, Course.plan]).toEqual([null, []]);
});

test("a zone is kept under its name", async () => {
  vi.spyOn(QDlg, "prompt").mockResolvedValue("  ");
  beginEditor("zone");
  for (const corner of [
    [300, 300],
    [350, 300],
    [350, 350],
  ] as const)
    tapDrawing([...corner]);
  await confirmEdit();
  expect(Zones.list).toMatchObject([
    { name: "No-go 1", pts: [expect.any(Array), expect.any(Array), expect.any(Array)] },
  ]);
});
