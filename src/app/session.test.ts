// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { hasAccess, isAdmin, storeSignIn, takeSession } from "./session";

const account = (approved: boolean, admin: boolean) => ({ user: "Jano", csrf: "c", approved, admin });
const guest = { reg: "auth?mode=register", login: "auth" };

beforeEach(() => localStorage.clear());
afterEach(() => {
  history.replaceState(null, "", "?");
  vi.unstubAllGlobals();
});

test.each([
  ["plain local use", "", null, null, true],
  ["a guest", "", null, guest, false],
  ["an account that waits for approval", "", account(false, false), null, false],
  ["an approved account", "", account(true, false), null, true],
  ["an administrator without approval", "", account(false, true), null, true],
  ["test mode, whatever the account", "?test", account(false, false), null, true],
])("access to the map: %s", (_, search, server, visitor, expected) => {
  history.replaceState(null, "", search || "?");
  vi.stubGlobal("QLM_SRV", server);
  vi.stubGlobal("QLM_GUEST", visitor);
  takeSession();
  expect(hasAccess()).toBe(expected);
  expect(isAdmin()).toBe(server?.admin ?? false);
});

test("another account gets nothing of the previous one, whose unsent pins are kept aside", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const user = { meno: "Jano", approved: true, admin: false };
  const pins = '[{"la":48,"lo":17}]';
  await storeSignIn("jano@veldorka.sk", "one", user);
  for (const [key, value] of [
    ["qlm-pins", pins],
    ["qlm-pd", "1"],
    ["qlm-srvlist", "[]"],
    ["qlm-units", "{}"],
  ])
    localStorage.setItem(key, value);

  await storeSignIn("Jano@Veldorka.sk", "two", user);
  expect(localStorage.getItem("qlm-pins")).toBe(pins);

  await storeSignIn("eva@veldorka.sk", "three", user);
  expect(Object.keys(localStorage).sort()).toEqual([
    "qlm-owner",
    "qlm-spare-pins",
    "qlm-token",
    "qlm-units",
    "qlm-user",
  ]);
  expect(localStorage.getItem("qlm-spare-pins")).toBe(pins);
  expect(localStorage.getItem("qlm-token")).toBe("three");
});
