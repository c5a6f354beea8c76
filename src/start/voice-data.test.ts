// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { session } from "../app/session";
import { deleteVoiceData } from "./voice-data";

// Runs the deletion against a stubbed account, once reachable and once answering 503. The local
// words must go in both cases; the result tells whether the account has dropped them too.
test.each([
  ["the account forgets them too, whatever another device has made of them", 200, true],
  ["an account that can't be reached still has them, and that is said", 503, false],
])("voice data are deleted: %s", async (_, status, gone) => {
  session.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  vi.spyOn(console, "info").mockImplementation(() => {});
  const words = { "qlm-voice": '{"cmds":[1]}', "qlm-voice-log": "[]" };
  let account: unknown = { pins: [1], swim: null, settings: { ...words, "qlm-base": "osm" } };
  // A request with a body replaces the account, but only under status 200; one without a body just
  // reads it.
  vi.stubGlobal("fetch", async (_address: string, { body }: RequestInit) => {
    if (status === 200 && body) account = JSON.parse(String(body));
    return new Response(JSON.stringify(account), { status });
  });
  // The key qlm-vn is there to prove that it survives.
  for (const key of ["qlm-voice", "qlm-voice-log", "qlm-vn", "qlm-spare-voice-2"])
    localStorage[key] = "words";
  localStorage["qlm-sync-base"] = JSON.stringify({ "qlm-voice": "words", "qlm-base": "osm" });
  localStorage["qlm-base"] = "osm";

  expect(await deleteVoiceData()).toBe(gone);
  // Expected before the branch on gone, since a failing account mustn't keep the words on the
  // device.
  expect(Object.keys(localStorage).toSorted()).toEqual(["qlm-base", "qlm-sync-base", "qlm-vn"]);
  if (!gone) return;
  expect(JSON.parse(localStorage["qlm-sync-base"])).toEqual({ "qlm-base": "osm" });
  // Pins and other settings must come through the rewrite unchanged.
  expect(account).toEqual({ pins: [1], swim: null, settings: { "qlm-base": "osm" } });
});
