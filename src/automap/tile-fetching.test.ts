// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { hasSpaceFor } from "../base/disk-space";
import { fakeTiles } from "./fake-tiles";
import { fetchAll, lastUrl, online, urls } from "./tile-fetching";

// The spy keeps the real functions, and a single test can still replace an answer.
vi.mock("../base/disk-space", { spy: true });

let tiles: ReturnType<typeof fakeTiles>;
beforeEach(() => {
  tiles = fakeTiles();
});
afterEach(() => vi.unstubAllGlobals());

const list = (count: number) => Array.from({ length: count }, (_, i) => `https://tiles.test/${i}`);

test("a square is listed by zoom, row and column, and never beyond the last zoom of the pictures", () => {
  const addresses = urls(48.1486, 17.1077, 1500, 13, 20);
  const tilesAt = addresses.map((address) => address.split("/").slice(-3).map(Number));
  const sorted = tilesAt.toSorted((a, b) => a[0] - b[0] || a[1] - b[1] || a[2] - b[2]);
  expect(tilesAt).toEqual(sorted);
  // Zoom 20 is asked for, but the list ends at 18, the sources' own limit; `lastUrl` has to apply
  // the same limit.
  expect([tilesAt[0][0], tilesAt.at(-1)?.[0]]).toEqual([13, 18]);
  expect(lastUrl(48.1486, 17.1077, 1500, 20)).toBe(addresses.at(-1));
});

test("tiles at hand cost no request, and the progress comes every eighth time and at the end", async () => {
  const told: number[] = [];
  await fetchAll(list(20), (done) => told.push(done));
  expect(told).toEqual([8, 16, 20]);
  // Emptied in place, so that only the requests of the second call are counted.
  tiles.asked.length = 0;
  expect(await fetchAll(list(20))).toEqual({ ok: 20, fail: 0, total: 20, noNet: false, stopped: false });
  expect(tiles.asked).toEqual([]);
});

const failing = (count: number) => (address: string) => {
  if (Number(address.split("/").at(-1)) < count) throw new TypeError("no connection");
  return new Response("tile");
};

// Six tiles are fetched at once: when the 30th failure is counted, five others are still under
// way, which makes 35. With 29 the next success sets the row of failures back to zero, and 60 − 29
// = 31 are stored.
test.each([
  ["29 failures in a row are borne", failing(29), { ok: 31, fail: 29, noNet: false }],
  ["30 end it; what is under way still counts", failing(60), { ok: 0, fail: 35, noNet: true }],
  ["a refusal is a failure", () => new Response("", { status: 503 }), { ok: 0, fail: 35, noNet: true }],
  ["where there is no picture none is missing", () => new Response("", { status: 404 }), { ok: 60, fail: 0 }],
])("%s", async (_, answer, expected) => {
  tiles.answer = answer;
  expect(await fetchAll(list(60))).toMatchObject(expected);
});

// The 404 itself is put into the cache, so the second call finds an entry there.
test("a tile that the host doesn't have isn't requested again", async () => {
  tiles.answer = () => new Response("", { status: 404 });
  await fetchAll(list(3));
  tiles.asked.length = 0;
  await fetchAll(list(3));
  expect(tiles.asked).toEqual([]);
});

test("a full store is no missing connection, and gets back the space that the fetch has taken", async () => {
  await fetchAll(list(3));
  tiles.capacity = 10;
  expect(await fetchAll(list(60))).toEqual({ err: expect.stringContaining("This device has no room left") });
  expect(tiles.asked.length).toBeLessThan(20);
  // The first three were found in the cache, not fetched by this call, so the deletion after the
  // refusal spares them.
  expect([...tiles.kept.keys()]).toEqual(list(3));
});

test("the last free space is left to recordings", async () => {
  vi.mocked(hasSpaceFor).mockResolvedValue(false);
  // Restored even when an expectation fails; otherwise later tests would find no space either.
  onTestFinished(() => void vi.mocked(hasSpaceFor).mockRestore());
  expect(await fetchAll(list(60))).toEqual({ err: expect.stringContaining("This device has no room left") });
  expect(tiles.asked).toEqual([]);
});

test("told to stop, it takes no further tile", async () => {
  // `stop` is asked before each tile and once more for the result, so its answer must stay true.
  // Six at once make 12 in two rounds.
  const result = await fetchAll(list(60), undefined, () => tiles.asked.length >= 12);
  expect(result).toEqual({ ok: 12, fail: 0, total: 60, noNet: false, stopped: true });
});

test("the providers learn nothing about the user, and a silent one means no internet", async () => {
  expect(await online()).toBe(true);
  await fetchAll(list(1));
  for (const options of tiles.options) {
    expect(options).toMatchObject({ mode: "cors", credentials: "omit" });
    expect(options.headers).toBeUndefined();
  }
  // Rejects at once in the way an expired time limit does, so the test needn't wait for the 8
  // seconds.
  tiles.answer = () => Promise.reject(new DOMException("too late", "TimeoutError"));
  expect(await online()).toBe(false);
});
