// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { storedChanged } from "../base/stored-changes";
import { setUpChoice } from "./choose";
import { Sess } from "./sess";

vi.mock("./gather", () => ({ loadScans: async () => 0 }));

test("on a new tablet the choice begins once the account has brought the places", async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div class="message"><p id="err"></p></div><div id="sessDlg" hidden></div>';
  setUpChoice();
  vi.advanceTimersByTime(5000);
  const place = { id: "s1", name: "Peg 9", lat: 48, lon: 17, t0: 1, t1: 1, scans: [], rect: null };
  Sess.d = { list: [place], cur: null };
  storedChanged(["qlm-sess"]);
  vi.advanceTimersByTime(31_000);
  expect(Sess.cur()).toBe(place);
});
