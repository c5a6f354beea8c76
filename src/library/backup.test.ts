// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { type ReceivedFile, Receiver } from "../../shell/receiver";
import { Live } from "../boat/live";
import { ScanBackup } from "./backup";

/**
 * `vi.mock` is moved above the imports, so what its factory uses must exist by then: hence
 * `vi.hoisted`. `get` is a spy because a test must see whether a recording was read at all.
 */
const { scans, times, get } = vi.hoisted(() => {
  const scans = new Map<string, Blob>();
  return { scans, times: new Map<string, number>(), get: vi.fn((key: string) => scans.get(key)) };
});
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) =>
    body({ getAllKeys: () => [...scans.keys()], get }),
  timesStored: (key: string) => times.get(key) ?? 0,
}));
/**
 * Raises the count along with the new content: the backup looks at the count first, and would pass
 * over a changed recording whose count stayed the same.
 */
const store = (key: string, parts: BlobPart[]) => {
  scans.set(key, new Blob(parts));
  times.set(key, (times.get(key) ?? 0) + 1);
};

/**
 * Local time, with months counted from 0: 4 is May. The names expected below, 20260517-053000 and
 * a minute later 053100, follow from it.
 */
const start = new Date(2026, 4, 17, 5, 30).getTime();
const first = `live:${start}`;
const second = `live:${start + 60_000}`;
const csv = "latitude,longtitude,depth,temperature,time\n48,17,2,18,1\n";

let files: ReceivedFile[];
let shell: Record<"backupBegin" | "backupChunk" | "backupEnd" | "backupAbort", ReturnType<typeof vi.fn>>;

beforeEach(() => {
  localStorage.clear();
  Object.assign(Live, { on: false, preview: false });
  // The counts in `times` stay. The backup module remembers counts from one test to the next, and
  // starting again at 1 could make a fresh recording look already copied.
  scans.clear();
  // Two slices and a rest.
  store(first, [csv, Array.from({ length: 200_000 }, (_, i) => 1e8 + i).join()]);
  store(second, [csv]);
  files = [];
  const receiver = new Receiver((file) => files.push(file));
  // Each spy passes on to the real receiver, so a test can replace a single answer and the calls
  // after it work again.
  shell = {
    backupBegin: vi.fn((name: string) => receiver.begin(name, "")),
    backupChunk: vi.fn((file: ShellFile, text: string) => receiver.chunk(file, text)),
    backupEnd: vi.fn((file: ShellFile) => receiver.end(file)),
    backupAbort: vi.fn((file: ShellFile) => receiver.abort(file)),
  };
  Object.assign(window, { QLM_NATIVE: true, AndroidShell: shell });
});

const names = () => files.map(({ name }) => name);
const [one, two] = ["qlm-sken-20260517-053000.csv", "qlm-sken-20260517-053100.csv"];

test("recordings are copied byte for byte, and read again only when they have changed", async () => {
  await ScanBackup.all();
  expect(names()).toEqual([one, two]);
  // Forgets the calls of the first run but keeps what `get` does.
  get.mockClear();
  await ScanBackup.all();
  expect([get.mock.calls, names()]).toEqual([[], [one, two]]);
  for (const [i, scan] of [...scans.values()].entries()) {
    expect((await files[i].content.text()) === (await scan.text())).toBe(true);
  }

  // The longer content gives another size, so the recording is sent again. The ledger has one
  // entry for each key and still counts 2 after three files.
  store(second, [csv, "48,17,2,18,2\n"]);
  await ScanBackup.all();
  expect([names(), ScanBackup.count()]).toEqual([[one, two, two], 2]);
});

// The number in each case is how often the shell must be told to abort: not at all if it never
// began.
test.each([
  ["refuses to begin", () => shell.backupBegin.mockReturnValueOnce(false), 0],
  [
    "refuses the second slice",
    () => shell.backupChunk.mockReturnValueOnce(true).mockReturnValueOnce(false),
    1,
  ],
  ["finds no space at the end", () => shell.backupEnd.mockReturnValueOnce(false), 1],
  [
    "fails",
    () =>
      shell.backupChunk.mockImplementationOnce(() => {
        throw new Error();
      }),
    1,
  ],
])("a shell that %s has no copy, which is made next time and holds up no other", async (_, fail, dropped) => {
  fail();
  await ScanBackup.all();
  expect([names(), Object.keys(ScanBackup.get())]).toEqual([[two], [second]]);
  expect(shell.backupAbort).toHaveBeenCalledTimes(dropped);
  await ScanBackup.all();
  // The second run sends only the recording that failed, so its file comes last.
  expect(names()).toEqual([two, one]);
});

test("nothing is copied while something is recorded; a preview is no recording", async () => {
  Live.on = true;
  await ScanBackup.all();
  expect(files).toEqual([]);
  Live.preview = true;
  await ScanBackup.all();
  expect(files).toHaveLength(2);
});
