// @vitest-environment happy-dom
/**
 * The table of dangers: what happens to a boat on the water, and which orders that move it may follow. A row begins with a
 * connected boat that has a home and a planned scan; it ends a quarter of a minute later.
 */

import { beforeEach, describe, expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { render } from "../base/dom";
import type { Place } from "../base/geo";
import { AM } from "../boat/am";
import { Auto, type Release } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { Command } from "../boat/frames";
import { QLMBoat, setUpLink, toggleLink } from "../boat/link";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { released } from "../boat/news";
import { Zones } from "../boat/no-go-zones";
import { haltBoat, stopBoat } from "../boat/stop";
import { startRecording, stopMeasuring } from "../live/recording";
import { measureWithBoat } from "../live/with-boat";
import { boatState, mayContinue } from "../panel/boat-state";
import { commandBoat, setUpControls } from "../panel/controls";
import { FeedDiary } from "../pins/feed-diary";
import { TestBoat } from "../simulator/testing";
import { VoiceControl } from "../voice/control";
import { cancelCountdown } from "../voice/countdown";
import { setUpHearing } from "../voice/hearing";
import { norm } from "../voice/keywords";
import { wordSaid } from "../voice/microphone";
import { NeuralVoice } from "../voice/neural-config";
import { setUpNeuralVoice } from "../voice/neural-screen";
import { judgeScores, loadNeuralVoice, startNeuralVoice } from "../voice/neural-voice";
import type { Known } from "../voice/neural-worker";
import { obey } from "../voice/orders";
import { setVoiceLive } from "../voice/switches";
import { setUpBack } from "./back-choice";
import { setUpCommands } from "./commands";
import { followBoat } from "./follow-boat";
import { setUpGuard } from "./guard";
import { keepWay } from "./kept-way";
import { keepMission, unfinishedScan } from "./mission-store";
import { clearBoatPlan, planScan, setUpPlan } from "./plan";
import { repeatLastMission, setUpResume } from "./resume";
import { setUpProgress } from "./scan-course";
import { SpotTrips } from "./spot-trips";
import { openTripTo, repeatTrip, sendToTarget, setUpBoatTrips } from "./trip";
import { dropTarget, setUpTripDialog } from "./trip-dialog";
import { tripDialog } from "./trip-markup";
import { callBoatHome } from "./way-back";
import { setUpZones } from "./zones";

// The modules run as they are, but their exports are spies. Further down panelMessage,
// startRecording and stopMeasuring get implementations of their own, so that the tests can read
// what the panel says and decide how a save ends.
vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

// The fake clock has to be in place before the set-up functions run: the timers that they start
// then belong to it and move with pass(). On the real clock they would run on beside the tests.
vi.useFakeTimers();
/** What the network has learnt; words are compared by the page. */
let known: Known = { counts: [], labels: null };
// A worker for anything but the neural voice refuses to start, which leaves the comparing of words
// to the page. The one for the network answers at once, with what `known` holds at that moment, so
// a test sets `known` before it loads the network.
vi.stubGlobal(
  "Worker",
  class {
    onmessage = (_: { data: Known }) => {};
    constructor({ href }: URL) {
      if (!href.includes("neural")) throw new Error("There is no worker.");
    }
    postMessage() {
      this.onmessage({ data: known });
    }
  },
);
// These elements stay for the whole file, while the tests press and read them. The trip dialog is
// rendered right after them, before the set-up functions run, and it brings the choices that the
// trip tests tick.
document.body.innerHTML = `
  <p id="err" hidden></p>
  <button id="autoStart"></button> <button id="autoResume"><span class="caption"></span></button> <div id="apProg"></div>
  <div id="sessDlg" hidden></div> <div id="tripDialog"></div>`;
render(tripDialog(), document.querySelector<HTMLElement>("#tripDialog")!);
const messages: string[] = [];
// What would appear on the panel goes into this list instead. It holds the texts in order, so the
// last entry is what the angler would be reading; a test that compares the whole list empties it
// first.
vi.mocked(panelMessage).mockImplementation((text) => void messages.push(text));
// Set up once for the file and not again for a new test: handlers added twice would act twice on
// one press. What the modules remember therefore outlives a test, and beforeEach has to put it
// back by hand.
for (const setUp of [
  ...[setUpControls, setUpLink],
  ...[setUpZones, setUpBack, setUpPlan, setUpCommands],
  ...[setUpProgress, setUpResume, setUpGuard, followBoat],
  ...[setUpBoatTrips, setUpTripDialog],
  setUpHearing,
  measureWithBoat,
]) {
  setUp();
}
// Whatever the boat tells of a released hopper is also entered in the feed diary, which the trip
// tests read to see that a bait counts once.
released.also(FeedDiary.add);
const recorded = vi.mocked(startRecording).mockResolvedValue();
/**
 * A test replaces this to decide how saving ends: resolved, rejected, or left open. A resolved
 * false means that nothing was saved; undefined, as here, counts as saved.
 */
let save = (): Promise<unknown> => Promise.resolve();
// Recording ends at once, before the save is awaited, so a slow save leaves Live.on false. The
// opening words are shown after a save that worked, and a rejection passes through to the caller,
// which has to cope with it.
vi.mocked(stopMeasuring).mockImplementation(async (opening = "") => {
  Live.on = false;
  const isSaved = (await save()) !== false;
  if (isSaved) showMessage(opening);
  return isSaved;
});

/**
 * A degree of latitude is about 111,320 m. At 48° north a degree of longitude is shorter by about
 * a third, so a metre to the east takes 1.49 times as many degrees; at() puts that factor in.
 */
const METRE = 1 / 111_320;
const HOME = { lat: 48, lon: 17 };
/** So many metres north of home, and east of it. */
const at = (north: number, east = 0) => ({
  lat: HOME.lat + north * METRE,
  lon: HOME.lon + east * METRE * 1.49,
});
/** Lanes of 20 m that begin 40 m north of home. */
const lanes = (points: number) =>
  Array.from({ length: points }, (_, i) => ({
    ...at(40 + 3 * Math.floor(i / 2), (i + 1) % 4 < 2 ? 0 : 20),
    action: 0,
  }));
/** Its route has three frames. */
const POINTS = 60;
/**
 * A rectangle 100 m wide, half of it on either side of home's meridian, with its corners in order
 * around it. zone(20, 25) is thus a strip between home and the lanes, which begin at 40 m;
 * zone(35, 200) covers the lanes themselves.
 */
const zone = (south: number, north: number) => ({
  id: 1,
  name: "reeds",
  pts: [at(south, -50), at(south, 50), at(north, 50), at(north, -50)].map(
    ({ lat, lon }) => [lat, lon] as const,
  ),
});

/** The waves turn the boat, and its compass is 10° off. */
const yaws = () => 10 + 8 * Math.sin(Date.now() / 500);

/**
 * The asynchronous advance lets promises settle between the timers that fall due. With the
 * synchronous one, code that awaits an answer would be stuck until the whole time had passed.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const press = (id: string) => document.querySelector<HTMLElement>(`#${id}`)!.click();
/** The app may have found the boat by itself. */
const findAgain = () => Auto.connected || Auto._try || toggleLink();
let boat: TestBoat;
/** Frames heard before the danger. */
let before = 0;
/**
 * `before` counts frames, not time. The last call decides what boat.moves(before) looks at, so a
 * row can stage a scan, a stop or a reconnection and then start counting anew.
 */
const fromNow = () => {
  before = boat.heard.length;
};
/**
 * The mark is set before STOP is given, so the frames of STOP itself are looked at, too. The rows
 * still expect an empty list, since orders that make the boat stand don't count as moves.
 */
const stop = () => {
  fromNow();
  stopBoat();
};

/**
 * The true place of the boat is compared across one second, not what its receiver tells. A change
 * in one coordinate is enough, so a boat that drives due north or due east counts as sailing as
 * well.
 */
async function isSailing(): Promise<boolean> {
  const { lat, lon } = boat.state;
  await pass(1000);
  return lat !== boat.state.lat || lon !== boat.state.lon;
}

/**
 * Moves the calendar clock back by an hour without touching the timers that are waiting. Code that
 * reckons ages from Date.now() would now get negative ones.
 */
const setClockBack = () => vi.setSystemTime(Date.now() - 3_600_000);

/** A question that stays open until it is answered. */
function openQuestion(): (yes: boolean) => void {
  let answer = (_: boolean) => {};
  // The executor of a promise runs at once, so `answer` is the real resolver before the question
  // is even asked. The replacement holds for one question; later ones get the default yes again.
  vi.spyOn(QDlg, "confirm").mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  return (yes) => answer(yes);
}

/** The scan is on its way to the third waypoint, and is recorded. */
async function scan(): Promise<void> {
  // The loop ends as soon as index 1 is reported. With the usual plan the boat is then 40 m north
  // and 20 m east of home, at the end of its first lane. Live.on is set by hand, since the mocked
  // startRecording doesn't do it. The mark comes last, so that the AUTOPILOT 1 of this start isn't
  // counted.
  press("autoStart");
  while (Auto.wpIdx < 1) await pass(500);
  Live.on = true;
  fromNow();
}

beforeEach(async () => {
  vi.spyOn(console, "info").mockImplementation(() => {});
  vi.spyOn(QDlg, "alert").mockResolvedValue(true);
  vi.spyOn(QDlg, "confirm").mockResolvedValue(true);
  // The old boat is ended first, then 15 s give what the last test left behind time to run out. If
  // the storage were cleared before that, late timers could still write into what the next test
  // reads.
  boat?.end();
  Auto.auto = false;
  await pass(15_000);
  localStorage.clear();
  localStorage.setItem("qlm-homes", JSON.stringify([{ ...HOME, t: 1 }]));
  // Ends whatever mission the last test left open, so that the new boat isn't taken for one that
  // is under way.
  Course.isHome();
  Auto.hold = false;
  Live.on = false;
  window.AndroidLive = undefined;
  recorded.mockClear();
  save = () => Promise.resolve();
  Zones.list = [];
  AM.me = HOME;
  // The boat starts 20 m north of home, halfway to the lanes. A zone from 10 m to 30 m therefore
  // has it inside, and one from 30 m to 35 m lies between it and its first waypoint.
  const { lat, lon } = at(20);
  boat = new TestBoat(QLMBoat, lat, lon);
  boat.state.home = HOME;
  window.DozirizArer = boat;
  toggleLink();
  await pass(3000);
  // Sixty points make 30 lanes, 3 m apart: points 0 and 1 lie at 40 m, 2 and 3 at 43 m, the last
  // two at 127 m. Their places east of home go 0, 20, 20, 0 and so on, so that the boat sails to
  // and fro.
  planScan(lanes(POINTS));
  messages.length = 0;
  fromNow();
});

/** What happens; the orders after it that move the boat; whether it sails in the end; what the panel says last. */
type Danger = [string, () => Promise<unknown> | unknown, moves: string[], sails: boolean, says: string];

/**
 * The order of the checks matters: the moves are compared 15 s after the danger, then isSailing()
 * lets another second pass, and the last message is read after that. A row that needs longer waits
 * in its own function.
 */
const dangers = (rows: Danger[]) =>
  test.each(rows)("%s", async (_, happens, moves, sails, says) => {
    await happens();
    await pass(15_000);
    expect(boat.moves(before)).toEqual(moves);
    expect(await isSailing()).toBe(sails);
    expect(messages.at(-1)).toContain(says);
  });

const STANDS = "■ Boat stopped and holding position.";
const STARTED = "Mission started.";

describe("STOP", () => {
  dangers([
    [
      "while the question is open: a yes comes too late",
      async () => {
        // The question is still open when STOP comes, and the yes follows it. A start that looked
        // at nothing but the answer would upload the route and drive off after STOP.
        const answer = openQuestion();
        press("autoStart");
        stop();
        answer(true);
      },
      [],
      false,
      STANDS,
    ],
    ...[0, 30, 90, 130, 170, 230].map(
      (ms): Danger => [
        `${ms} ms after the upload has begun`,
        async () => {
          // Acknowledged frames go out at 0, 80 and 160 ms. The delays thus hit the first frame,
          // the gaps between the frames (30, 90 and 130 ms) and the time after the last one (170
          // and 230 ms). _rq must not be null, which shows that the upload is still open.
          press("autoStart");
          await pass(ms);
          expect(Auto._rq).not.toBeNull();
          stop();
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "while the boat could start its old route again, and the question is open",
      async () => {
        await scan();
        // stopBoat() rather than stop(), since the counting begins with the second stop. The boat
        // still has its old route here, which a late yes could set going again.
        stopBoat();
        await pass(3000);
        const answer = openQuestion();
        press("autoStart");
        stop();
        answer(true);
      },
      [],
      false,
      STANDS,
    ],
    ["while the boat scans", async () => [await scan(), stop()], [], false, STANDS],
    [
      "while a scan is saved whose boat comes home",
      async () => {
        await scan();
        // `saved` will hold the resolver of the open save. HOME 1 is already out when STOP comes,
        // and the save ends after STOP: what was waiting for it must not take up the way home
        // again. stop() moves the mark, so the row expects no order.
        let saved = (_?: unknown) => {};
        save = () => new Promise((resolve) => (saved = resolve));
        callBoatHome();
        await pass(2000);
        expect(boat.moves(before)).toEqual(["HOME 1"]);
        stop();
        saved();
      },
      [],
      false,
      STANDS,
    ],
    [
      "before the way home of a holding boat has begun",
      async () => {
        haltBoat();
        await pass(5000);
        // In the 300 ms after the call the halted boat is still being let go. STOP in this gap
        // must also cancel the order home that is yet to come.
        callBoatHome();
        await pass(300);
        stop();
      },
      [],
      false,
      STANDS,
    ],
    [
      "while the way home is sent",
      async () => {
        localStorage.setItem("qlm-back-mode", "arc");
        await scan();
        callBoatHome();
        await pass(30);
        // The mission is home as soon as the arc is being uploaded, before the boat has its route.
        // STOP has to find and end it in this state, too.
        expect(Auto.mission).toBe("home");
        stop();
      },
      [],
      false,
      STANDS,
    ],
    [
      "and then home: that isn't stopped again",
      async () => {
        await scan();
        stop();
        // Shortly after STOP the app may still be busy with it. The call home is the angler's
        // later word and has to end that, or the boat would be stopped again on its way.
        await pass(200);
        await commandBoat("HOME");
      },
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "and then Continue, though a new plan has been drawn: the boat would drive the old one",
      async () => {
        await scan();
        stop();
        await pass(5000);
        // Clearing the plan in the app doesn't change what the boat has stored. Continue is
        // therefore refused instead of letting it drive a route that the app no longer shows.
        clearBoatPlan();
        await continueScan();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "on the way home, and then Continue: a zone still stops it",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        stop();
        await pass(5000);
        await continueScan();
        // Continue takes up what STOP interrupted, here the way home and not the scan before it.
        // HOLD 0 and PAUSE 0 in the expected orders are that Continue; the zone from 20 m to 35 m
        // then lies across the way, and no further move may follow.
        expect(Auto.mission).toBe("home");
        Zones.list = [zone(20, 35)];
      },
      ["HOLD 0", "PAUSE 0"],
      false,
      STANDS,
    ],
    ...[0, 40_000].map(
      (silence): Danger => [
        `while the link is lost, ${silence} ms after the boat was heard: it gets it as soon as it is back`,
        async () => {
          await scan();
          boat.silent = true;
          await pass(silence);
          // Silent turns into out of reach in one step, so the link is gone before STOP is given.
          // After 40 s of silence the app's last news is old by then; STOP must be kept in both
          // cases and not dropped as hopeless.
          Object.assign(boat, { inReach: false, silent: false });
          boat.lose();
          stop();
          await pass(3000);
          expect(messages.at(-1)).toContain("stop it with the physical controller");
          boat.inReach = true;
          // Nobody reconnects by hand: the app has to find the boat and hand over the kept STOP
          // within 1.5 s.
          await pass(1500);
          expect(boat.state.paused).toBe(true);
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "a minute after the link broke, and again when nobody has heard it: it gets it once it is back",
      async () => {
        await scan();
        boat.inReach = false;
        boat.lose();
        // Two presses lie 20 s apart, both without a link. Half a second after the second one the
        // boat comes into reach, and 9 s have to be enough for finding it and stopping it.
        await pass(40_000);
        stop();
        await pass(20_000);
        stop();
        await pass(500);
        boat.inReach = true;
        await pass(9000);
      },
      [],
      false,
      STANDS,
    ],
    ...["turns on the spot", "reaches a waypoint"].map(
      (does): Danger => [
        `while the link is lost: a boat that ${does} when it is back gets it, too`,
        async () => {
          await scan();
          boat.inReach = false;
          boat.lose();
          stop();
          await pass(15_000);
          expect(messages.at(-1)).toContain("did NOT confirm");
          boat.inReach = true;
          // Steps of 10 ms catch the moment of the reconnection, before the kept STOP has done its
          // work; a longer step could skip it.
          while (!Auto.connected) await pass(10);
          if (does === "reaches a waypoint") {
            while (!Auto.boat) await pass(10);
            const { lat, lon, wi } = boat.state;
            // The boat is put onto the waypoint before its next one for half a second, reports it
            // and is set back. Such a report comes from a boat that drives its route, so STOP must
            // not be taken for obeyed.
            Object.assign(boat.state, boat.state.route[wi - 1]);
            await pass(500);
            boat.say(Command.waypoint, [wi - 1, 0]);
            Object.assign(boat.state, { lat, lon });
          } else {
            // For 4 s the boat stands on the spot without having been stopped. Standing still
            // alone must not pass for an obeyed STOP, as it would sail on afterwards.
            boat.state.wait = 4;
          }
        },
        [],
        false,
        STANDS,
      ],
    ),
    [
      "and then Continue: the scan goes on, without a recording where nothing measures",
      async () => {
        await scan();
        stop();
        await pass(5000);
        await continueScan();
        // window.AndroidLive is undefined here, so nothing can measure and no recording may be
        // opened; the row on the remote control sets it and expects one.
        expect([Auto.scanning, recorded.mock.calls.length]).toEqual([true, 0]);
      },
      ["HOLD 0", "PAUSE 0"],
      true,
      "PAUSE",
    ],
    [
      "and then Continue into a zone that was drawn since",
      async () => {
        await scan();
        stop();
        await pass(5000);
        // From 45 m on the zone lies ahead of the boat, which is at little more than 40 m.
        // Continue has to look at the rest of the route again, as the check at the start knew
        // nothing of this zone.
        Zones.list = [zone(45, 200)];
        await continueScan();
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "on the way home, and then Continue into a zone that was drawn since",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        stop();
        await pass(5000);
        Zones.list = [zone(20, 25)];
        await continueScan();
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "and then the remote control lets the boat go on: it is followed and recorded again, and a zone stops it",
      async () => {
        await scan();
        stop();
        await pass(5000);
        window.AndroidLive = {};
        // The pause ends in the boat's state without an order from the app. The app has to draw
        // its conclusions from what the boat tells: it holds no more, scans again and opens one
        // recording.
        Object.assign(boat.state, { paused: false, hold: false });
        while (!Auto.scanning) await pass(500);
        expect([Auto.hold, recorded.mock.calls.length]).toEqual([false, 1]);
        Zones.list = [zone(35, 200)];
      },
      [],
      false,
      STANDS,
    ],
  ]);
});

/** The button of a command that shows and inverts a state: "Pause" says "Continue" while the boat is paused. */
function pressToggle(name: "PAUSE" | "HOLD", state: "paused" | "hold"): Promise<boolean> {
  // A button outside the page is enough, because the command takes the state to invert from
  // data-tog. Without a button nothing is inverted: commandBoat("PAUSE") alone pauses.
  const button = document.createElement("button");
  button.dataset.tog = state;
  return commandBoat(name, button);
}
const continueScan = () => pressToggle("PAUSE", "paused");
const holdPosition = () => pressToggle("HOLD", "hold");

describe("Hold position", () => {
  dangers([
    [
      "tapped twice holds",
      async () => {
        await scan();
        await holdPosition();
        // At 120 ms the second tap counts as part of the first and the boat stays held; at 800 ms,
        // in the next row, it lets the boat go with HOLD 0. Without this distance a hasty double
        // tap would undo itself.
        await pass(120);
        await holdPosition();
      },
      [],
      false,
      "HOLD",
    ],
    [
      "that is let go later: the scan goes on",
      async () => {
        await scan();
        await holdPosition();
        await pass(800);
        await holdPosition();
      },
      ["HOLD 0"],
      true,
      "HOLD",
    ],
    [
      "from which the remote control drives the boat on along its lane: a weak battery doesn't call it home",
      async () => {
        planScan([at(40), at(40, 200), at(46, 200)].map((place) => ({ ...place, action: 0 })));
        press("autoStart");
        while (Auto.wpIdx < 0) await pass(500);
        await pass(10_000);
        await holdPosition();
        await pass(10_000);
        fromNow();
        // The boat is steered to the end of its own lane, so its course alone looks like a scan
        // that goes on. The app may not take it back for its own and call it home at 5 %.
        boat.state.steered = at(40, 200);
        await pass(15_000);
        boat.state.bat = 5;
        await pass(20_000);
      },
      [],
      true,
      "HOLD",
    ],
    [
      "that is let go before a zone that was drawn since",
      async () => {
        await scan();
        await holdPosition();
        await pass(800);
        Zones.list = [zone(45, 200)];
        await holdPosition();
      },
      [],
      false,
      "The route crosses",
    ],
  ]);
});

describe("an upload", () => {
  test("needs a boat first, with a plan or without", () => {
    boat.lose();
    messages.length = 0;
    // The same words come for both presses, which shows that the link is looked at before the
    // plan. An angler without either is told the first thing to do.
    press("autoStart");
    clearBoatPlan();
    press("autoStart");
    expect(messages).toEqual(["Connect the boat first.", "Connect the boat first."]);
  });

  dangers([
    ["that the boat acknowledges starts the scan", () => press("autoStart"), ["AUTOPILOT 1"], true, STARTED],
    [
      "whose words come twice starts it once, and each frame waits for its own",
      async () => {
        boat.twice = true;
        press("autoStart");
        await pass(1000);
        // The times are taken from the first route frame. If a doubled word counted for the next
        // frame as well, the later ones would go out sooner than 80 ms apart.
        const times = boat.heard.filter(({ command }) => command === Command.route).map(({ t }) => t);
        expect(times.map((t) => t - times[0])).toEqual([0, 80, 160]);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "that is never acknowledged by a boat that answers otherwise",
      () => {
        // Bound before the spy replaces it, so the spy can pass the other words on without calling
        // itself. The boat keeps talking but omits the acknowledgements of route frames; the
        // upload has to go on without them, unlike with a boat that says nothing at all.
        const say = boat.say.bind(boat);
        vi.spyOn(boat, "say").mockImplementation((command, payload) => {
          if (command !== Command.route) say(command, payload);
        });
        press("autoStart");
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    ...[0, 1, 2].map(
      (frames): Danger => [
        `whose link breaks after ${frames} frames, and is found again at once`,
        async () => {
          // The boat takes so many frames before the link breaks. Found again at once, it may not
          // be started: routeSent has to be false, since the app can't count on the whole route
          // being there.
          boat.framesLeft = frames;
          press("autoStart");
          while (Auto.connected) await pass(10);
          toggleLink();
          await pass(5000);
          expect(Auto.routeSent).toBe(false);
          expect(messages).toContainEqual(expect.stringContaining("doesn't have the whole route"));
        },
        [],
        false,
        "Boat connected",
      ],
    ),
    [
      "whose link breaks with the order to start: nothing has started",
      async () => {
        boat.deafTo = ({ command, payload }) => {
          const isStart = command === Command.control && payload[0] === 2;
          if (isStart) {
            // The boat goes out of reach while it is handed the start, and the loss follows in a
            // timer of its own, after the sending has returned. Returning true makes it miss the
            // order, so a start must not be claimed.
            boat.inReach = false;
            setTimeout(() => boat.lose());
          }
          return isStart;
        };
        press("autoStart");
        await pass(3000);
        expect(messages.at(-1)).toContain("it may still set off");
        boat.inReach = true;
        expect(messages).not.toContainEqual(expect.stringContaining(STARTED));
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "to a boat that is silent as it sets off: it says so once it answers",
      async () => {
        boat.deafTo = ({ command, payload }) => {
          // The predicate serves as a hook here: it turns the boat silent at the order to start
          // and returns false, so the order is heard. ||= keeps the silence for later frames. The
          // boat does sail, and the app may say so once it hears of it.
          boat.silent ||= command === Command.control && payload[0] === 2;
          return false;
        };
        press("autoStart");
        await pass(5000);
        expect(messages.at(-1)).toContain("it may still set off");
        boat.deafTo = () => false;
        boat.silent = false;
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "to a boat that comes home and falls silent: it stands",
      async () => {
        await scan();
        await commandBoat("HOME");
        fromNow();
        boat.silent = true;
        // The boat drives home while a longer route is being sent, and it doesn't answer. Nobody
        // knows how much of the new route it has, so it is made to stand.
        planScan(lanes(200));
        press("autoStart");
        await pass(4000);
        boat.silent = false;
      },
      [],
      false,
      STANDS,
    ],
    [
      "given up while the boat comes in at home: it doesn't drive off again on half a route",
      async () => {
        await commandBoat("HOME");
        // The row waits until the boat has arrived and starts the upload in that moment; the new
        // plan breaks it off after 100 ms, between two frames.
        while (Auto.mission === "home") await pass(100);
        fromNow();
        press("autoStart");
        await pass(100);
        planScan(lanes(4));
      },
      [],
      false,
      STANDS,
    ],
    [
      "to a boat that falls silent",
      () => {
        boat.silent = true;
        Course.planned(lanes(200));
        press("autoStart");
      },
      [],
      false,
      "doesn't have the whole route",
    ],
    [
      "while the plan changes",
      async () => {
        press("autoStart");
        await pass(100);
        planScan(lanes(4));
      },
      [],
      false,
      "The plan changed",
    ],
    [
      "given up halfway, and then Continue: the boat has only half a route",
      async () => {
        await scan();
        stopBoat();
        await pass(5000);
        // The boat stands with its old route, then gets 100 ms of a new one: the frames sent at 0
        // and 80 ms, but not the third. Continue would set it off on a mixture, so it is refused.
        planScan(lanes(POINTS));
        press("autoStart");
        await pass(100);
        planScan(lanes(4));
        await pass(1000);
        await continueScan();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "that a second one overtakes",
      async () => {
        press("autoStart");
        await pass(100);
        // The second press replaces the first upload instead of joining it: there is one AUTOPILOT
        // 1, not two.
        press("autoStart");
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "while the boat is called home",
      async () => {
        press("autoStart");
        await pass(100);
        // Home is 20 m away, about a quarter of a minute for the boat. It is therefore still
        // moving when isSailing() compares its places, and the message read a second later already
        // says that it is home.
        await commandBoat("HOME");
      },
      ["HOME 1"],
      true,
      "The boat is home",
    ],
    [
      "while Pause is pressed",
      async () => {
        press("autoStart");
        await pass(100);
        await commandBoat("PAUSE");
      },
      [],
      false,
      "PAUSE",
    ],
    [
      "while Hold position is pressed, and let go later: the boat has only half a route",
      async () => {
        await scan();
        planScan(lanes(200));
        press("autoStart");
        await pass(100);
        await holdPosition();
        await pass(1000);
        await holdPosition();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "through a zone",
      () => {
        // The strip from 30 m to 35 m touches none of the lanes, but lies between the boat at 20 m
        // and the first waypoint at 40 m. The way to the start belongs to the checked route.
        Zones.list = [zone(30, 35)];
        press("autoStart");
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "to a boat that ignores its home",
      async () => {
        boat.lose();
        boat.state.home = null;
        // The link is set up afresh with a boat that has no home and is deaf to the frame that
        // would give it one. Without a confirmed home no scan may start, as the boat couldn't
        // return there by itself.
        boat.deafTo = ({ command }) => command === Command.home;
        toggleLink();
        await pass(5000);
        press("autoStart");
      },
      [],
      false,
      "has not confirmed its home",
    ],
    [
      "of an old mission on another lake",
      async () => {
        // Adding 0.1° of latitude moves the mission by about 11 km, far beyond the 2 km of the
        // message. Setting off and keeping it fills the memory from which repeatLastMission()
        // takes it.
        Course.setOff(scanOf(lanes(4).map((waypoint) => ({ ...waypoint, lat: waypoint.lat + 0.1 }))));
        keepMission();
        Course.isHome();
        await repeatLastMission();
      },
      [],
      false,
      "more than 2 km",
    ],
  ]);
});

describe("the way home of a scanning boat", () => {
  const goHome = async () => {
    await scan();
    callBoatHome();
  };
  dangers([
    [
      "by the panel ends the scan; its rest can be scanned later",
      async () => {
        await scan();
        await commandBoat("HOME");
        expect(Auto).toMatchObject({ scanning: false, mission: "home" });
        expect(unfinishedScan()).toMatchObject({ idx: 1 });
      },
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "begins before the scan is saved, and whatever becomes of that",
      async () => {
        save = () => Promise.reject(new Error("disk full"));
        vi.spyOn(console, "warn").mockImplementation(() => {});
        await goHome();
        // HOME 1 is out by now although the save has been rejected. A way home that waited for the
        // disk would leave this list empty.
        expect(boat.moves(before)).toEqual(["HOME 1"]);
        expect(unfinishedScan()).toMatchObject({ idx: 1 });
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "without a home: it stands",
      async () => {
        await scan();
        localStorage.removeItem("qlm-homes");
        boat.state.home = null;
        Auto.homePt = null;
        await pass(600);
        callBoatHome();
      },
      [],
      false,
      "Home is not set",
    ],
    [
      "whose link breaks when the boat has just been let go for it: it stands",
      async () => {
        await scan();
        haltBoat();
        await pass(5000);
        fromNow();
        callBoatHome();
        await pass(300);
        // At this moment the boat is let go, but not yet sent home. When the link is back the
        // order isn't made up for: the boat must stand, and the angler reads that it wasn't
        // reached.
        boat.lose();
        await pass(1000);
        findAgain();
      },
      ["HOLD 0", "PAUSE 0"],
      false,
      "did not reach the boat",
    ],
    [
      "through a zone: it stands",
      async () => {
        await scan();
        Zones.list = [zone(20, 25)];
        callBoatHome();
      },
      [],
      false,
      "The boat holds its position – set",
    ],
    [
      "by an own route through a zone: it stands",
      async () => {
        const pts = [at(30, 10), at(10, 10)];
        localStorage.setItem("qlm-back", JSON.stringify({ home: HOME, pts }));
        localStorage.setItem("qlm-back-mode", "route");
        await scan();
        Zones.list = [zone(20, 25)];
        callBoatHome();
      },
      [],
      false,
      "adjust the route back",
    ],
    [
      "in an arc",
      () => {
        localStorage.setItem("qlm-back-mode", "arc");
        return goHome();
      },
      ["AUTOPILOT 1"],
      true,
      "in an arc",
    ],
    [
      "in an arc, by a boat that falls silent: it stands",
      async () => {
        localStorage.setItem("qlm-back-mode", "arc");
        await scan();
        boat.silent = true;
        await pass(2000);
        // The boat has been silent for 2 s when it is called and stays so for 2 s more, so the arc
        // isn't acknowledged. When it answers again, AUTOPILOT 1 may not follow late.
        callBoatHome();
        await pass(2000);
        boat.silent = false;
      },
      [],
      false,
      "did not receive its route home",
    ],
    [
      "that the boat doesn't hear: it is told once more, then the angler",
      async () => {
        await scan();
        boat.state.run = false;
        boat.deafTo = ({ command, payload }) => command === Command.control && payload[0] === 11;
        const send = vi.spyOn(boat, "send");
        callBoatHome();
        await pass(25_000);
        // 0b in the hex text is the 11 to which the boat is deaf. The count includes the first
        // order, so 2 means one repetition.
        expect(send.mock.calls.filter(([hex]) => hex.startsWith("16ac020b01"))).toHaveLength(2);
      },
      [],
      false,
      "The boat is not returning home",
    ],
  ]);
});

describe('"Return home" of the panel', () => {
  const goHome = async (given: () => unknown) => {
    await scan();
    given();
    await pass(600);
    await commandBoat("HOME");
  };
  const asked = () => vi.mocked(QDlg.confirm).mock.lastCall?.[0];
  dangers([
    [
      "through a zone: the scan goes on",
      () => goHome(() => (Zones.list = [zone(20, 25)])),
      [],
      true,
      "The route crosses",
    ],
    [
      "out of a zone, when the angler insists",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        await pass(5000);
        fromNow();
        await commandBoat("HOME");
        expect(asked()).toContain("The boat is in a no-go area");
      },
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "out of a zone into which it was steered by hand",
      async () => {
        // The boat lies at 20 m, in the middle of the zone, without having been sent there by the
        // app. Coming home is its way out, so HOME 1 is allowed.
        Zones.list = [zone(10, 30)];
        await pass(5000);
        await commandBoat("HOME");
        while (Auto.mission === "home") await pass(500);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
    [
      "to a home of another place: only when the angler insists",
      async () => {
        vi.mocked(QDlg.confirm).mockImplementation(async (text) => !text.includes("doesn't know its home"));
        await goHome(() => {
          // The stored homes are emptied, and the boat and the app are given a home 3,000 m north.
          // The boat is a little over 40 m north of the old one, so some 2.95 km remain, and the
          // question has to contain 2.9.
          localStorage.setItem("qlm-homes", "[]");
          boat.state.home = at(3000);
          Auto.homePt = at(3000);
        });
        expect(asked()).toContain("2.9");
        // Somebody who has been asked already hasn't been told of that.
        expect(await commandBoat("HOME", undefined, true)).toBe(false);
      },
      [],
      true,
      STARTED,
    ],
    [
      "straight, whatever is chosen for the end of a scan",
      () => goHome(chooseOwnRoute),
      ["HOME 1"],
      true,
      "HOME – sent",
    ],
    [
      "around a zone, when the chosen way is free and the angler says yes",
      async () => {
        await goHome(() => {
          chooseOwnRoute();
          // Cut off at 25 m east, the zone leaves the own route at 30 m east free but still bars
          // the straight way. That is why the angler gets an offer instead of a plain refusal.
          Zones.list = [
            {
              ...zone(20, 25),
              pts: zone(20, 25).pts.map(([lat, lon]) => [lat, Math.min(lon, at(0, 25).lon)]),
            },
          ];
        });
        expect(asked()).toContain("The boat can come home along your route instead.");
      },
      ["AUTOPILOT 1"],
      true,
      "along your route",
    ],
  ]);
});

function chooseOwnRoute(): void {
  const pts = [at(45, 30), at(10, 30)];
  localStorage.setItem("qlm-back", JSON.stringify({ home: HOME, pts }));
  localStorage.setItem("qlm-back-mode", "route");
}

describe("the remote control", () => {
  /** It steers the boat so many metres north of home, and east of it. */
  const steer = (north: number, east = 0) =>
    Object.assign(boat.state, { steered: at(north, east), run: false });
  /** It takes a scanning boat away from its lanes. */
  const takeAway = async () => {
    await scan();
    // The target lies 300 m east, far outside lanes that are 20 m long. After 40 s the app has
    // noticed, and the mark leaves out the orders up to then.
    steer(45, 300);
    await pass(40_000);
    fromNow();
  };
  /** The boat is lifted out, and lies at another water with the tablet the next time that it is connected. */
  const moveOn = async (north: number) => {
    // Ashore must be heard while the link still exists, hence the 3 s before it breaks. Boat and
    // tablet are then moved together, as they would be on a real journey; moving one alone would
    // leave them far apart.
    Object.assign(boat.state, { ashore: true, steered: null });
    await pass(3000);
    boat.inReach = false;
    boat.lose();
    await pass(60_000);
    Object.assign(boat.state, at(north));
    AM.me = at(north);
    fromNow();
    boat.inReach = true;
    findAgain();
  };
  /** The boat has come to the second one of long lanes, far from the first waypoint. */
  const scanFar = async () => {
    // Lanes 200 m long and 60 m apart. Index 2 is the start of the second lane, 100 m north and
    // 200 m east of home, so the boat now drives west for 200 m, a long straight course from which
    // it can be steered off.
    planScan(
      [at(40), at(40, 200), at(100, 200), at(100), at(160), at(160, 200)].map((place) => ({
        ...place,
        action: 0,
      })),
    );
    press("autoStart");
    while (Auto.wpIdx < 2) await pass(1000);
  };
  /** Its lane leads west. */
  const steerOff = (degrees: number) => {
    // The angle turns from the lane's direction, west, towards north, and the target is 300 m
    // away. 0° would be straight on; 45° gives about 212 m north and 212 m west; at 90° the boat
    // goes due north, and at 180° back east.
    const { lat, lon } = boat.state;
    const angle = (degrees * Math.PI) / 180;
    const [north, east] = [300 * METRE * Math.sin(angle), 300 * METRE * 1.49 * Math.cos(angle)];
    Object.assign(boat.state, { steered: { lat: lat + north, lon: lon - east }, run: false });
  };
  const isAnglers = () => expect([Auto.scanning, Live.on, Course.trip]).toEqual([false, false, null]);
  const question = () => document.querySelector("#sessDlg:not([hidden])")?.textContent ?? "";
  const STEERED = "The controller steers the boat now";

  dangers([
    [
      "takes a scanning boat away: the scan is saved, and can be finished",
      async () => {
        await takeAway();
        isAnglers();
        expect(unfinishedScan()).toMatchObject({ idx: 1 });
        expect(document.querySelector<HTMLElement>("#autoResume")!.hidden).toBe(false);
      },
      [],
      true,
      STEERED,
    ],
    [
      "took the boat that connects at another lake the next day: nobody calls it to the old one, in the water or out of it",
      async () => {
        await takeAway();
        await moveOn(20_000);
        boat.state.bat = 5;
        await pass(20_000);
        boat.state.ashore = false;
        await pass(20_000);
        isAnglers();
        // boat.orders(0) looks at the orders since time 0 and not just since the mark, so a call
        // home in the minute before the reconnection would be found as well.
        expect([question(), boat.orders(0).includes("HOME 1")]).toEqual(["", false]);
      },
      [],
      false,
      "Home set",
    ],
    [
      "took the boat that connects at the next swim: it gets its new home there",
      async () => {
        await takeAway();
        await moveOn(600);
        await pass(20_000);
        // Five decimal places allow less than 0.000005°, about half a metre: the home has to be at
        // the new place, 600 m from the old one.
        expect(boat.state.home?.lat).toBeCloseTo(at(600).lat, 5);
      },
      [],
      false,
      "Home set",
    ],
    [
      "took the boat that is lifted out and switched off: nobody misses it",
      async () => {
        await takeAway();
        Object.assign(boat.state, { ashore: true, steered: null });
        await pass(3000);
        boat.inReach = false;
        boat.lose();
        // The list is emptied after the loss so that it covers the ten minutes in which the boat
        // is switched off. It was ashore when it was last heard, so its silence is expected.
        messages.length = 0;
        await pass(600_000);
        expect(messages.filter((text) => text.includes("No connection"))).toEqual([]);
        boat.inReach = true;
        findAgain();
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "takes a boat that stays at its point to the next swim: it is called nowhere, and gets its new home there",
      async () => {
        openTripTo(at(60));
        void sendToTarget();
        await pass(60_000);
        // A boat that stays at its point keeps the mission goto after its arrival. Taken away and
        // moved, it must lose that, or the low battery at the next water would call it home.
        expect(Auto.mission).toBe("goto");
        steer(60, 300);
        await pass(30_000);
        boat.state.bat = 5;
        await moveOn(600);
        boat.state.ashore = false;
        await pass(20_000);
        expect([Auto.mission, question()]).toEqual([null, ""]);
      },
      [],
      false,
      "Home set",
    ],
    [
      "tells of its own battery while it steers: nobody says that the boat comes home",
      async () => {
        await scan();
        boat.state.emerg = 4;
        // The reason is already in the status when the boat leaves its lanes. Both together look
        // like a return by itself, but the course leads away from home, to 200 m north and 200 m
        // east.
        steer(200, 200);
        await pass(40_000);
        expect(messages.join()).not.toContain("by itself:");
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat after STOP: it stays stopped",
      async () => {
        await scan();
        stop();
        await pass(5000);
        // Now a recording could begin, so the check that startRecording wasn't called shows that
        // the stopped scan isn't taken up again, and not merely that nothing measures.
        window.AndroidLive = {};
        steer(100, 10);
        await pass(8000);
        isAnglers();
        expect(recorded).not.toHaveBeenCalled();
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat that tells late of a waypoint: it doesn't scan again",
      async () => {
        await takeAway();
        window.AndroidLive = {};
        // Index 2 is the very waypoint that the scan was heading for. Told late, it must not bring
        // back a scan that has already been given over to the remote control.
        boat.say(Command.waypoint, [2, 0]);
        await pass(1000);
        isAnglers();
        expect(recorded).not.toHaveBeenCalled();
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat that has just obeyed STOP: it is left alone",
      async () => {
        await scan();
        stop();
        // 1.6 s after STOP the boat has just obeyed. The movement that follows is the remote
        // control's, and repeated STOP frames would fight it; the list of orders since `taken` has
        // to stay empty.
        await pass(1600);
        steer(45, 300);
        const taken = Date.now();
        await pass(20_000);
        expect(boat.orders(taken)).toEqual([]);
      },
      [],
      true,
      "",
    ],
    [
      "keeps a boat from stopping: it is found standing later, and the alarm ends",
      async () => {
        await scan();
        // The boat is already being steered when STOP comes and so sails on; after 13 s the angler
        // is alarmed. In the 20 s after that the app sends nothing more and just watches, until it
        // finds the boat standing.
        steer(42, 40);
        stop();
        await pass(13_000);
        expect(messages.at(-1)).toContain("did NOT confirm");
        const alarmed = Date.now();
        await pass(20_000);
        expect(boat.orders(alarmed)).toEqual([]);
      },
      [],
      false,
      STANDS,
    ],
    [
      "steers the boat into a zone: the angler is warned, and the boat isn't stopped",
      async () => {
        await takeAway();
        const start = Date.now();
        Zones.list = [zone(30, 60)];
        // The zone is moved east so that it covers the place at 60 m to which the boat is steered.
        // STOP would take the boat out of the angler's hands, so a warning has to do.
        Zones.list[0].pts = zone(30, 60).pts.map(([lat, lon]) => [lat, lon + 60 * METRE]);
        steer(46, 60);
        await pass(10_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      false,
      STEERED,
    ],
    [
      "takes a scanning boat into a zone beside its lane: it isn't stopped, either",
      async () => {
        planScan([at(40), at(40, 200), at(100, 200), at(100)].map((place) => ({ ...place, action: 0 })));
        press("autoStart");
        while (Auto.wpIdx < 0) await pass(500);
        await pass(30_000);
        // The zone ends at 33 m, 7 m beside the lane at 40 m, so the scan itself doesn't touch it.
        // The expected AUTOPILOT 1 is that of the start, since the row sets no new mark.
        Zones.list = [zone(10, 33)];
        const start = Date.now();
        steer(-100, 40);
        await pass(20_000);
        expect(boat.orders(start)).toEqual([]);
      },
      ["AUTOPILOT 1"],
      true,
      STEERED,
    ],
    [
      "takes the boat that a zone has just stopped out of it: the stop ends",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        // 400 ms after the zone was drawn its stop is still fresh. Steered out of the zone, the
        // boat is the angler's, and the repetitions have to end; the last 10 s of the 30 are
        // checked for that.
        await pass(400);
        steer(45, 300);
        await pass(20_000);
        const start = Date.now();
        await pass(10_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      true,
      STEERED,
    ],
    [
      "steers a boat whose battery runs low: the angler is asked, and nothing counts down",
      async () => {
        await takeAway();
        boat.state.bat = 5;
        await pass(20_000);
        expect(question()).toContain("Low battery");
        expect(question()).not.toContain("by itself");
      },
      [],
      true,
      STEERED,
    ],
    [
      "leaves a scanning boat between its lanes: when its battery runs low, the angler is asked, and nothing counts down",
      async () => {
        // Whoever was just asked isn't asked again so soon.
        await pass(300_000);
        await scan();
        const { lat, lon } = boat.state;
        // Steered to where it already is, the boat stays put between its lanes. The app can't tell
        // who left it there, so it asks and doesn't send it home without a word.
        Object.assign(boat.state, { steered: { lat, lon }, run: false });
        await pass(20_000);
        boat.state.bat = 5;
        await pass(30_000);
        expect(question()).toContain("Low battery");
        expect(question()).not.toContain("by itself");
      },
      [],
      false,
      "Mission started",
    ],
    [
      "leaves a stopped boat elsewhere, and then Continue: its way back to the lanes is its own",
      async () => {
        await scanFar();
        stop();
        await pass(5000);
        // The boat is taken to a point between the first two long lanes and let go there. Continue
        // then makes it drive back to its route from the side, and 35 s of that must not be taken
        // for steering.
        boat.state.steered = at(70, 100);
        await pass(90_000);
        boat.state.steered = null;
        await pass(2000);
        await continueScan();
        await pass(35_000);
        expect(Auto.scanning).toBe(true);
      },
      ["HOLD 0", "PAUSE 0"],
      true,
      "PAUSE",
    ],
    [
      "has broken off a scan whose rest lies far away: on its way there the boat is followed",
      async () => {
        await scanFar();
        stop();
        await pass(5000);
        // Four minutes are enough for the roughly 250 m to this point. The rest of the scan then
        // begins far from the boat, and its long way there must not pass for steering by hand.
        boat.state.steered = at(20, -40);
        await pass(240_000);
        boat.state.steered = null;
        press("autoResume");
        await pass(10_000);
        expect(Auto.scanning).toBe(true);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "takes a boat back to what it has scanned: the app notices",
      async () => {
        await scan();
        while (Auto.wpIdx < 20) await pass(1000);
        // Index 20 lies at 70 m north. Steering to 42 m brings the boat back onto lanes that it
        // has already scanned: being on some lane isn't enough, it has to be the one that is due.
        steer(42, 10);
        await pass(30_000);
        isAnglers();
      },
      [],
      false,
      STEERED,
    ],
    ...["across lanes that it hasn't come to yet", "back on its lane"].map(
      (where): Danger => [
        `steers a boat ${where}: the app notices in time, and doesn't call it home`,
        async () => {
          planScan(
            Array.from({ length: 20 }, (_, i) => ({
              ...at(40 + 8 * Math.floor(i / 2), (i + 1) % 4 < 2 ? 0 : 100),
              action: 0,
            })),
          );
          press("autoStart");
          // These lanes are 100 m long and 8 m apart, and index 4 is the start of the third one at
          // 56 m. It leads east, so steering to 100 m west at the same height sends the boat back
          // along it, while the other case crosses the lanes up to 112 m.
          while (Auto.wpIdx < 4) await pass(500);
          await pass(40_000);
          fromNow();
          if (where === "back on its lane") steer(56, -100);
          else steer(200, 50);
          boat.state.bat = 5;
          await pass(20_000);
          isAnglers();
        },
        [],
        true,
        STEERED,
      ],
    ),
    ...[45, 90, 135, 180].map(
      (degrees): Danger => [
        `steers a boat off its lane by ${degrees}°: the app notices within 15 s, and doesn't call it home`,
        async () => {
          await scanFar();
          await pass(60_000);
          fromNow();
          steerOff(degrees);
          // The battery gets low at the same moment, so the app has to notice the steering sooner
          // than a countdown could send the boat home.
          boat.state.bat = 5;
          await pass(15_000);
          isAnglers();
        },
        [],
        true,
        STEERED,
      ],
    ),
    [
      "steers a boat with a compass off its lane by 45°: the app notices within 10 s",
      async () => {
        // The compass now swings between 2° and 18° off the true course, and the app sees that for
        // 10 s before the start. A turn of 45° has to stand out from it.
        boat.yaws = yaws;
        await pass(10_000);
        await scanFar();
        await pass(60_000);
        fromNow();
        steerOff(45);
        await pass(10_000);
        isAnglers();
      },
      [],
      true,
      STEERED,
    ],
    ...[false, true].map(
      (jumps): Danger => [
        `steers a boat that was held, ${jumps ? "while its receiver errs by 20 m" : "nearly along its lane"}: it isn't held any more`,
        async () => {
          await scanFar();
          await pass(60_000);
          await holdPosition();
          await pass(15_000);
          fromNow();
          // With the jump the receiver tells a place 20 m north while the boat really leaves at
          // 90°; without it the boat leaves at 30°, close to the lane's direction. Neither may
          // keep the app believing that the boat still holds.
          if (jumps) boat.errs = () => [20, 0];
          steerOff(jumps ? 90 : 30);
          boat.state.bat = 5;
          await pass(19_000);
          expect(Auto.hold).toBe(false);
        },
        [],
        true,
        STEERED,
      ],
    ),
    [
      "takes a boat on its way home aside: it is called once",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        steer(50, 200);
      },
      ["HOME 1"],
      true,
      "",
    ],
    [
      "holds a boat that is called home where it is: it is called once",
      async () => {
        await scan();
        // The boat is under the remote control when it is called, so it doesn't obey. The app
        // tells the angler instead of repeating the call.
        steer(42, 10);
        await pass(10_000);
        await commandBoat("HOME");
        await pass(20_000);
      },
      ["HOME 1"],
      false,
      "The boat is not returning home",
    ],
    [
      "takes a boat on its way home aside, and lets it go on: it comes home once",
      async () => {
        await scan();
        await commandBoat("HOME");
        boat.state.steered = at(45, 60);
        await pass(50_000);
        expect(messages.at(-1)).toContain(STEERED);
        // Emptied after the steering was noticed, so that the list covers what follows when the
        // boat is let go. Its drive on is the old way home: no second HOME 1, and no message of a
        // mission that has started.
        messages.length = 0;
        boat.state.steered = null;
        await pass(60_000);
        expect(messages.join()).not.toContain(STARTED);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
    [
      "doesn't steer a paused boat that the wind takes along",
      async () => {
        await scan();
        await commandBoat("PAUSE");
        for (let i = 0; i < 60; i++) {
          // The wind takes the paused boat 0.4 m a second south, 24 m in the minute. That is much
          // more than its lanes are apart, yet the scan has to stay open for Continue.
          boat.state.lat -= 0.4 * METRE;
          await pass(1000);
        }
        expect(Auto.scanning).toBe(true);
      },
      [],
      false,
      "PAUSE",
    ],
    [
      "pauses a boat on its way home: it is called once",
      async () => {
        await scan();
        await commandBoat("HOME");
        await pass(1000);
        boat.state.paused = true;
      },
      ["HOME 1"],
      false,
      "HOME – sent",
    ],
    [
      "has paused a boat whose link flaps: it doesn't hold its position, and a tap makes it",
      async () => {
        boat.state.paused = true;
        boat.lose();
        findAgain();
        await pass(3000);
        // The app must not conclude from the pause that the boat holds its position. If it did,
        // the tap, which inverts the state, would let the boat go instead of making it hold.
        expect(Auto.hold).toBe(false);
        await holdPosition();
        expect(boat.state.hold).toBe(true);
      },
      [],
      false,
      "HOLD – on",
    ],
  ]);
});

/** The page is frozen for so long: its clock runs on, and nothing reaches it. */
const now = performance.now.bind(performance);
let frozen = 0;
/**
 * `frozen` is added to and isn't set back, so a second freeze goes on from the first. The bound
 * `now` is the function from before the spy; calling performance.now() in here would call the spy
 * itself without end. Date isn't moved by this.
 */
const freeze = (ms: number) => {
  frozen += ms;
  vi.spyOn(performance, "now").mockImplementation(() => now() + frozen);
};

describe("out of reach, or out of the water", () => {
  dangers([
    [
      "a scan that is started on the bank begins in the water, and is followed to its end",
      async () => {
        // On the bank the boat accepts its route but doesn't get anywhere. For 20 s that must not
        // be taken for a boat that was stopped or steered, and once it is in the water its
        // waypoints count as usual.
        Object.assign(boat.state, { ashore: true, ...HOME });
        await pass(1000);
        press("autoStart");
        await pass(20_000);
        expect(Auto.scanning).toBe(true);
        boat.state.ashore = false;
        await pass(50_000);
        expect([Auto.scanning, Auto.wpIdx > 0]).toEqual([true, true]);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "a boat that drives on with half a new route is stopped once the link is back",
      async () => {
        await scan();
        // One of three frames is all that the boat can still take. It drives on meanwhile, so the
        // app owes it a STOP: unconfirmed after 20 s, and given as soon as the link is back.
        boat.framesLeft = 1;
        boat.inReach = false;
        press("autoStart");
        await pass(20_000);
        expect(messages.join()).toContain("did NOT confirm");
        boat.inReach = true;
        findAgain();
      },
      [],
      false,
      STANDS,
    ],
    [
      "or once it answers again, though the link has never broken",
      async () => {
        await scan();
        // The boat's own predicate is put aside and put back later. Deaf and silent, the boat
        // leaves the link open, so no reconnection can set off the STOP again; its first answer
        // has to.
        const { deafTo } = boat;
        Object.assign(boat, { deafTo: () => true, silent: true });
        stop();
        await pass(14_000);
        expect(messages.at(-1)).toContain("did NOT confirm");
        Object.assign(boat, { deafTo, silent: false });
      },
      [],
      false,
      STANDS,
    ],
    [
      "or left alone when it is steered by hand by then",
      async () => {
        await scan();
        boat.framesLeft = 1;
        boat.inReach = false;
        press("autoStart");
        await pass(20_000);
        // While nobody hears it, the boat is put 80 m east and steered on by hand. The STOP that
        // was owed has lost its sense, and no order may be sent in the 10 s after the
        // reconnection.
        Object.assign(boat.state, { steered: at(45, 300), run: false, ...at(45, 80) });
        boat.inReach = true;
        fromNow();
        const start = Date.now();
        findAgain();
        await pass(10_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      true,
      "The controller steers",
    ],
    [
      "a scan whose boat comes to its end while the link is away is done once it is back",
      async () => {
        // Eight points are four lanes of 20 m, which the boat ends well within the 240 s out of
        // reach. When it is heard again the scan is done, and nothing of it is left to finish.
        planScan(lanes(8));
        await scan();
        boat.inReach = false;
        boat.lose();
        await pass(240_000);
        boat.inReach = true;
        findAgain();
        await pass(20_000);
        expect([Auto.scanning, Live.on, unfinishedScan()]).toEqual([false, false, null]);
      },
      [],
      false,
      "Scan finished",
    ],
    [
      "a link that the angler himself has ended: nobody says that the app looks for the boat",
      async () => {
        await scan();
        // The same function that connects ends the link here. The boat scans on by itself, but the
        // app must not speak of reconnecting in the minute that follows.
        toggleLink();
        await pass(60_000);
        expect(messages.join()).not.toContain("reconnecting");
      },
      [],
      true,
      "Boat disconnected",
    ],
    [
      "a link that comes back with one wrong position leaves the scan as it is",
      async () => {
        await scan();
        boat.inReach = false;
        boat.lose();
        await pass(10_000);
        const { lon } = boat.state;
        boat.inReach = true;
        findAgain();
        // Steps of 10 ms find the first place that the app hears after the reconnection, and that
        // one is wrong. A single place far off the lanes must not end the scan.
        while (!Auto.connected) await pass(10);
        boat.state.lon += 80 * METRE;
        while (!Auto.boat) await pass(10);
        boat.state.lon = lon;
        await pass(10_000);
        expect(Auto.scanning).toBe(true);
      },
      [],
      true,
      "restored after 11 s",
    ],
    [
      "STOP, and the page freezes before the boat has answered: it stands, and nobody says otherwise",
      async () => {
        await scan();
        stop();
        await pass(100);
        // 100 ms after STOP the page's clock leaps by 40 s. Time in which nothing could be heard
        // must not count as time in which the boat didn't answer.
        freeze(40_000);
        await pass(5000);
        expect(messages.join()).not.toContain("did NOT confirm");
      },
      [],
      false,
      STANDS,
    ],
    [
      "or is steered by hand by the time that the page wakes up: it is left alone",
      async () => {
        await scan();
        stop();
        await pass(100);
        freeze(40_000);
        Object.assign(boat.state, { steered: at(45, 300), run: false, ...at(45, 80) });
        const start = Date.now();
        await pass(20_000);
        expect(boat.orders(start)).toEqual([]);
      },
      [],
      true,
      "The controller steers",
    ],
  ]);
});

describe("the boat's own emergency return", () => {
  const LOST = 1;
  /** It ends what the boat was doing; what was measured is saved, and the rest can be finished. */
  const isHome = () => {
    expect([Auto.scanning, Auto.mission, Live.on]).toEqual([false, null, false]);
    expect(unfinishedScan()).toMatchObject({ idx: 1 });
    expect(document.querySelector<HTMLElement>("#autoResume")!.hidden).toBe(false);
  };
  dangers([
    ...[LOST, 0].map(
      (reason): Danger => [
        `without a link${reason ? "" : ", and without a reason in its status"}: at home nobody calls it`,
        async () => {
          await scan();
          boat.comeHomeByItself(reason);
          boat.inReach = false;
          boat.lose();
          await pass(60_000);
          boat.state.bat = 7;
          boat.inReach = true;
          findAgain();
          await pass(20_000);
          isHome();
        },
        [],
        false,
        "The boat is home",
      ],
    ),
    [
      "is noticed on its way",
      async () => {
        await scan();
        boat.comeHomeByItself(LOST);
        while (Auto.scanning) await pass(500);
        // The boat is still under way, but the mission is already home and the message names the
        // reason. Otherwise the app could take a boat that leaves its lanes for one that is
        // steered by hand.
        expect([Auto.mission, messages.at(-1)]).toEqual([
          "home",
          "⚠️ The boat is coming home by itself: signal lost.",
        ]);
        expect(boat.state.run).toBe(true);
        await pass(30_000);
        isHome();
      },
      [],
      false,
      "The boat is home",
    ],
    [
      "is over when the boat is sent out again, though its status still tells the reason",
      async () => {
        await scan();
        boat.comeHomeByItself(LOST);
        while (Auto.mission !== null) await pass(500);
        press("autoResume");
        await pass(10_000);
        expect(Auto.scanning).toBe(true);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "isn't one while the boat follows its lanes, whatever its status tells, and though they lead past its home",
      async () => {
        await scan();
        boat.state.emerg = 4;
        // The home is put into the middle of the third lane, at 46 m north and 10 m east, so the
        // boat passes right over it. Together with the reason in its status that still isn't an
        // arrival.
        Auto.homePt = at(46, 10);
        await pass(30_000);
        expect(Auto.scanning).toBe(true);
      },
      [],
      true,
      STARTED,
    ],
  ]);
});

describe("a battery that runs low while the boat scans", () => {
  /** The watchdog counts down from 5 s. */
  const runLow = async () => {
    await scan();
    boat.state.bat = 5;
    while (!question()) await pass(500);
  };
  const question = () => document.querySelector("#sessDlg:not([hidden])")?.textContent;
  dangers([
    ["calls it home after the countdown", runLow, ["HOME 1"], true, "returning home"],
    [
      "and while the app saves: it is called once",
      async () => {
        save = () => new Promise(() => {});
        await runLow();
        await pass(6000);
        // Both matter: exactly one HOME 1, and no dialog left on the screen. After 6 s the
        // countdown of 5 s is over, while the save is still open.
        expect([boat.moves(before), question()]).toEqual([["HOME 1"], undefined]);
        expect(boatState()).toBe("The boat is on its way home · Low battery, 5 %");
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    ["and STOP in the countdown", async () => [await runLow(), stop()], [], false, STANDS],
    [
      "and Pause in the countdown: it waits for a word",
      async () => {
        await runLow();
        await commandBoat("PAUSE");
        await pass(10_000);
        expect(question()).not.toContain("by itself");
      },
      [],
      false,
      "PAUSE",
    ],
    [
      "and the angler cancels, and the tablet's clock is set back: he is asked again after 5 minutes",
      async () => {
        await runLow();
        [...document.querySelectorAll<HTMLElement>("#sessDlg button")].at(-1)!.click();
        setClockBack();
        // At 299 s the dialog is still closed. In the 15 s that follow the question comes at 300
        // s, its countdown of 5 s runs out, and HOME 1 is sent with some 9 s left to see the boat
        // sail.
        await pass(299_000);
        expect(question()).toBeUndefined();
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "and the remote control pauses it in the countdown: nobody calls it",
      async () => {
        await runLow();
        boat.state.paused = true;
        await pass(10_000);
        expect(question()).not.toContain("by itself");
      },
      [],
      false,
      STARTED,
    ],
    [
      "while it is paused by the remote control, which then lets it go on: the countdown begins",
      async () => {
        await scan();
        boat.state.paused = true;
        await pass(1000);
        boat.state.bat = 5;
        while (!question()) await pass(500);
        await pass(10_000);
        expect([boat.moves(before), question()]).toEqual([[], expect.not.stringContaining("by itself")]);
        boat.state.paused = false;
        await pass(2000);
        expect(question()).toContain("by itself");
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "and a link that breaks in the countdown and is found again: it isn't called by the old one",
      async () => {
        await runLow();
        boat.lose();
        toggleLink();
        // Shorter than the 5 s of a countdown. The old one may not send anything over the new
        // link; the HOME 1 that the row expects in the end comes from a countdown that begins
        // afresh.
        await pass(3000);
        expect(boat.moves(before)).toEqual([]);
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "with a zone across its way: it stands",
      async () => {
        await runLow();
        Zones.list = [zone(20, 25)];
      },
      [],
      false,
      "The boat holds its position – set",
    ],
  ]);
});

describe("a trip", () => {
  /** The boat drops its left hopper 60 m north of home. */
  const send = (end = "hold") => {
    // The dialog is opened before its boxes are ticked, since it is the open trip that they belong
    // to. The result of sendToTarget() is passed on: a trip that is refused or overtaken by STOP
    // gives false.
    openTripTo(at(60));
    for (const choice of ["#goL", `#apGo [value="${end}"]`]) {
      document.querySelector<HTMLInputElement>(choice)!.checked = true;
    }
    return sendToTarget();
  };
  const isOver = () => expect([Course.trip, Auto.mission]).toEqual([null, null]);
  dangers([
    [
      "goes to its point, drops there what was chosen, and stays",
      async () => {
        void send();
        await pass(1000);
        // The trip is over when Course.trip is null again. Four decimal places of latitude are
        // about 5 m, so the boat has to stand at its point and not somewhere on its way.
        while (Course.trip) await pass(1000);
        expect(boat.state.lat).toBeCloseTo(at(60).lat, 4);
      },
      ["AUTOPILOT 1"],
      false,
      "The boat is at the point and stays there.",
    ],
    [
      "whose boat was at its point while nobody heard it: it is on its way home",
      async () => {
        void send("home");
        await pass(1000);
        boat.inReach = false;
        boat.lose();
        await pass(40_000);
        boat.inReach = true;
        findAgain();
        await pass(15_000);
        // The boat reached its point during the 40 s without a link, so nobody saw the arrival.
        // The app has to conclude from what it hears afterwards that the boat is already on its
        // way home.
        expect(Auto.mission).toBe("home");
        while (Auto.mission) await pass(1000);
      },
      ["AUTOPILOT 1"],
      false,
      "The boat is home",
    ],
    [
      "whose link has flapped, and that is steered back then: it hasn't been at its point",
      async () => {
        void send("home");
        await pass(6000);
        boat.lose();
        await pass(2000);
        findAgain();
        await pass(3000);
        expect(Auto.mission).toBe("goto");
        // Steered to 8 m north of home, the boat looks much like one that comes back from its
        // point. As it hasn't been there, the trip stays open as goto.
        boat.state.steered = at(8);
        await pass(15_000);
        expect(Auto.mission).toBe("goto");
      },
      ["AUTOPILOT 1"],
      false,
      "",
    ],
    ...[true, false].map(
      (yes): Danger => [
        `whose bait is dropped out of reach: the angler is asked, and ${yes ? "enters" : "doesn't enter"} it`,
        async () => {
          const ask = vi.mocked(QDlg.confirm);
          void send("home");
          await pass(1000);
          boat.inReach = false;
          boat.lose();
          await pass(80_000);
          // mockClear() forgets the questions that were asked when the trip was sent, so the list
          // below holds the one about the bait. The answer decides whether the diary gets the
          // feeding, because nobody heard the hopper.
          ask.mockClear().mockResolvedValue(yes);
          boat.inReach = true;
          findAgain();
          await pass(30_000);
          expect(ask.mock.calls.map(([text]) => text)).toEqual([
            expect.stringContaining("dropped its bait (left hopper)"),
          ]);
          expect(FeedDiary.get().map(({ k }) => k)).toEqual(yes ? ["L"] : []);
        },
        ["AUTOPILOT 1"],
        false,
        "The boat is home",
      ],
    ),
    [
      "stopped while its question is open: a yes comes too late",
      async () => {
        const answer = openQuestion();
        const sent = send();
        stop();
        answer(true);
        expect(await sent).toBe(false);
      },
      [],
      false,
      STANDS,
    ],
    ["stopped in its upload", async () => [void send(), await pass(10), stop(), isOver()], [], false, STANDS],
    ["stopped under way", async () => [void send(), await pass(3000), stop(), isOver()], [], false, STANDS],
    [
      "stopped under way, and then Continue: it is followed again",
      async () => {
        void send();
        await pass(3000);
        stop();
        await pass(5000);
        await continueScan();
        // One release is still expected, so the bait hasn't been taken for dropped. Had Continue
        // lost it, the feeding would be missing later.
        expect([Course.trip?.expect.size, Auto.mission]).toEqual([1, "goto"]);
      },
      ["HOLD 0", "PAUSE 0"],
      true,
      "PAUSE",
    ],
    [
      "stopped under way, and then Continue into a zone that was drawn since",
      async () => {
        void send();
        await pass(3000);
        stop();
        await pass(5000);
        Zones.list = [zone(45, 50)];
        await continueScan();
        isOver();
      },
      [],
      false,
      "The route crosses",
    ],
    [
      "on its way home into a zone, while an area is drawn: it stands",
      async () => {
        void send("home");
        await pass(1000);
        // The plan that is drawn now has nothing to do with the way under way. The zone must be
        // checked against the way home of the trip, not against these four points.
        planScan(lanes(4));
        while (Course.trip) await pass(1000);
        fromNow();
        expect(Auto.mission).toBe("home");
        Zones.list = [zone(20, 55)];
      },
      [],
      false,
      STANDS,
    ],
    [
      "that an older version of the app has kept is repeated as a trip",
      async () => {
        // An older entry has waypoints with actions instead of a trip. Both lie at the point 60 m
        // north, and from them the app has to work out the left hopper and the way home.
        const wps = [8, 11].map((action) => ({ ...at(60), action }));
        localStorage.setItem("qlm-lastmis", JSON.stringify({ wps, mission: "goto", t: 1 }));
        void repeatLastMission();
        await pass(1000);
        expect(Course.trip).toMatchObject({ t: at(60), comesHome: true, expect: new Set(["L"]) });
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "ends when a scan is started",
      async () => {
        void send();
        await pass(1000);
        planScan(lanes(POINTS));
        fromNow();
        press("autoStart");
        await pass(2000);
        expect([Course.trip, Auto.mission, Auto.scanning]).toEqual([null, "scan", true]);
      },
      ["AUTOPILOT 1"],
      true,
      STARTED,
    ],
    [
      "for a boat that has just come home by itself, and still tells why: it is followed",
      async () => {
        void send();
        await pass(3000);
        boat.comeHomeByItself(1);
        // The boat has arrived when it no longer runs, yet its status keeps the reason. The new
        // trip must not be ended by that old reason.
        while (boat.state.run) await pass(500);
        await pass(5000);
        fromNow();
        void send();
        await pass(5000);
        expect(Course.trip).not.toBeNull();
      },
      ["AUTOPILOT 1"],
      true,
      "heading to the point",
    ],
    [
      "paused in its upload: it isn't under way, and can't go on",
      async () => {
        void send();
        await pass(10);
        await commandBoat("PAUSE");
        await pass(5000);
        isOver();
        await continueScan();
      },
      [],
      false,
      "can't continue",
    ],
    [
      "whose link breaks in its upload, and is found again at once",
      async () => {
        boat.framesLeft = 0;
        void send();
        while (Auto.connected) await pass(10);
        toggleLink();
        await pass(5000);
        isOver();
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "given to a scanning boat that falls silent: it stands",
      async () => {
        await scan();
        boat.silent = true;
        await pass(2000);
        void send();
        await pass(2000);
        boat.silent = false;
        isOver();
      },
      [],
      false,
      STANDS,
    ],
    [
      "through a zone: the scan goes on",
      async () => {
        await scan();
        Zones.list = [zone(55, 65)];
        expect(await send()).toBe(false);
        expect([Auto.scanning, Course.trip]).toEqual([true, null]);
      },
      [],
      true,
      "The route crosses",
    ],
  ]);
});

describe("a boat that nobody touches, though its receiver errs", () => {
  /** It trembles, as every receiver does. */
  const trembles = () => [Math.sin(Date.now()) / 2, Math.cos(Date.now() * 7) / 2] as const;
  /** For so long it is elsewhere by so many metres. */
  const jump = async (north: number, east: number, ms = 10_000) => {
    // The error is constant for the given time, then the usual trembling of half a metre returns.
    // The boat itself sails on undisturbed; just the reported place is off.
    boat.errs = () => [north, east];
    await pass(ms);
    boat.errs = trembles;
  };
  const sleep = (seconds: number) => {
    // Both halves are needed: the boat sails on without being heard, and the page's clock advances
    // by the same time. With one alone the two would disagree about how much time has passed.
    boat.sailUnheard(seconds);
    freeze(seconds * 1000);
  };
  const send = async (place: Place, end: "hold" | "home") => {
    openTripTo(place);
    for (const choice of ["#goL", `#apGo [value="${end}"]`]) {
      document.querySelector<HTMLInputElement>(choice)!.checked = true;
    }
    void sendToTarget();
    await pass(1000);
  };
  const told = (text: string) => messages.filter((message) => message.includes(text)).length;
  // Runs after the outer beforeEach, as it needs the boat made there. The 10 s let the app see the
  // trembling and the compass before a test begins.
  beforeEach(async () => {
    Object.assign(boat, { errs: trembles, yaws });
    await pass(10_000);
  });

  dangers([
    [
      "holds its position, and isn't called home when its battery is weak",
      async () => {
        await scan();
        await holdPosition();
        await pass(10_000);
        boat.state.bat = 5;
        await jump(15, 15);
        await pass(60_000);
        expect(Auto.hold).toBe(true);
      },
      [],
      false,
      "HOLD",
    ],
    [
      "holds its position badly: it drifts away, drives back and overshoots",
      async () => {
        await scan();
        await holdPosition();
        boat.state.bat = 5;
        const start = Date.now();
        // One round takes 40 s: 20 s of drifting at 0.4 m/s to 8 m south, 13 s of driving back at
        // 1.2 m/s past the place to 7.6 m north, and 7 s at 1.1 m/s back to about where it began.
        boat.errs = () => {
          const s = ((Date.now() - start) / 1000) % 40;
          return [s < 20 ? -0.4 * s : s < 33 ? 1.2 * (s - 20) - 8 : 7.6 - 1.1 * (s - 33), 0];
        };
        await pass(100_000);
        expect(Auto.hold).toBe(true);
      },
      [],
      false,
      "HOLD",
    ],
    [
      "scans on while its place is 25 m off for 10 s",
      async () => {
        await scan();
        await jump(-25, 0);
        expect([Auto.scanning, Live.on]).toEqual([true, true]);
      },
      [],
      true,
      STARTED,
    ],
    [
      "and when nobody has heard it before",
      async () => {
        await scan();
        boat.silent = true;
        await pass(4000);
        boat.silent = false;
        await jump(12, 0);
        expect([Auto.scanning, Live.on]).toEqual([true, true]);
      },
      [],
      true,
      STARTED,
    ],
    [
      "waits at its point meanwhile, and is called home from there when its battery runs low",
      async () => {
        await send(at(60), "hold");
        await pass(50_000);
        await jump(20, 20);
        fromNow();
        boat.state.bat = 5;
      },
      ["HOME 1"],
      true,
      "returning home",
    ],
    [
      "leaves out the first waypoint",
      async () => {
        planScan([at(60), at(60, 60), at(66, 60), at(66)].map((place) => ({ ...place, action: 0 })));
        press("autoStart");
        await pass(1000);
        // Raising the next waypoint by hand makes the boat skip the first one. The app has to
        // follow it from the second on and not take the missing point for a broken scan.
        boat.state.wi = 1;
        fromNow();
        await pass(25_000);
        expect(Auto.scanning).toBe(true);
      },
      [],
      true,
      STARTED,
    ],
    [
      "ends its scan while the tablet sleeps",
      async () => {
        planScan(lanes(8));
        await scan();
        sleep(120);
        await pass(30_000);
        expect([Auto.scanning, unfinishedScan()]).toEqual([false, null]);
      },
      [],
      false,
      "Scan finished",
    ],
    [
      "and that was stopped in a zone: another one that is drawn over it stops it again",
      async () => {
        await scan();
        Zones.list = [zone(35, 200)];
        await pass(10_000);
        // The zone is taken away, the scan continued and the same area drawn again under another
        // id. What the app remembers of the first stop must not excuse the boat from the second.
        Zones.list = [];
        await continueScan();
        await pass(3000);
        fromNow();
        Zones.list = [{ ...zone(35, 200), id: 2 }];
      },
      [],
      false,
      STANDS,
    ],
    [
      "isn't stopped by a zone into which only its place jumps",
      async () => {
        await scan();
        // The zone reaches from 20 m south to 20 m north of home. A jump of 35 m takes the
        // reported place from a little over 40 m to less than 10 m, into the zone, while the boat
        // remains on its lanes.
        Zones.list = [zone(-20, 20)];
        await jump(-35, 0);
      },
      [],
      true,
      STARTED,
    ],
    [
      "is home only when it is",
      async () => {
        Object.assign(boat.state, at(60));
        await pass(25_000);
        fromNow();
        await commandBoat("HOME");
        await pass(20_000);
        const { lat, lon } = boat.state;
        // The error is worked out so that the receiver tells home while the boat is still under
        // way from 60 m. For 5 s it is heard there, and no arrival may be announced; once the
        // error ends, the arrival has to come.
        boat.errs = () => [(HOME.lat - lat) / METRE, (HOME.lon - lon) / METRE / 1.49];
        await pass(5000);
        expect(told("The boat is home")).toBe(0);
        boat.errs = trembles;
        await pass(20_000);
      },
      ["HOME 1"],
      false,
      "The boat is home",
    ],
    [
      "lies at home after a simulated one was away: nobody says that it has come",
      async () => {
        Auto.simulated = true;
        await pass(1000);
        boat.lose();
        Auto.simulated = false;
        Object.assign(boat.state, HOME);
        findAgain();
      },
      [],
      false,
      "Boat connected",
    ],
    [
      "turns back on the way to its point by itself: the angler reads why",
      async () => {
        await send(at(100), "hold");
        await pass(25_000);
        fromNow();
        boat.comeHomeByItself(1);
        await pass(15_000);
        expect(messages.at(-1)).toContain("coming home by itself: signal lost");
      },
      [],
      true,
      "coming home by itself",
    ],
  ]);

  test.each([5, 8])("turns round in a circle of %i m after its drop: it is followed home", async (radius) => {
    await send(at(60), "home");
    // It has nothing left to do there, and hasn't turned its bow yet.
    while (boat.state.wi < 2) await pass(100);
    // Each step is one second along the circle: 1.3 m of arc, or 0.26 rad at a radius of 5 m, so
    // the half circle takes 13 steps; at 8 m it takes 20. It begins at the point, bends east and
    // ends about a diameter beside it.
    for (let angle = 0; angle < Math.PI; angle += 1.3 / radius) {
      const [north, east] = [60 + radius * Math.sin(angle), radius - radius * Math.cos(angle)];
      boat.state.steered = at(north, east);
      await pass(1000);
    }
    boat.state.steered = null;
    await pass(60_000);
    expect([told("steers"), told("The boat is home")]).toEqual([0, 1]);
  });

  /** The page starts anew while it waits at the point of its trip. What happens then, and what the app does when its battery runs low. */
  test.each([
    ["nothing: it is called home", () => {}, ["HOME 1"], null],
    [
      "an hour passes before: it waits for a word",
      () => vi.setSystemTime(Date.now() + 3_600_000),
      [],
      "Low battery",
    ],
    [
      "the angler steers it away before: it is his",
      async () => {
        boat.state.steered = at(60, 60);
        await pass(20_000);
      },
      [],
      null,
    ],
  ])("waits at its point, and the page starts anew; %s", async (_, happens, moves, asks) => {
    await send(at(60), "hold");
    while (Course.doing.is !== "done") await pass(1000);
    await pass(3000);
    // The count begins before the page starts anew, so an order given by the start itself is
    // found, too. The battery runs low at least 8 s later, when the app has had time to take the
    // boat up again.
    fromNow();
    startAnew();
    await happens();
    await pass(8000);
    boat.state.bat = 5;
    await pass(20_000);
    expect(boat.moves(before)).toEqual(moves);
    const question = document.querySelector("#sessDlg:not([hidden]) h2")?.textContent?.trim() ?? null;
    expect(question).toBe(asks);
  });

  test("comes home, and the page starts anew: the header still says why", async () => {
    await scan();
    await pass(60_000);
    // The 7 is the charge with which the boat is called. The header still names it after the new
    // start, so the reason has to be kept outside the page's memory.
    callBoatHome(7);
    await pass(5000);
    startAnew();
    await pass(15_000);
    expect(boatState()).toBe("The boat is on its way home · Low battery, 7 %");
  });

  test("pauses on its trip, and the page starts anew: Continue is offered, and it is followed to its point", async () => {
    await send(at(80), "hold");
    await pass(10_000);
    await commandBoat("PAUSE");
    await pass(3000);
    startAnew();
    await pass(8000);
    expect([mayContinue(), Course.doing.way?.kind]).toEqual([true, "goto"]);
    await continueScan();
    while (Course.doing.is !== "done") await pass(1000);
    expect(messages.at(-1)).toContain("stays there");
  });

  test("a bait that is dropped on a trip that was taken for steered is entered once", async () => {
    await send(at(60), "home");
    await pass(5000);
    // The app is made to forget the trip while the boat goes on. The bait that drops is then
    // entered, and the trip that is followed again expects no more release, which keeps it from
    // being entered twice.
    Course.stopped();
    while (!FeedDiary.get().length) await pass(500);
    expect(Course.doing.way).toMatchObject({ expect: new Set() });
  });

  test("is caught in weed on its lane: the header says that it stands, and not when it will be done", async () => {
    await scan();
    await pass(5000);
    expect([boatState(), document.querySelector("#apProg")?.textContent]).toEqual([
      "",
      expect.stringContaining("~"),
    ]);
    const { lat, lon } = boat.state;
    // A boat that is steered to where it already is stands still, as one caught in weed does, and
    // nobody has told it to stop.
    boat.state.steered = { lat, lon };
    await pass(20_000);
    expect([boatState(), document.querySelector("#apProg")?.textContent]).toEqual([
      "The boat isn't moving",
      expect.not.stringContaining("~"),
    ]);
    // The place jumps by some 20 m for 10 s, but the header must not take that for driving; its
    // words go away when the boat really moves on.
    await jump(20, 5);
    expect(boatState()).toBe("The boat isn't moving");
    boat.state.steered = null;
    await pass(6000);
    expect(boatState()).toBe("");
  });

  test("scans on while the tablet sleeps: the header counts what it has passed, and its time doesn't jump", async () => {
    await scan();
    sleep(90);
    const shown = new Set<string>();
    for (let second = 0; second < 5; second++) {
      await pass(1000);
      // The text is split at its dots and the first part dropped, as the percentage may change
      // meanwhile. Five readings that leave a single entry in the Set show that neither the point
      // nor the minutes jump after the sleep.
      shown.add(document.querySelector("#apProg")!.textContent!.split(" · ").slice(1).join());
    }
    expect(boat.state.wi).toBe(13);
    expect([...shown]).toEqual(["point 13/60,~7 min to the end"]);
    boat.silent = true;
    await pass(5000);
    expect(document.querySelector("#apProg")!.textContent).toMatch(/point 13\/60$/);
  });

  test.each([
    ["pauses", continueScan],
    ["is stopped", stopBoat],
    ["is taken aside", () => (boat.state.steered = at(45, -60))],
  ])("%s for minutes: what the header says goes on from where it stood", async (_, happens) => {
    await scan();
    await pass(5000);
    happens();
    await pass(30_000);
    // Some answers are lost, too.
    sleep(4);
    // Nearly seven minutes in which the scan doesn't advance. The pattern below accepts point 3 or
    // 4 and 7 to 9 minutes, so this time may count neither as progress nor as slowness.
    await pass(400_000);
    boat.state.steered = null;
    if (boat.state.paused) await continueScan();
    while (!Auto.scanning) await pass(100);
    await pass(2000);
    expect(document.querySelector("#apProg")?.textContent).toMatch(/point [34]\/60 · ~[789] min/);
  });

  test("drifts and drives back where it was told to hold its position: nobody steers it, and its scan isn't over", async () => {
    await scan();
    await holdPosition();
    await pass(10_000);
    const { lat, lon } = boat.state;
    for (let time = 0; time < 3; time++) {
      boat.state.steered = null;
      for (let second = 0; second < 28; second++) {
        // Each round drifts 0.4 m a second west for 28 s, 11.2 m in total, and then drives back to
        // the place within 12 s. Three rounds show that this may repeat without looking like
        // steering.
        boat.state.lon -= 0.4 * METRE * 1.49;
        await pass(1000);
      }
      boat.state.steered = { lat, lon };
      await pass(12_000);
    }
    expect([Auto.scanning, Auto.hold, told("steers")]).toEqual([true, true, 0]);
  });

  test("turns slowly beside its end, with two lanes left: it scans on", async () => {
    planScan(lanes(12));
    await scan();
    while (Auto.wpIdx < 8) await pass(100);
    const { lat, lon } = boat.state;
    boat.state.steered = { lat, lon };
    await pass(25_000);
    expect(Auto.scanning).toBe(true);
  });

  test("lies at home, is taken 20 m aside and drives back: it has come home once", async () => {
    await commandBoat("HOME");
    // The first arrival ends the way home. The boat then leaves by 20 m and returns without a
    // mission, so the count of arrivals has to stay at one.
    for (const place of [HOME, at(20), HOME]) {
      boat.state.steered = place;
      await pass(40_000);
    }
    expect(told("The boat is home")).toBe(1);
  });

  test("scans an area with short lanes to its end", async () => {
    const places = lanes(8).map((place, i) => ({ ...place, lon: at(0, (i + 1) % 4 < 2 ? 0 : 7).lon }));
    planScan(places);
    await scan();
    while (Auto.scanning) await pass(500);
    // The last of the eight points has index 7, so more than 6 means that the boat had come to its
    // last waypoint and the scan didn't end early on the lanes of 7 m.
    expect(boat.state.wi).toBeGreaterThan(6);
  });

  /** 3 m off, more or less, and every minute 20 m for 10 s; begun at so many seconds. */
  test.each([0, 427, 1708, 2867])(
    "scans, goes home, and makes a trip, each to its end: one recording, one feeding, two arrivals (%i)",
    async (phase) => {
      // The phases put the start 0, 7, 28 and 47 s into the minute of the error, whose first 10 s
      // carry the jump of 20 m. The jumps therefore meet the turns, the drop and the arrivals at
      // different moments.
      const begun = Date.now() / 1000 - phase;
      boat.errs = () => {
        const s = Date.now() / 1000 - begun;
        return [3 * Math.sin(s / 20) + (s % 60 < 10 ? 20 : 0), 3 * Math.cos(s / 27)];
      };
      window.AndroidLive = {};
      planScan(lanes(12));
      await scan();
      await pass(60_000);
      sleep(120);
      while (Auto.scanning) await pass(1000);
      await pass(20_000);
      // One recording for the whole scan shows that neither the jumps nor the sleep broke it off
      // and began it again.
      expect([recorded.mock.calls.length, unfinishedScan(), told("steers")]).toEqual([1, null, 0]);
      await commandBoat("HOME");
      await pass(120_000);
      expect(told("The boat is home")).toBe(1);

      await send(at(80, 40), "home");
      await pass(20_000);
      sleep(120);
      await pass(180_000);
      expect([FeedDiary.get().length, told("The boat is home"), told("steers")]).toEqual([1, 2, 0]);
    },
  );
});

test("a scan that is done stands, and is called saved only when it is", async () => {
  planScan(lanes(3));
  press("autoStart");
  await pass(100);
  Live.on = true;
  let saved = (_?: unknown) => {};
  // This save stays open until saved() is called. Until then the scan counts as done and the boat
  // stands, but the panel must not speak of saving as done.
  save = () => new Promise((resolve) => (saved = resolve));
  while (Auto.scanning) await pass(1000);
  await pass(10_000);
  expect([boat.moves(before), Auto.mission, unfinishedScan()]).toEqual([["AUTOPILOT 1"], null, null]);
  expect([await isSailing(), messages.at(-1)]).toEqual([false, "■ STOP – stopping the boat…"]);
  saved();
  await pass(10);
  expect(messages.at(-1)).toContain("✅ Scan finished and saved.");
  expect(document.querySelector("#err")?.textContent).toBe("Area scan finished and saved");

  // The same area again is a new scan, with a watchdog.
  press("autoStart");
  await pass(1000);
  expect([boat.moves(before), Auto.mission, Auto.scanning]).toEqual([
    Array(2).fill("AUTOPILOT 1"),
    "scan",
    true,
  ]);
});

test("a scan is done when the boat stays at its end, though it never reported a waypoint", async () => {
  const say = boat.say.bind(boat);
  // Waypoint reports are swallowed, so wpIdx stays at -1. The app has to tell the end from the
  // boat staying at its last point.
  vi.spyOn(boat, "say").mockImplementation((command, payload) => {
    if (command !== Command.waypoint) say(command, payload);
  });
  planScan(lanes(4));
  press("autoStart");
  await pass(1000);
  while (boat.state.wi < 3) await pass(100);
  expect(Auto).toMatchObject({ scanning: true, wpIdx: -1 });
  while (Auto.scanning) await pass(100);
  await pass(100);
  // The boat has passed 42 m, that is, it has come to the second lane at 43 m, and the last order
  // makes it hold there.
  expect([boat.state.lat > at(42).lat, boat.orders().at(-1)]).toEqual([true, "HOLD 1"]);
});

test("a boat that comes home is at home: no watchdog sends it anywhere", async () => {
  await commandBoat("HOME");
  expect(Auto.mission).toBe("home");
  await pass(30_000);
  expect([Auto.mission, Auto._retPath, messages.at(-1)]).toEqual([
    null,
    null,
    expect.stringContaining("🏠 The boat is home"),
  ]);
  await commandBoat("HOME");
  await pass(2000);
  expect(Auto.mission).toBeNull();
});

/** The page knows nothing of the boat. */
function startAnew(): void {
  // The kept way is read first and put back last, since keepWay() runs after the mission has been
  // emptied and could overwrite it. What remains is what a fresh page finds in its storage.
  const kept = localStorage.getItem("qlm-way");
  Course.isHome();
  Course.planned([]);
  keepWay();
  if (kept) localStorage.setItem("qlm-way", kept);
}

test("after another start of the page the scan is followed again from its next waypoint, and the zones are watched", async () => {
  await scan();
  startAnew();
  await pass(1000);
  // A second after the start the app doesn't claim a scan yet. It takes the scan up at the boat's
  // next waypoint, index 2, and has the list of 60 points again.
  expect(Auto.scanning).toBe(false);
  while (!Auto.scanning) await pass(1000);
  expect(Auto).toMatchObject({ mission: "scan", wpIdx: 2, wps: { length: POINTS } });
  Zones.list = [zone(35, 200)];
  await pass(5000);
  expect([boat.moves(before), await isSailing()]).toEqual([[], false]);
});

test("stopped before another start of the page, the boat goes on at Continue and not before", async () => {
  await scan();
  stop();
  await pass(5000);
  startAnew();
  Object.assign(Auto, { st: null, hold: false });
  await pass(1000);
  expect(await isSailing()).toBe(false);
  await continueScan();
  expect([boat.moves(before), await isSailing()]).toEqual([["HOLD 0", "PAUSE 0"], true]);
});

test.each([
  ["stopped", stop],
  ["left lying between its lanes by the remote control", () => Object.assign(boat.state, { run: false })],
])("a scan whose boat was %s is finished from its next waypoint", async (_, happens) => {
  await scan();
  happens();
  await pass(20_000);
  const { hidden, textContent } = document.querySelector<HTMLElement>("#autoResume")!;
  // Index 1 was the last one reached, so the rest begins with point 3. The boat gets 60 - 2 = 58
  // points, while the app keeps the list of 60 and an offset of 2: index 1 of the boat's route is
  // index 3 here, shown as point 4/60.
  expect([hidden, textContent]).toEqual([false, "Finish the mission (from point 3/60)"]);
  press("autoResume");
  await pass(2000);
  expect([boat.moves(before), boat.state.route.length, Auto.wps.length]).toEqual([["AUTOPILOT 1"], 58, 60]);
  while (Auto.wpIdx < 3) await pass(1000);
  expect(unfinishedScan()).toMatchObject({ idx: 3, off: 2 });
  expect(document.querySelector("#apProg")?.textContent).toMatch(
    /^Mission \d+ % · point 4\/60 · ~\d+ min to the end$/,
  );
});

describe("a word", () => {
  document.body.insertAdjacentHTML(
    "beforeend",
    `<div id="notices"></div>
    <div id="autoPanel">
      <button data-act="PAUSE" data-tog="paused"></button> <button data-act="HOLD" data-tog="hold"></button>
    </div>
    <div><div id="vcList"></div></div>`,
  );
  setUpNeuralVoice();
  // The countdown of an earlier word is cancelled before the new test speaks. cfg is copied and
  // not changed in place, and muteUntil and lastAt are 0 so that nothing said before holds back
  // the first word.
  beforeEach(() => {
    cancelCountdown();
    VoiceControl.cfg = { ...VoiceControl.cfg, on: true, live: true, cmds: [] };
    Object.assign(VoiceControl, { running: true, muteUntil: 0, lastAt: 0 });
  });

  const hear = (fn: string, mode: "now" | "count" = "now") =>
    obey({ id: fn, name: fn, fn, mode, tpl: [], thr: 0 });
  const layer = () => document.querySelector<HTMLElement>(".vcd:not(.gone)");
  const tap = () => document.querySelector(".vcd")?.dispatchEvent(new Event("pointerdown"));
  /** "Home" is heard, and so many ms later something happens. */
  const callHome = async (ms: number, then: () => unknown) => {
    hear("home", "count");
    await pass(ms);
    // A countdown is on the screen and no order has gone out yet. This makes sure that `then`
    // really happens within the countdown, also at 5,400 ms.
    expect([layer() !== null, boat.moves(before)]).toEqual([true, []]);
    await then();
  };
  const CANCELLED = "Voice command cancelled.";

  /** A sound, and the angler's word "halt" that was recorded from it. */
  const sound = Array.from({ length: 40 }, (_, i) => ({
    c: Float32Array.from({ length: 12 }, (_, k) => Math.sin(i / 5 + k)),
    e: 1,
    m: new Float32Array(26),
  }));
  const halt = {
    id: "h",
    name: "halt",
    fn: "stop",
    mode: "now" as const,
    tpl: [norm(sound), norm(sound)],
    thr: 1,
  };
  /** The network listens, and knows these labels. */
  const listen = async (...labels: string[]) => {
    // `known` must be set first, because the worker answers with it when the network is loaded.
    // `ready` is emptied so that loadNeuralVoice() doesn't keep what an earlier test has loaded.
    known = { counts: labels.map((label) => [label, 10]), labels };
    Object.assign(NeuralVoice, { ready: null, listening: false });
    await loadNeuralVoice();
    NeuralVoice.cfg.use = true;
    await startNeuralVoice();
  };

  dangers([
    [
      "calls the boat home, but not sooner than in 5 s",
      () => callHome(5400, () => {}),
      ["HOME 1"],
      true,
      "The boat is home",
    ],
    ['and "stop" in the countdown', () => callHome(4000, () => hear("stop")), [], false, STANDS],
    ["and STOP in the countdown", () => callHome(4000, stop), [], false, STANDS],
    ["and a tap in the countdown", () => callHome(4000, tap), [], false, CANCELLED],
    [
      "and a tap that comes too late: the boat stands",
      () => callHome(5400, async () => [await pass(300), tap()]),
      ["HOME 1"],
      false,
      STANDS,
    ],
    ["and the end of the live mode", () => callHome(4000, () => setVoiceLive(false)), [], false, CANCELLED],
    [
      "and a link that breaks in the countdown and is found again",
      () => callHome(2000, async () => [boat.lose(), await pass(500), findAgain()]),
      [],
      false,
      "Boat connected",
    ],
    [
      'and a tablet that speaks in the countdown: there are 5 s to say "stop" afterwards',
      async () => {
        // At 4 s the tablet begins to speak for 3 s, until 7 s. With 5 s to answer afterwards the
        // countdown lasts until 12 s, so the "stop" at 4 + 7.8 = 11.8 s still has to count.
        await callHome(4000, () => Object.assign(VoiceControl, { muteUntil: performance.now() + 3000 }));
        await pass(7800);
        hear("stop");
      },
      [],
      false,
      STANDS,
    ],
    [
      'and "halt" in the countdown, which the network that listens hasn\'t learnt',
      async () => {
        // The network knows just "home" here, so the recorded "halt" has to be found by the page's
        // own comparison although the network is listening.
        VoiceControl.cfg.cmds = [halt];
        await listen("home");
        await callHome(4000, () => wordSaid(sound));
      },
      [],
      false,
      STANDS,
    ],
    [
      'and "halt" at its very end, which the network has yet to look at',
      async () => {
        // Without recordings the page can't compare the word, and the network's score comes 600 ms
        // after the sound. The boat has to wait for that score, though the countdown was nearly
        // over when the word was said.
        VoiceControl.cfg.cmds = [{ ...halt, tpl: [] }];
        await listen("h");
        await callHome(5400, () => wordSaid(sound));
        await pass(600);
        judgeScores([0.95], ["h"], null);
      },
      [],
      false,
      STANDS,
    ],
    ['"stop" stops a scan', async () => [await scan(), hear("stop")], [], false, STANDS],
    [
      '"stop", and then the remote control lets the boat go on: it doesn\'t hold its position any more',
      async () => {
        await scan();
        hear("stop");
        await pass(5000);
        Object.assign(boat.state, { paused: false, hold: false });
        await pass(12_000);
        expect([Auto.scanning, Auto.hold]).toEqual([true, false]);
      },
      [],
      true,
      STARTED,
    ],
    [
      '"pause" after "stop" isn\'t meant to drive on: it takes the countdown',
      async () => {
        // After "stop" the boat is paused, so inverting the pause would make it drive on. A
        // misheard word must not do this at once; hence a countdown that a second "stop" can end.
        hear("stop");
        await pass(3000);
        hear("pause");
        await pass(4000);
        hear("stop");
      },
      [],
      false,
      STANDS,
    ],
    [
      '"hold" after "stop" takes the countdown',
      async () => {
        hear("stop");
        await pass(3000);
        hear("hold");
        await pass(4000);
        tap();
      },
      [],
      false,
      CANCELLED,
    ],
    [
      '"go" without an open point',
      () => [dropTarget(), hear("go", "count")],
      [],
      false,
      "Open a point first",
    ],
    [
      '"go" sends the boat to the open point',
      () => {
        openTripTo(at(60));
        hear("go", "count");
      },
      ["AUTOPILOT 1"],
      true,
      "heading to the point",
    ],
  ]);

  test.each<[string, () => unknown]>([
    [
      "whose microphone is gone: nobody could stop it",
      () => callHome(2000, () => Object.assign(VoiceControl, { running: false })),
    ],
    [
      "that is said while the voice is recorded",
      () => {
        // An element of the class vco is what shows that a voice is being recorded. A word heard
        // meanwhile belongs to the recording and isn't an order; the element is removed again for
        // the sake of later tests.
        document.body.insertAdjacentHTML("beforeend", '<div class="vco"></div>');
        hear("home");
        document.querySelector(".vco")?.remove();
      },
    ],
    ["in the test mode", () => [Object.assign(VoiceControl.cfg, { live: false }), hear("home")]],
    ["while nobody listens", () => [Object.assign(VoiceControl.cfg, { on: false }), hear("home")]],
  ])("%s moves nothing", async (_, happens) => {
    await happens();
    await pass(15_000);
    expect(boat.moves(before)).toEqual([]);
  });

  test.each([
    ["a word that is recorded", [halt], [], 0, "Say “halt” or tap here to cancel."],
    [
      "a word that the network alone knows",
      [{ ...halt, tpl: [] }],
      ["h"],
      0,
      "Say “halt” or tap here to cancel.",
    ],
    ["a word that isn't recorded", [{ ...halt, tpl: [] }], [], 0, "Tap here to cancel."],
    ["a word while the tablet speaks", [halt], [], 9000, "Tap here to cancel."],
  ])("%s: the countdown asks only for what it would hear", async (_, cmds, labels, muted, line) => {
    VoiceControl.cfg.cmds = cmds;
    await listen(...labels);
    hear("home", "count");
    // The muting is set after the countdown has begun and before its text is read. While the
    // tablet speaks it wouldn't hear "halt", so the line may offer nothing but the tap.
    VoiceControl.muteUntil = performance.now() + muted;
    await pass(100);
    expect(layer()?.querySelector("small")?.textContent).toBe(line);
  });

  test('"stop" without a link never says that the boat was stopped', () => {
    boat.lose();
    hear("stop");
    expect(messages.at(-1)).toBe("Voice: the boat is not connected.");
  });
});

describe("what never reached the boat, or never came of it", () => {
  const pin: Pin = { la: at(60).lat, lo: at(60).lon, d: 2, note: "reeds" };
  /** The boat is to drop its left hopper at a saved spot. */
  const sendToPin = () => {
    // A new go object for each call, as the pin is shared by the rows: the releases entered in
    // `fed` by one row would otherwise be seen in the next.
    pin.go = { L: true, end: "hold" };
    app.currentPins = [pin];
    repeatTrip(pin);
  };

  test.each<[string, () => unknown, Release[] | undefined]>([
    ["a trip stopped on its way is no feeding", async () => [await pass(5000), stop()], undefined],
    ["nor one whose link breaks in its upload", () => boat.lose(), undefined],
    ["one that drops its bait is", () => pass(60_000), ["L"]],
  ])("%s", async (_, happens, fed) => {
    sendToPin();
    await pass(10);
    // Just 10 ms after sending, a loss breaks the upload off, whereas 5 s reach the way and 60 s
    // the drop. The last case alone may be entered as a feeding and give the spot a last trip.
    await happens();
    await pass(3000);
    expect(pin.go?.fed).toEqual(fed);
    expect(SpotTrips.last(pin) > 0).toBe(fed !== undefined);
  });

  dangers([
    [
      "a plan for a boat that has been silent since the tablet's clock was set back",
      async () => {
        // After the clock is set back, the last word of the boat seems to lie an hour in the
        // future. An age reckoned from that would be negative and look fresh; after 3 s of silence
        // the upload still has to fail.
        boat.silent = true;
        setClockBack();
        await pass(3000);
        press("autoStart");
      },
      [],
      false,
      "doesn't have the whole route",
    ],
    [
      "STOP while the tablet's clock is set back",
      async () => {
        await scan();
        stop();
        setClockBack();
      },
      [],
      false,
      STANDS,
    ],
  ]);
});
