// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { hasAccess, isAdmin, takeSession } from "./session";

/**
 * Only the two rights vary, because hasAccess and isAdmin read nothing else of an account.
 */
const account = (approved: boolean, admin: boolean) => ({ user: "Jano", csrf: "c", approved, admin });
const guest = { reg: "auth?mode=register", login: "auth" };

afterEach(() => {
  history.replaceState(null, "", "?");
  vi.unstubAllGlobals();
});

// Each row gives the query, the account, the guest record and the expected access. A guest has no
// account either, but the guest record keeps him from counting as plain local use.
test.each([
  ["plain local use", "", null, null, true],
  ["a guest", "", null, guest, false],
  ["an account that waits for approval", "", account(false, false), null, false],
  ["an approved account", "", account(true, false), null, true],
  ["an administrator without approval", "", account(false, true), null, true],
  ["test mode, whatever the account", "?test", account(false, false), null, true],
])("access to the map: %s", (_, search, server, visitor, expected) => {
  // The address and both globals are set before takeSession, which copies them once. An empty
  // address would keep the old query, so "?" clears it.
  history.replaceState(null, "", search || "?");
  vi.stubGlobal("QLM_SRV", server);
  vi.stubGlobal("QLM_GUEST", visitor);
  takeSession();
  expect(hasAccess()).toBe(expected);
  expect(isAdmin()).toBe(server?.admin ?? false);
});
