// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { session } from "../app/session";
import { Auto } from "../boat/auto";
import { setUpAtWork } from "../live/at-work";
import { followApproval } from "./approval";

const reload = vi.spyOn(location, "reload").mockImplementation(() => {});
/**
 * The stubbed fetch reads this at each call, so a row can set its answer after followApproval has
 * started.
 */
let approved: boolean;
vi.stubGlobal("fetch", async () => new Response(JSON.stringify({ approved, admin: true })));
// Installed before followApproval runs, so that its timers follow the fake clock.
vi.useFakeTimers();
session.QLM_SRV = { user: "", csrf: "", approved: false, admin: false };
setUpAtWork();
followApproval();

// Each row gives the answer, the stored count before, the connection, the expected reloads and the
// count afterwards.
test.each([
  ["still waiting: the count begins anew", false, "2", false, 0, null],
  ["approved: the page starts again", true, null, false, 1, "1"],
  ["approved while the boat is connected: later", true, "1", true, 0, "1"],
  ["an answer that never matched three starts", true, "3", false, 0, "3"],
])("%s", async (_, answer, before, connected, reloads, after) => {
  approved = answer;
  Auto.connected = connected;
  sessionStorage.clear();
  if (before) sessionStorage.setItem("qlm-accrl", before);
  // The spy is shared by the rows; without this, earlier reloads would be counted again.
  reload.mockClear();
  await vi.advanceTimersByTimeAsync(5 * 60_000);
  expect([reload.mock.calls.length, sessionStorage.getItem("qlm-accrl")]).toEqual([reloads, after]);
});
