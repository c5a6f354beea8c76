// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { mayLeaveByItself } from "../app/leave";
import { notices } from "../app/message";
import { session } from "../app/session";
import { render } from "../base/dom";
import { texts } from "../texts";
import { keepPicked } from "./picked-files";
import { isOnlyHere, savePicked } from "./save-picked";
import { srvUpload } from "./upload";
import { UpQ } from "./upload-queue";

/** The scan store; null when it has no room. */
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

const pick = () =>
  Promise.all(
    ["5.zip", "6.zip"].map((name, created) =>
      keepPicked({ file: new File(["scan"], name), sonar: null, meta: { name, created } }),
    ),
  );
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

test("a reason for which the account refuses several files is told once, until it has them all", async () => {
  vi.mocked(srvUpload).mockResolvedValue("Full.");
  await savePicked(await pick());
  const refusal = "5.zip, 6.zip: The scan is shown, but was not saved to your account: Full.";
  expect(told()).toEqual([refusal]);

  vi.mocked(srvUpload).mockResolvedValue("");
  const again = async ({ key, meta }: { key: string; meta: { name: string } }) => {
    UpQ.add(key, meta);
    await UpQ.runNext();
    return told();
  };
  const [first, second] = UpQ.get();
  expect(await again(first)).toContain(refusal);
  expect(await again(second)).not.toContain(refusal);
});

test("files without room on the device go up one after another, and the page stays for them", async () => {
  stored = null;
  const sent: (() => void)[] = [];
  vi.mocked(srvUpload).mockImplementation(() => new Promise((resolve) => sent.push(() => resolve(""))));
  await savePicked(await pick());
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  expect(told().join()).toMatch(/^5.zip, 6.zip: This device has no room/);
  expect(await mayLeaveByItself()).toBe(false);

  sent[0]();
  await vi.waitFor(() => expect(sent).toHaveLength(2));
  sent[1]();
  await vi.waitFor(() => expect(told().join()).toMatch(/^2 scans saved/));
  expect(await mayLeaveByItself()).toBe(true);
});

test("a file that the account has got at the second try is no longer called unsaved", async () => {
  stored = null;
  vi.mocked(srvUpload).mockResolvedValue("Full.");
  await savePicked(await pick());
  await vi.waitFor(() => expect(told().join()).toMatch(/not saved to your account: Full/));
  vi.mocked(srvUpload).mockResolvedValue("");
  await savePicked(await pick());
  await vi.waitFor(() => expect(told().join()).toMatch(/2 scans saved/));
  expect(told().join()).not.toMatch(/not saved/);
});

test("without room and without internet the page stays until the account has the file, picked once or twice", async () => {
  stored = null;
  vi.mocked(srvUpload).mockClear().mockResolvedValue(texts.library.noConnection);
  await savePicked(await pick());
  await savePicked(await pick());
  await vi.waitFor(() => expect(srvUpload).toHaveBeenCalledTimes(1));
  expect(told().join()).toMatch(/^5.zip, 6.zip: This device has no room/);
  expect([isOnlyHere(), await mayLeaveByItself()]).toEqual([true, false]);

  vi.mocked(srvUpload).mockResolvedValue("");
  window.dispatchEvent(new Event("online"));
  await vi.waitFor(() => expect(told().join()).toMatch(/^2 scans saved/));
  expect(srvUpload).toHaveBeenCalledTimes(3);
  expect([isOnlyHere(), await mayLeaveByItself()]).toEqual([false, true]);
});
