// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { byId } from "../base/dom";
import { searching } from "../places/searches";
import { Sess } from "../places/sess";
import type { GridSet } from "../scan/grid";
import { GridWorker } from "../scan/grid-worker";
import { gridsOf } from "../scan/gridding";
import { renderPage } from "../start/page";
import { texts } from "../texts";
import { excuseEmptyMap, rebuild, rebuildAwaited, setUpRebuild } from "./rebuild";
import { addScanToMap } from "./scans";

vi.mock("../map/drawing", () => ({ drawMap() {}, clearMap() {} }));
vi.mock("../echo/builder", () => ({ buildEcho: async () => false }));

/** Two lanes of 40 m. */
function survey(): string {
  const rows = ["latitude,longitude,depth,time"];
  // A step of 9e-6 degrees north is about 1 m. From i = 40 on, the second lane starts again at
  // latitude 48, about 3 m further east.
  for (let i = 0; i < 80; i++) rows.push(`${48 + (i % 40) * 9e-6},${17 + (i < 40 ? 0 : 4e-5)},2,${i * 1000}`);
  return rows.join("\n");
}

beforeEach(() => {
  renderPage();
  Object.assign(app, { scans: [], grid: null });
  addScanToMap({ text: survey(), name: "" });
});

test("a grid that was under way doesn't bring back a scan that was removed meanwhile", async () => {
  let finish = (_: GridSet) => {};
  // The first grid stays under way until the test calls `finish`, which leaves time to remove the
  // scan.
  const gridding = vi.spyOn(GridWorker, "run").mockReturnValueOnce(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  const rebuilding = rebuildAwaited();
  // The scan may go only once the worker has its job; otherwise the job would never have held it.
  await vi.waitFor(() => expect(gridding).toHaveBeenCalled());
  app.scans.pop();
  rebuild();
  // The late result is the real grid of the job that still had the scan, so it could be shown if
  // nobody checked.
  finish(gridsOf(gridding.mock.calls[0][0]));
  expect([await rebuilding, app.grid]).toEqual([false, null]);
});

test("scans that come while a grid is made follow together in the next one", async () => {
  const [first] = app.scans;
  const shown: number[] = [];
  const arrives = () => shown.push(app.scans.length);
  // The spy may still hold the calls of the test before, and this test counts them.
  const gridding = vi.spyOn(GridWorker, "run").mockClear();
  // Both scans arrive inside the first run, after its job was made, so that job can't contain
  // them.
  gridding.mockImplementationOnce(async (job) => {
    for (const name of ["second", "third"]) {
      app.scans.push({ ...first, name });
      rebuildAwaited(arrives);
    }
    return gridsOf(job);
  });
  expect([await rebuildAwaited(arrives), app.grid?.n]).toEqual([true, 3]);
  await rebuildAwaited(arrives);
  // Four calls have passed `arrives`, yet it and the worker have each run only twice.
  expect([shown.length, gridding.mock.calls.length]).toEqual([2, 2]);
});

test("a list that can't be drawn is told, and the next one is drawn", async () => {
  // Only the first run fails. The second one uses the real worker function again and must also
  // clear the message.
  vi.spyOn(GridWorker, "run").mockRejectedValueOnce(new Error("No memory."));
  expect([await rebuildAwaited(), byId("err").textContent]).toEqual([false, "No memory."]);
  expect([await rebuildAwaited(), byId("err").textContent]).toEqual([true, ""]);
});

test("a scan that is removed while its grid is made behind the boat mode doesn't come back", async () => {
  app.boatMode = true;
  const rebuilding = rebuildAwaited();
  // After its first step a grid is finished, even if another rebuild begins.
  const { sc } = app.scans[0].prep.pts[0];
  // Finishing changes `sc` of the points, which shows that the first step is done. Polling without
  // a pause catches the moment before the grid is complete, as the next line checks.
  await vi.waitUntil(() => app.scans[0].prep.pts[0].sc !== sc, { interval: 0 });
  expect(app.grid).toBeNull();
  app.scans.pop();
  rebuild();
  expect([await rebuilding, app.grid]).toEqual([false, null]);
  // `app` is shared by the tests, and `beforeEach` resets only its scans and grid.
  app.boatMode = false;
});

test("the caller learns whether the map shows scans", async () => {
  expect([await rebuildAwaited(), app.grid?.n]).toEqual([true, 1]);
  app.scans[0].on = false;
  // With no scan shown and no position known, there isn't even an empty grid.
  expect([await rebuildAwaited(), app.grid]).toEqual([false, null]);
});

test("an empty map doesn't say that there are no scans while the account is asked", async () => {
  setUpRebuild();
  app.scans = [];
  // Only the start is compared, because without a position a second sentence follows.
  const saysNone = () => byId("err").textContent.startsWith(texts.survey.noScan);
  await searching(async () => {
    rebuild();
    expect(saysNone()).toBe(false);
  });
  // No rebuild is called here after the search: its end alone must bring the message.
  expect(saysNone()).toBe(true);
});

test("a map that fills by itself isn't called empty any more", async () => {
  excuseEmptyMap(texts.places.newPlace);
  await rebuildAwaited(() => {});
  expect(byId("err").textContent).toBe("");
});

test("the message about a new, empty place survives the end of a search, but not a change of place", async () => {
  setUpRebuild();
  app.scans = [];
  // The places have coordinates, so the empty map has a position and its message comes without the
  // addition about a missing one. That is why the whole text can be compared below.
  const place = (id: string) => ({ id, name: id, lat: 48, lon: 17, t0: 1, t1: 1, scans: [], rect: null });
  Sess.d = { list: [place("new"), place("other")], cur: "new" };
  await rebuildAwaited();
  excuseEmptyMap(texts.places.newPlace);
  await searching(async () => {});
  expect(byId("err").textContent).toBe(texts.places.newPlace);
  // Only the current place changes; the scans stay empty. The excuse belonged to the place before,
  // so the usual message returns.
  Sess.d.cur = "other";
  rebuild();
  expect(byId("err").textContent).toBe(texts.survey.noScan);
});

test("the map gets the last value of a slider that moves on while it is smoothed", async () => {
  setUpRebuild();
  await rebuildAwaited();
  const slider = byId<HTMLInputElement>("optSmooth");
  // Both events come without a pause, so 0 arrives while 3 is still being worked on.
  for (const value of ["3", "0"]) {
    slider.value = value;
    slider.dispatchEvent(new Event("input"));
  }
  // A smoothing of 0 leaves the depths as they are, so equality with `filledRaw` proves that the
  // value 3 didn't have the last word.
  await vi.waitFor(() => expect(app.grid!.z).toEqual(app.grid!.filledRaw));
});
