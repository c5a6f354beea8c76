// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { app } from "../app/state";
import { unitsChanged } from "../base/units";
import type { RecordedTrip } from "../scan/records";
import { testGrid } from "../scan/testing";
import { setUpTripList } from "./trip-list";

test("a short run over a hole tells the hole's depth, which is rare in the lake", () => {
  document.body.innerHTML = '<select id="pTrip"></select>';
  setUpTripList();
  // The second trip goes down to 9 m although the grid's `dmax` is 4.3, so a label made from the
  // grid would show the wrong depth.
  const trips = [4.3, 9].map((maxd) => ({ t0: 0, t1: 60_000, len: 50, maxd }) as RecordedTrip);
  app.grid = testGrid(1, 1, () => 4, { trips, dmax: 4.3 });
  // Fills the list through the listener that `setUpTripList` added, without choosing a trip.
  unitsChanged();
  const depths = [...document.querySelectorAll("option")].map(({ text }) => text.split("max ")[1]);
  expect(depths).toEqual(["4.3 m", "9.0 m"]);
});
