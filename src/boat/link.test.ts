// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { steadyNow } from "../base/clock";
import { stopMeasuring } from "../live/recording";
import { measureWithBoat } from "../live/with-boat";
import { commandBoat, setUpControls } from "../panel/controls";
import { statusOf } from "../simulator/boat";
import { TestBoat } from "../simulator/testing";
import { Auto } from "./auto";
import { boatStartFrames, Command, positionBytes } from "./frames";
import { connectByItself, QLMBoat, QLMWifi, setUpLink, toggleLink } from "./link";
import { Live } from "./live";
import { panelMessage } from "./messages";
import { released, waypointReached } from "./news";
import { RemoteButtons } from "./remote-buttons";

vi.mock("./messages", { spy: true });
vi.mock("../live/recording", { spy: true });

// The clock must be faked before `setUpLink` starts its timers, and the button must be in the page
// before it looks for it.
vi.useFakeTimers();
document.body.innerHTML = '<button id="autoConn"></button>';
setUpControls();
setUpLink();
measureWithBoat();
const fired = vi.fn();
released.also(fired);
const told = vi.fn();
vi.mocked(panelMessage).mockImplementation(told);

const pass = (ms: number) => vi.advanceTimersByTime(ms);
/**
 * One pause of 60 ms follows each of the 21 start frames; the beam frame goes out when the last
 * has passed.
 */
const GREETING = 21 * 60;

let boat: TestBoat;

beforeEach(() => {
  vi.spyOn(console, "info").mockImplementation(() => {});
  vi.spyOn(console, "warn").mockImplementation(() => {});
  fired.mockClear();
  boat = new TestBoat(QLMBoat);
  window.DozirizArer = boat;
  Auto.auto = true;
});

afterEach(() => {
  boat.end();
  // The timers of `setUpLink` run on through all tests. With `auto` off they open no link, and the
  // wait lets delayed calls of this test run out before the next one.
  Auto.auto = false;
  pass(10_000);
});

const connect = () => {
  // Reporting the link as down ends one that is still up and clears `_try`; with either left,
  // `connectByItself` would do nothing.
  QLMBoat.onConnect(false);
  connectByItself();
  pass(80);
};
const polls = () => boat.heard.filter(({ command }) => command === Command.status);

test("the boat is found by itself, greeted, told the beam, and asked twice a second", () => {
  pass(1500 + 80);
  expect(Auto.connected).toBe(true);
  pass(GREETING);
  expect(boat.heard).toHaveLength(boatStartFrames.length + 1);
  expect(boat.heard.at(-1)).toMatchObject({ command: Command.beam, payload: Uint8Array.of(4) });
  // The first poll comes 500 ms after the greeting, so ten seconds hold 20.
  pass(10_000);
  expect(polls()).toHaveLength(20);
  expect(Auto.rtt).toBe(boat.delay);
});

test("the link may break at any frame: nothing more is sent, and the next link begins anew", () => {
  // Covers a break at each of the 21 start frames, at the beam, and at the first polls after it.
  for (let n = 0; n <= boatStartFrames.length + 3; n++) {
    boat.framesLeft = n;
    Auto.auto = true;
    const before = boat.heard.length;
    connect();
    // Switched off once the link is up, or the next regular try would connect again and add frames
    // to the count.
    Auto.auto = false;
    pass(4000);
    expect([Auto.connected, Auto.boat, boat.heard.length - before]).toEqual([false, null, n]);
  }
});

test("who disconnects in the middle of the greeting isn't greeted on, nor connected again", () => {
  connect();
  // Only the first start frame is out by now. Disconnecting raises `greeting`, so the waiting step
  // of the old greeting finds another number and stops.
  toggleLink();
  pass(60_000);
  expect([Auto.connected, Auto.auto, boat.heard.length]).toEqual([false, false, 1]);
  // There is no message either when the boat's Wi-Fi is back.
  told.mockClear();
  QLMWifi.on(true, "sulvato 7");
  pass(1000);
  expect([Auto.connected, told.mock.calls]).toEqual([false, []]);
});

test("the search for a boat is told once a warning about it has been read", () => {
  document.body.insertAdjacentHTML("beforeend", '<p id="apToast">No connection to the boat</p>');
  const banner = document.getElementById("apToast")!;
  Auto.active = true;
  onTestFinished(() => {
    Auto.active = false;
    banner.remove();
  });
  boat.inReach = false;
  told.mockClear();
  // Long enough for at least two failed tries, as one is made every 8 seconds. Each would give the
  // message if the warning weren't shown.
  pass(20_000);
  expect(told).not.toHaveBeenCalled();
  banner.hidden = true;
  pass(10_000);
  expect(told.mock.lastCall?.[0]).toContain("Looking for the boat");
});

test("another report of the same link greets again, with one poll, and forgets nothing", () => {
  connect();
  pass(3000);
  const { st, homePt } = Auto;
  QLMBoat.onConnect(true);
  // The link was up already, so nothing is reset. The second report outdates the greeting that the
  // first began, and the old poll ends before the new one starts: 10 requests in 5 seconds, not
  // 20.
  QLMBoat.onConnect(true);
  expect(Auto).toMatchObject({ st, homePt });
  pass(GREETING);
  const before = polls().length;
  pass(5000);
  expect(polls().length - before).toBe(10);
});

test("a preview waits for a boat that is soon back, and ends when it stays away", () => {
  const end = vi.mocked(stopMeasuring).mockResolvedValue(true);
  Object.assign(Live, { on: true, preview: true });
  onTestFinished(() => void Object.assign(Live, { on: false, preview: false }));
  connect();
  boat.lose();
  pass(20_000);
  expect([Auto.connected, end.mock.calls.length]).toEqual([true, 0]);
  pass(60_000);
  expect(end).not.toHaveBeenCalled();
  boat.inReach = false;
  boat.lose();
  pass(60_000);
  expect(end).toHaveBeenCalledOnce();
});

test("the boat's last position is still known after a link on which it has reported none", () => {
  connect();
  pass(GREETING + 1000);
  const { lat, lon } = Auto.boat!;
  // The first round loses a link that has brought a position, the second one that has brought
  // none. `endLink` therefore has to hand on `lastPosition`, not the empty `boat`.
  for (let i = 0; i < 2; i++) {
    boat.lose();
    boat.silent = true;
    expect(Auto.lastPosition).toMatchObject({ lat, lon });
    connect();
    pass(1000);
  }
});

test("silence doesn't end the link", () => {
  connect();
  pass(3000);
  boat.silent = true;
  const before = polls().length;
  pass(60_000);
  expect([Auto.connected, polls().length - before]).toEqual([true, 120]);
  expect(steadyNow() - Auto._lastHb).toBeGreaterThan(59_000);
});

test.each([
  ["late", { delay: 2000 }],
  ["twice", { twice: true }],
  ["in pieces", { inPieces: true }],
])("answers that come %s tell of each release once, and not of what was released before", (_, how) => {
  boat.state.fl = 1;
  Object.assign(boat, how);
  connect();
  pass(6000);
  expect(fired).not.toHaveBeenCalled();
  // From 1 to 7 two bits are added, so two releases are told. The bit that was set before the link
  // began stays untold.
  boat.state.fl = 7;
  pass(6000);
  expect(fired.mock.calls).toEqual([["R"], ["H"]]);
});

test("without a link nothing is handed over: a shell that kept it would deliver it to the next one", async () => {
  connect();
  boat.lose();
  const send = vi.spyOn(boat, "send").mockImplementation(() => {});
  expect(await commandBoat("LEFT")).toBe(false);
  expect(send).not.toHaveBeenCalled();
});

test("half a frame of the old link is not completed by the new one", () => {
  connect();
  pass(3000);
  // The start of a status frame that announces 255 bytes of payload. If it were kept, the frames
  // of the next link would be swallowed as its payload.
  QLMBoat.rx(btoa("\x16\xab\xff"));
  boat.lose();
  connect();
  pass(1000);
  expect(RemoteButtons.cur).toEqual([4, 5]);
});

test("an error of one who follows the boat ends nothing for the others; nor does text that is none", () => {
  connect();
  waypointReached.also((i) => {
    if (i === 1) throw new Error("broken");
  });
  const reached = vi.fn();
  waypointReached.also(reached);
  QLMBoat.rx("no base64!");
  boat.inPieces = false;
  const frame = (i: number) => String.fromCharCode(0x16, Command.waypoint, 2, i, 1, 0, 0);
  // Three frames in one delivery. The payloads 0 1, 1 and 2 1 are read as 256, 1 and 258, lowest
  // byte first; the listener that throws at 1 must stop neither the later listener nor the third
  // frame.
  QLMBoat.rx(btoa(frame(0) + String.fromCharCode(0x16, Command.waypoint, 1, 1, 0, 0) + frame(2)));
  expect(reached.mock.calls).toEqual([[256], [1], [258]]);
});

test("a home of zeros is none", () => {
  connect();
  boat.say(Command.home, positionBytes(48.5, 17.5));
  // Values this close to zero count as zeros too, so the earlier home stays.
  boat.say(Command.home, positionBytes(0.005, -0.008));
  pass(50);
  expect(Auto.homePt).toEqual({ lat: 48.5, lon: 17.5 });
});

test("the name of the boat's Wi-Fi tells its type; any other name leaves it", () => {
  // The order matters: "home" and the empty name each keep what the name before them has set.
  const types = ["Sulvato DOROZ 12", "home", "SULVATO 7", ""].map((name) => {
    QLMWifi.ssid(name);
    return Auto.boatIsDoroz;
  });
  expect(types).toEqual([true, true, false, false]);
});

test("an hour of bad Wi-Fi leaves no timer and no listener behind, and repeats no command", () => {
  // A fixed seed gives the same hour in each run, so a failure can be repeated.
  let seed = 7;
  const random = () => {
    seed = (seed * 48271) % 0x7fffffff;
    return seed / 0x7fffffff;
  };
  const listening = vi.spyOn(EventTarget.prototype, "addEventListener");
  connect();
  pass(5000);
  // Counted on a settled link, as the measure for the count after the hour.
  const timers = vi.getTimerCount();
  listening.mockClear();

  let orders = 0;
  for (let second = 0; second < 3600; second++) {
    boat.inReach = random() > 0.3;
    boat.silent = random() < 0.2;
    // The fourth power keeps most answers quick and a few very late: 0.5 gives about 208 ms,
    // values near 1 about 3 seconds.
    boat.delay = 20 + 3000 * random() ** 4;
    if (random() < 0.1) QLMWifi.on(true, "sulvato 7");
    if (random() < 0.1 && boat.connected && boat.framesLeft > 3) {
      void commandBoat("LEFT");
      orders++;
      // The link breaks within the next few frames or at once, just when an order has gone out.
      // The boat must still have heard each order exactly once at the end.
      if (random() < 0.5) boat.framesLeft = Math.floor(3 * random());
      else boat.lose();
    }
    pass(1000);
  }
  expect(orders).toBeGreaterThan(100);
  expect(boat.orders()).toHaveLength(orders);

  Object.assign(boat, { inReach: true, silent: false, delay: 20, framesLeft: Number.POSITIVE_INFINITY });
  // Time for another try, which comes every 8 seconds, and for the whole greeting, so that the
  // timers are again those of a settled link.
  pass(20_000);
  expect(Auto.connected).toBe(true);
  expect(vi.getTimerCount()).toBe(timers);
  expect(listening).not.toHaveBeenCalled();
  const before = polls().length;
  pass(60_000);
  expect(polls().length - before).toBe(120);
  expect(statusOf(boat.state)).toHaveLength(27);
});
