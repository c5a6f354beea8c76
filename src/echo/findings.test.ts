// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { compose } from "../map/overlays";
import { storePings } from "../scan/pings";
import type { LoadedScan } from "../scan/records";
import { renderPage } from "../start/page";
import { detectFish } from "./findings";
import { EchoWorkers } from "./workers";

// The spy keeps the real module but lets its calls be counted.
vi.mock("../map/overlays", { spy: true });

test("the map is painted once for all scans that are searched", async () => {
  renderPage();
  const painted = vi.mocked(compose).mockImplementation(() => {});
  const ends: (() => void)[] = [];
  // Each search stays pending until its entry in `ends` is called, so the test decides when a scan
  // is done.
  vi.spyOn(EchoWorkers, "search").mockImplementation(
    () => new Promise((resolve) => ends.push(() => resolve({ fish: [], snags: [] }))),
  );
  // A new object with its own recording each time, so the three count as separate scans.
  const scan = (): LoadedScan => {
    const sonar = storePings({
      t: Float64Array.of(0),
      a: [new Uint8Array(100)],
      dec: new Float32Array(256),
      bin: 0.01,
      max: 1,
    });
    return {
      name: "",
      on: true,
      sonar,
      prep: { pts: [], dropGps: 0, dropSpike: 0, temp: Number.NaN, start: 0 },
    };
  };
  for (const each of [scan(), scan(), scan()]) detectFish(each);
  // A timer fires only after the waiting promise callbacks have run, so a painting that they cause
  // would be seen by then.
  const settled = () => new Promise((resolve) => setTimeout(resolve));
  // All three searches must have begun before the first may end.
  await vi.waitUntil(() => ends.length === 3);
  ends[0]();
  ends[1]();
  await settled();
  expect(painted).not.toHaveBeenCalled();
  ends[2]();
  await settled();
  expect(painted).toHaveBeenCalledTimes(1);
});
