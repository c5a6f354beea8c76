// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import type { CloudScan } from "./cloud";
import { updateMarks } from "./recordings";
import { UpQ } from "./upload-queue";

const START = Date.UTC(2024, 4, 17, 5);
const MINUTE = 60_000;
const KEY = `live:${START}`;

/** A position each minute. */
function recording(minutes: number): File {
  // Both ends have a position, so 30 minutes give 31 rows, the last one at `START` plus 30
  // minutes. The file's `lastModified` is that same moment.
  const rows = Array.from({ length: minutes + 1 }, (_, i) => `48,17,2,,${START + i * MINUTE}`);
  return new File([["header", ...rows].join("\n")], "live.csv", { lastModified: START + minutes * MINUTE });
}

const uploaded = (minutes: number, at = START): CloudScan => ({
  id: 1,
  lat: 48,
  lon: 17,
  created_ms: at,
  dur_ms: minutes * MINUTE,
});

/** The recordings' sonar. */
const sonar = new Map<string, Blob>();
// The map is empty during the first test, so its recordings have no sonar and the depths alone
// decide.
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) =>
    body({ get: (key: string) => sonar.get(key) }),
}));

// Each row has the time of an earlier upload mark or null, the account's list, and whether the
// recording should end up marked. It always lasts 30 minutes, so a scan of 10 minutes covers only
// a part of it.
test.each([
  ["another tablet has put it there", null, [uploaded(30)], true],
  ["it went on after its upload", START + 10 * MINUTE, [uploaded(10)], false],
  ["it was joined with the next one, and the account has the first", null, [uploaded(10)], false],
  ["it was deleted there", START + 40 * MINUTE, [], false],
  ["it lies there since its upload", START + 40 * MINUTE, [uploaded(30)], true],
  ["it was uploaded after the list was asked for", Date.now() + MINUTE, [], true],
  ["only another scan of that morning is there", null, [uploaded(30, START + 5 * MINUTE)], false],
])("a recording counts as saved only when the account has all of it: %s", async (_, mark, scans, saved) => {
  localStorage.setItem("qlm-upd", JSON.stringify(mark ? { [KEY]: mark } : {}));
  // The last argument is when the list was asked for. A mark one minute later than that outlives
  // an empty list, which can't know of the upload yet.
  await updateMarks(new Map([[KEY, recording(30)]]), scans, Date.now());
  expect(Object.hasOwn(UpQ.done(), KEY)).toBe(saved);
});

test("a recording with sonar isn't saved while the account has its depths alone", async () => {
  // Removes the mark that the previous test may have left for the same key.
  localStorage.clear();
  sonar.set(`son:${KEY}`, new Blob(["1,2"]));
  const recordings = new Map([[KEY, recording(30)]]);
  const saved = async (file: string) => {
    await updateMarks(recordings, [{ ...uploaded(30), file }], Date.now());
    return Object.hasOwn(UpQ.done(), KEY);
  };
  // Both calls differ only in the file's name. They run one after the other, the depths first, so
  // the mark that the zip brings can't affect the first answer.
  expect([await saved("1.csv"), await saved("1.zip")]).toEqual([false, true]);
});
