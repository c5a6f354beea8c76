// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { session } from "../app/session";
import { app } from "../app/state";
import { Tablet, tabletNews } from "../app/tablet";
import { storedChanged } from "../base/stored-changes";
import { auto, openPlace, setUpChoice, startup } from "./choose";
import { loadScansOnce } from "./gather";
import { placeOpened } from "./news";
import { currentPlace, Sess, takeStoredPlaces } from "./sess";

// No scans are loaded here. loadScansOnce is a spy, because its first argument shows which place
// was picked.
vi.mock("./gather", () => ({
  loadScans: async () => 0,
  loadScansOnce: vi.fn(async () => 0),
  endGatheringElsewhere() {},
}));
vi.mock("../survey/rebuild", () => ({ rebuild() {}, rebuildAwaited: async () => true }));

test("on a new tablet the choice begins once the account has brought the places", async () => {
  // The fake clock stays on for the tests below, which advance it too.
  vi.useFakeTimers();
  document.body.innerHTML = '<div class="message"><p id="err"></p></div><div id="sessDlg" hidden></div>';
  setUpChoice();
  // Lets startup run, which finds no places and notes that the choice is still to come.
  await vi.advanceTimersByTimeAsync(5000);
  const place = { id: "s1", name: "Peg 9", lat: 48, lon: 17, t0: 1, t1: 1, scans: [], rect: null };
  Sess.d = { list: [place], cur: null };
  storedChanged(["qlm-sess"]);
  // One second more than the 30 that tryStart waits for a position; then the place used last is
  // opened.
  vi.advanceTimersByTime(31_000);
  expect(currentPlace()).toBe(place);
});

test.each([
  ["came into the account last", "qlm-srvlist"],
  ["a friend shares, where there are no others", "qlm-shrlist"],
])("without any place the scan opens that %s", async (_, list) => {
  localStorage.clear();
  // The highest id with a position wins: 7, at latitude 48. Scan 5 has the later created_ms but
  // the lower id, and 8 has no position.
  const scans = [
    { id: 5, lat: 47, lon: 17, created_ms: 9 },
    { id: 7, lat: 48, lon: 17, created_ms: 1 },
    { id: 8, lat: null, lon: null, created_ms: 2 },
  ];
  localStorage[list] = JSON.stringify(scans);
  Sess.d = { list: [], cur: null };
  // Calls from earlier tests or cases must not satisfy the expectation.
  vi.mocked(loadScansOnce).mockClear();
  startup();
  await vi.waitFor(() =>
    expect(loadScansOnce).toHaveBeenCalledWith(expect.objectContaining({ lat: 48 }), true),
  );

  // A device without a stored list has to ask the service.
  localStorage[list] = "[]";
  // Without a session fetchFirstList returns before it asks for anything.
  session.QLM_SRV = { approved: true, admin: false } as typeof session.QLM_SRV;
  const source = list === "qlm-srvlist" ? "a=list" : "a=shared";
  // Only the source under test answers with scan 5, at latitude 47, which tells this call from the
  // one before. In the shared case the account's own list stays empty, so the search goes on to
  // the second source.
  vi.stubGlobal("fetch", async (address: string) =>
    Response.json({ scans: address.includes(source) ? scans.slice(0, 1) : [] }),
  );
  startup();
  await vi.waitFor(() =>
    expect(loadScansOnce).toHaveBeenLastCalledWith(expect.objectContaining({ lat: 47 }), true),
  );
  session.QLM_SRV = null;
});

test("a position that the angler refuses isn't waited for", () => {
  const place = { id: "s1", name: "Peg 9", lat: 48, lon: 17, t0: 1, t1: 1, scans: [], rect: null };
  Object.assign(Sess, { d: { list: [place], cur: null }, _chosen: false });
  // watchPosition never calls back, so the position stays pending.
  vi.stubGlobal("navigator", { geolocation: { watchPosition: () => 1 }, languages: [] });
  Tablet.trouble = null;
  startup();
  // Five seconds are within the 30 of the longest wait, so no place is chosen yet.
  vi.advanceTimersByTime(5000);
  expect(currentPlace()).toBeUndefined();
  Tablet.trouble = "refused";
  // The news makes tryStart run at once, and the trouble ends the waiting early.
  tabletNews();
  expect(currentPlace()).toBe(place);
});

test("a place that the app made by itself goes again unless something was put into it", () => {
  const place = (id: string, more = {}) => ({
    id,
    name: id,
    lat: 48,
    lon: 17,
    t0: 1,
    t1: 1,
    scans: [],
    rect: null,
    ...more,
  });
  // Only "empty" may go: "by hand" lacks the made mark, and the pin below belongs to "fished".
  Sess.d = {
    list: [place("by hand"), place("empty", { made: true, t1: 9 }), place("fished", { made: true })],
    cur: "empty",
  };
  app.allPins = [{ la: 48, lo: 17, d: 0, note: "", s: "fished" }];
  // One degree of latitude is about 111 km, so no place is near and a new one is made.
  auto({ lat: 49, lon: 17 });
  takeStoredPlaces();
  expect(Sess.d.list.map(({ id }) => id)).toEqual(["by hand", "fished", Sess.d.cur]);

  // The place just made is empty as well, so it is dropped in turn and the choice falls back on
  // the remaining ones.
  auto(null);
  expect(currentPlace()?.id).toBe("by hand");
});

test("the place that is open already isn't told as another one", () => {
  const place = { name: "Peg", lat: 48, lon: 17, t0: 1, t1: 1, scans: [], rect: null };
  Sess.d = { list: ["a", "b"].map((id) => ({ ...place, id })), cur: "a" };
  const opened = vi.fn();
  placeOpened.also(opened);
  // Not awaited: the news has to come during the call itself.
  void openPlace("a");
  expect(opened).not.toHaveBeenCalled();
  void openPlace("b");
  expect(opened).toHaveBeenCalledOnce();
});
