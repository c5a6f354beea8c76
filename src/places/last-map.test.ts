// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { LoadedScan } from "../scan/records";
import { testGrid } from "../scan/testing";
import { en } from "../texts/en";
import type { ReadyMap } from "./last-map";

// With spy, the real functions still run but their calls are recorded; the last test reads from
// them what was offered.
vi.mock("../map/composite", { spy: true });

const LAKE = [48.789, 22.012] as const;

// The module keeps in variables whether the picture is over, and that would last into the next
// test. Each test therefore gets new modules, imported inside it, and the texts have to be set on
// the new ones.
beforeEach(async () => {
  vi.resetModules();
  (await import("../texts")).useTexts(en);
  document.documentElement.lang = "en";
});

/** The page starts with this picture. */
async function start(change: Partial<ReadyMap> = {}) {
  const { lastMap, setUpLastMap } = await import("./last-map");
  const { loadingDialog, showLoading } = await import("../app/loading");
  const { html, render } = await import("../base/dom");
  const { view } = await import("../map/view");
  // These are the elements that show() writes to or measures. The canvas needs a parent, whose
  // width is compared with that of the picture.
  const page = html`<p id="src"></p><p id="stats"></p><div><canvas></canvas></div>${lastMap()}${loadingDialog()}`;
  const fragment = document.createDocumentFragment();
  render(page, fragment);
  document.body.replaceChildren(fragment);
  view.mapCanvas = document.querySelector("canvas")!;
  // By default the picture fits: its circumstances are those of the test page, with empty parts
  // for the owner and the theme, and its width is 0 because nothing is laid out here. A change to
  // circumstances() must be followed here, or no test sees a picture.
  const last: ReadyMap = {
    picture: new Blob(),
    image: new Image(),
    made: ["", "en", "", "qlm", innerWidth, innerHeight, devicePixelRatio].join("|"),
    ...{ width: 0, height: 300, above: 20, credits: "", source: "", centre: LAKE },
    ...change,
  };
  // Has to be there before setUpLastMap, which looks for it once.
  window.QLMLastMap = Promise.resolve(last);
  setUpLastMap();
  // Lets the promise's callback show the picture, and the timer set by setUpLastMap run, which
  // links the legend to the picture's end.
  await new Promise((resolve) => setTimeout(resolve));
  return showLoading;
}

const isShown = () => !document.getElementById("lastMap")!.hidden;

test("the steps of the loading are told on the picture, and no dialog covers it", async () => {
  const showLoading = await start();
  showLoading("Scan 1/1");
  expect(isShown()).toBe(true);
  expect(document.getElementById("lastMap")!.textContent).toContain("Scan 1/1");
  expect(document.querySelector("dialog[open]")).toBeNull();
});

// Each row breaks one condition and leaves the rest of the picture as it was: the first part of
// the circumstances, the palette, the width, or the stored user.
test.each([
  ["of another account", { made: "somebody|en||qlm|1024|768|1" }],
  ["in other colours", { made: "|en||warm|1024|768|1" }],
  ["of another size", { width: 500 }],
  ["of an account that is signed out", {}, "{}"],
])("a picture %s isn't shown", async (_, change, lastUser = "") => {
  if (lastUser) localStorage.setItem("qlm-user", lastUser);
  // Registered before the check, so that the stored user is cleared even if the test fails.
  onTestFinished(() => localStorage.clear());
  await start(change);
  expect(isShown()).toBe(false);
});

// Three ways to the same end: a signal of the boat, the drawing of a legend, and a tablet position
// 0.1° further north, about 11 km. Once the picture has ended, it no longer stands in for the
// loading dialog.
test.each([
  ["the boat is connected", async () => (await import("../boat/news")).linkBack()],
  ["there is no map", async () => (await import("../map/legend")).legendDrawn()],
  [
    "the tablet is at another water",
    async () => {
      const { Tablet, tabletNews } = await import("../app/tablet");
      Tablet.fix = { lat: LAKE[0] + 0.1, lon: LAKE[1] };
      tabletNews();
    },
  ],
])("the picture goes once %s, and loading has its dialog again", async (_, happen) => {
  const showLoading = await start();
  await happen();
  expect(isShown()).toBe(false);
  showLoading("Scan 1/1");
  expect(document.querySelector("dialog[open]")).not.toBeNull();
});

// Whether the picture fits is worked out when fits() is called, not when it is offered. Each
// change is therefore made after the start, and touches one thing that showsMap compares.
test.each<[string, boolean, (scan: LoadedScan, app: { mapMode: string }, view: { OX: number }) => void]>([
  ["it shows the same", true, () => {}],
  ["another scan is shown", false, (scan) => Object.assign(scan, { on: false })],
  ["the map has another mode", false, (_, app) => Object.assign(app, { mapMode: "relief" })],
  ["the new grid lies elsewhere", false, (_, __, view) => Object.assign(view, { OX: view.OX + 3 })],
])("the real map begins with the picture only where it shows the same: %s", async (_, expected, change) => {
  const { app } = await import("../app/state");
  const { view, shownGround } = await import("../map/view");
  const { bringForPlace } = await import("./map-scans");
  const grid = testGrid(9, 9, () => 1);
  const scan: LoadedScan = {
    name: "",
    prep: { pts: [] } as unknown as LoadedScan["prep"],
    on: true,
    sonar: null,
  };
  // The second scan is switched off, and must not keep the picture from fitting.
  Object.assign(app, { grid, scans: [scan, { ...scan, on: false }] });
  bringForPlace(scan, "live:1 20 30");
  // The box has the picture's size, 0 by 300. The view must stand before shownGround() is read for
  // the picture; the last row then moves OX from 5 to 8.
  Object.assign(view, { boxW: 0, boxH: 300, canvasW: 0, canvasH: 300, scale: 2, OX: 5, OY: 5 });
  await start({ scans: "live:1 20 30", ground: shownGround() });
  change(scan, app, view);
  const { offerPicture } = await import("../map/composite");
  // The last call must still be the one with the picture: its end would offer null.
  expect(vi.mocked(offerPicture).mock.lastCall![0]!.fits()).toBe(expected);
});
