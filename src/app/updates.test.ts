// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { AppUpdate } from "./updates";

/**
 * The functions read the fields at each call, so a test changes the shell's answer by assigning
 * `ready` or `status` between two polls.
 */
const shell = {
  ready: "",
  status: "current|0",
  setToken() {},
  updateReady: () => shell.ready,
  updateStatus: () => shell.status,
  checkUpdate: vi.fn(),
  reloadNow: () => false,
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("AndroidShell", shell);
  vi.stubGlobal("caches", { keys: async () => [] });
  document.body.innerHTML = '<div id="notices"></div><aside><p id="drwVer"></p></aside>';
  // AppUpdate is one object for all tests that use the import above, so its fields are put back by
  // hand. Negative infinity lies before every time of the clock.
  Object.assign(AppUpdate, {
    ver: "",
    mini: false,
    el: null,
    toasted: false,
    tChk: Number.NEGATIVE_INFINITY,
  });
  Object.assign(shell, { ready: "", status: "current|0" });
  shell.checkUpdate.mockClear();
});
afterEach(() => {
  // Pending timers run out while the fake clock and the stubs are still there; after the next two
  // lines their callbacks would meet the real globals.
  vi.runAllTimers();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const toasts = () => [...document.querySelectorAll(".toast")].map(({ textContent }) => textContent);

// The columns after the status are the text of the line, whether it warns, the calls of
// checkUpdate and the number of toasts. With "offline" the toast is missing at 5 and there at 6
// and at -1. "constructor" is a name that plain objects inherit, so it must not be taken for a
// known state.
test.each([
  ["current|0", "latest version", false, 0, 0],
  ["offline", "no internet", true, 1, 0],
  ["offline|5", "no internet", true, 1, 0],
  ["offline|6", "no internet", true, 1, 1],
  ["offline|-1", "no internet", true, 1, 1],
  ["failed|9", "unreachable", true, 1, 0],
  ["constructor|0", "", false, 0, 0],
])("the shell says %s", (status, line, warns, checks, notices) => {
  shell.status = status;
  AppUpdate.poll();
  // The second poll shows that neither the check nor the toast is repeated: the counts stay at 1
  // at most.
  AppUpdate.poll();
  const shown = document.querySelector(".updSt")!;
  expect(shown.textContent).toContain(line);
  expect(shown.classList.contains("warn")).toBe(warns);
  expect(shell.checkUpdate).toHaveBeenCalledTimes(checks);
  expect(toasts()).toHaveLength(notices);
});

test("a new version can wait, also after a refresh that failed, until a newer one comes", async () => {
  const press = (id: string) => document.getElementById(id)!.click();
  // Gives the button's label, whether it is disabled, and whether the button for later is hidden.
  const banner = () => {
    const go = document.querySelector<HTMLButtonElement>("#wuGo")!;
    return [go.textContent!.trim(), go.disabled, document.getElementById("wuLater")!.hidden];
  };
  shell.ready = "v2";
  AppUpdate.poll();
  press("wuGo");
  expect(banner()).toEqual(["Refreshing…", true, false]);
  // The async form also lets promise callbacks run between the timers. After this second the
  // failure has been told and the button can be pressed again.
  await vi.advanceTimersByTimeAsync(1000);
  expect(toasts()).toEqual([expect.stringContaining("Refresh failed")]);
  expect(banner()).toEqual(["Refresh", false, false]);

  // Putting v2 off leaves a small banner that another poll with v2 doesn't enlarge; v3 brings back
  // the full one.
  press("wuLater");
  AppUpdate.poll();
  expect(banner()).toEqual(["New version – Refresh", false, true]);
  shell.ready = "v3";
  AppUpdate.poll();
  expect(banner()).toEqual(["Refresh", false, false]);
});

test("the maps that are kept outlast a refresh", async () => {
  const deleted: string[] = [];
  // Of these two caches just the first may go; the second and the stored record must both be there
  // after the refresh.
  const names = ["qlm-app-1", "qlm-podklad"];
  vi.stubGlobal("caches", { keys: async () => names, delete: async (name: string) => deleted.push(name) });
  localStorage.setItem("qlm-mapdl", "{}");
  await AppUpdate.go();
  expect([deleted, localStorage.getItem("qlm-mapdl")]).toEqual([["qlm-app-1"], "{}"]);
});

test("a tap that began before the banner came refreshes nothing", () => {
  shell.ready = "v2";
  AppUpdate.poll();
  // The press comes 50 ms after the banner. A refresh would disable the button, as the test above
  // shows, so an enabled one means that none has begun.
  vi.advanceTimersByTime(50);
  const button = document.querySelector<HTMLButtonElement>("#wuGo")!;
  button.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  button.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
  expect(button.disabled).toBe(false);
});

test.each([
  [404, false],
  [200, true],
])("an outdated package is told of when the service answers %i for a new one", async (status, told) => {
  // The module asks the service only once.
  vi.resetModules();
  await import("../../test/setup");
  const { AppUpdate } = await import("./updates");
  // This shell offers nothing but updateReady, unlike the full stub that it replaces.
  vi.stubGlobal("AndroidShell", { updateReady: () => "" });
  vi.stubGlobal("fetch", async () => new Response(null, { status }));
  AppUpdate.poll();
  // Moving the clock by 0 ms lets the answer of fetch be handled.
  await vi.advanceTimersByTimeAsync(0);
  expect(document.getElementById("apkOld") !== null).toBe(told);
});
