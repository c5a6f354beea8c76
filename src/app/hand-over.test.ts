// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { handOn, out } from "./hand-over";

/**
 * Divisible by three, so a full piece becomes base64 without padding: 786,432 / 3 * 4 = 1,048,576
 * characters. The one byte left over in the first test becomes 4.
 */
const SLICE = 786_432;
const shell = {
  shareBegin: vi.fn(() => "file" as unknown as ShellFile | false),
  shareChunk: vi.fn((_file: ShellFile, base64: string) => base64.length > 0),
  shareEnd: vi.fn(() => true),
  shareAbort: vi.fn(),
};

beforeEach(() => {
  // Both stubs are needed: `nat` wants the flag and a `shareBegin` function before a file goes to
  // the shell.
  vi.stubGlobal("QLM_NATIVE", true);
  vi.stubGlobal("AndroidShell", shell);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.clearAllMocks();
});

const file = (size: number) => new Blob([new Uint8Array(size)], { type: "image/png" });

test("the tablet gets a file in pieces, one after the other", async () => {
  expect(await out(file(SLICE + 1), "map.png", "")).toBe(true);
  expect(shell.shareChunk.mock.calls.map(([, base64]) => base64.length)).toEqual([1_048_576, 4]);
  expect(shell.shareEnd).toHaveBeenCalledWith("file", "map.png");
});

test("a refused piece is a failure, and the tablet drops the others", async () => {
  // The shell had already given a handle, so the refusal of the second piece must end in an error
  // and not in a download.
  shell.shareChunk.mockReturnValueOnce(true).mockReturnValueOnce(false);
  await expect(out(file(3 * SLICE), "map.png", "")).rejects.toThrow();
  expect(shell.shareAbort).toHaveBeenCalledOnce();
  expect(shell.shareEnd).not.toHaveBeenCalled();
});

test("a file that the tablet doesn't take is offered as a download", async () => {
  // Without a handle nothing was begun, so `out` goes on to the other ways instead of failing.
  shell.shareBegin.mockReturnValueOnce(false);
  const offered = vi.spyOn(URL, "createObjectURL").mockReturnValue("blob:x");
  expect(await out(file(1), "map.png", "")).toBe(true);
  expect(offered).toHaveBeenCalledOnce();
});

test("a button that a wet thumb taps twice gives one file, another button its own", async () => {
  // The second request has the same name and comes within 500 ms, so it reports success without
  // making a file. The third differs in name and goes through at once.
  for (const name of ["spots.gpx", "spots.gpx", "spots.kml"]) await handOn(name, () => file(1));
  expect(shell.shareEnd.mock.calls).toEqual([
    ["file", "spots.gpx"],
    ["file", "spots.kml"],
  ]);
});

test.each([
  ["a finger", "a tablet that calls itself a desktop computer", ["shared"]],
  ["a mouse", "a computer", ["downloaded"]],
])("%s gets the file of %s where it looks for it", async (pointer, _, expected) => {
  vi.stubGlobal("QLM_NATIVE", false);
  vi.stubGlobal("matchMedia", () => ({ matches: pointer === "a finger" }));
  const ways: string[] = [];
  // Sharing is possible in both rows, so only the pointer can explain why the mouse gets a
  // download.
  vi.stubGlobal("navigator", { canShare: () => true, share: async () => ways.push("shared") });
  vi.spyOn(URL, "createObjectURL").mockImplementation(() => {
    ways.push("downloaded");
    return "blob:x";
  });
  expect(await out(file(1), "map.png", "")).toBe(true);
  expect(ways).toEqual(expected);
});
