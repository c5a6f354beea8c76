// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { mayLeaveByItself } from "../app/leave";
import { notices } from "../app/message";
import { session } from "../app/session";
import { render } from "../base/dom";
import { texts } from "../texts";
import { keepPicked } from "./picked-files";
import { savePicked } from "./save-picked";
import { srvUpload } from "./upload";
import { UpQ } from "./upload-queue";

/** The scan store; null when it has no space. */
let stored: Map<string, object> | null;

vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) => {
    if (!stored) throw new DOMException("full", "QuotaExceededError");
    const kept = stored;
    return body({
      put: (value: object, key: string) => kept.set(key, value),
      get: (key: string) => kept.get(key),
      delete: (key: string) => kept.delete(key),
    });
  },
}));
vi.mock("./upload", async (original) => ({ ...(await original<object>()), srvUpload: vi.fn() }));

async function pick(): Promise<void> {
  const files = ["5.zip", "6.zip"].map((name, created) => {
    return { file: new File(["scan"], name), sonar: null, meta: { name, created } };
  });
  await savePicked(files, await Promise.all(files.map(keepPicked)));
}
const told = () =>
  [...document.querySelectorAll("#notices :is(p:not([hidden]), .toast)")].map((line) => line.textContent);

vi.spyOn(console, "warn").mockImplementation(() => {});

beforeEach(() => {
  render("", document.body);
  render(notices(), document.body);
  localStorage.clear();
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  stored = new Map();
  vi.stubGlobal("fetch", async () => Response.json({ scans: [] }));
});

test("a refusal is told once, and the others go up with the next runs", async () => {
  vi.mocked(srvUpload).mockResolvedValueOnce("Full.").mockResolvedValue("");
  await pick();
  expect(told()).toEqual(["The scan is shown, but was not saved to your account: Full."]);
  await UpQ.run();
  expect(UpQ.get()).toMatchObject([{ meta: { name: "5.zip" } }]);
});

test("without a connection they wait on the device, and the angler learns of it", async () => {
  vi.mocked(srvUpload).mockResolvedValue(texts.library.noConnection);
  await pick();
  expect(told().at(-1)).toBe(texts.library.uploadLater);
  expect([UpQ.get().length, stored!.size]).toEqual([2, 2]);

  vi.mocked(srvUpload).mockResolvedValue("");
  await UpQ.run();
  expect([UpQ.get().length, stored!.size]).toEqual([0, 0]);
});

test("without space on the device they go up at once, and the page stays until they have", async () => {
  stored = null;
  let answer = (_: string) => {};
  vi.mocked(srvUpload).mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  const saving = pick();
  for (const failure of ["", "Full."]) {
    const before = answer;
    await vi.waitFor(() => expect(answer).not.toBe(before));
    expect(await mayLeaveByItself()).toBe(false);
    answer(failure);
  }
  await saving;
  expect(told().join()).toContain("not saved to your account: Full.");
  expect([UpQ.get(), await mayLeaveByItself()]).toEqual([[], true]);
});
