/*
 * Runs raw list entries through `readCloudScans` and checks how they are grouped into lakes, and
 * which scans of a lake are loaded together.
 */
import { expect, test } from "vitest";
import { readCloudScans } from "./cloud";
import { lakesOf, surveysOf } from "./cloud-lakes";

/** A scan this many kilometres north of the first one. */
const at = (id: number, km: number | null, name = "") => ({
  id,
  name,
  lat: km === null ? null : String(48 + km / 110.5),
  lon: km === null ? "" : 17,
});

// The limit is 1.5 km from a lake's first scan. At 2.8 km, scan 3 is only 1.4 from scan 2 but too
// far from scan 1.
test.each([
  ["the first scan decides which others are near", [at(1, 0), at(2, 1.4), at(3, 2.8)], [[1, 2], [3]]],
  ["the first lake within reach wins, not the nearest", [at(1, 0), at(2, 2), at(3, 1.2)], [[1, 3], [2]]],
  ["scans without a position stay together", [at(1, null), at(2, 0), at(3, null)], [[1, 3], [2]]],
])("%s", (_, list, lakes) => {
  expect(lakesOf(readCloudScans(list)).map(({ scans }) => scans.map(({ id }) => id))).toEqual(lakes);
});

test("a lake takes the first name of its scans; short and small ones aren't loaded with the others", () => {
  // Each entry sits at a limit: 60000 ms is long enough, even as text, but 200000 bytes aren't
  // more than the limit.
  const sizes = [
    { dur_ms: "60000", size: 200_001 },
    { dur_ms: 59_999, size: 9e6 },
    { dur_ms: 9e6, size: 200_000 },
  ];
  const [lake] = lakesOf(
    readCloudScans(sizes.map((size, i) => ({ ...at(i, 0, i ? "Šírava" : ""), ...size }))),
  );
  expect([lake.name, surveysOf(lake).map(({ id }) => id)]).toEqual(["Šírava", [0]]);
});
