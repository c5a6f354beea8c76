/*
 * Sets the counters and times in `Auto` by hand, moves the fake clock and reads the quality that
 * `rateLink` or `noticeSilence` leaves there. Losses are counted anew only after more than ten
 * seconds, so the clock has to move on between tests.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { steadyNow } from "../base/clock";
import { Auto } from "./auto";
import { answerTime, isAnswering, noticeSilence, rateLink } from "./link-quality";

vi.useFakeTimers({ now: Date.UTC(2026, 5, 1) });

/** Each test begins after the previous count of losses. */
beforeEach(() => {
  Object.assign(Auto, { connected: true, rtt: null, _pt: 0 });
  vi.advanceTimersByTime(11_000);
});

// Limits still belong to the better grade: 8 percent and 600 ms are ok. Four requests are too few
// to count, and 22 answers to 20 requests give 0, not a negative loss.
test.each([
  [4, 0, 600, "ok", 0],
  [100, 92, 600, "ok", 8],
  [100, 91, 600, "warn", 9],
  [20, 22, 1500, "warn", 0],
  [20, 20, 1501, "bad", 0],
  [100, 74, 30, "bad", 26],
])("of %i requests %i were answered, the last after %i ms: %s", (_sent, _rep, rtt, linkQ, loss) => {
  Object.assign(Auto, { _sent, _rep, rtt });
  rateLink();
  expect(Auto).toMatchObject({ linkQ, loss, _sent: 0 });
});

test("a boat that falls silent counts as bad, and as good again when it speaks", () => {
  const linkedAt = steadyNow();
  const ratedAfter = (ms: number) => {
    vi.advanceTimersByTime(ms);
    noticeSilence(linkedAt);
    return Auto.linkQ;
  };
  const speaks = () => {
    Object.assign(Auto, { rtt: 30, _lastHb: steadyNow() });
    rateLink();
  };
  speaks();
  expect([ratedAfter(2400), ratedAfter(600)]).toEqual(["ok", "bad"]);
  speaks();
  expect(ratedAfter(400)).toBe("ok");
});

test("a silent boat is bad, also when the tablet's clock is set back", () => {
  Object.assign(Auto, { rtt: 20, _lastHb: steadyNow(), _pt: steadyNow() });
  vi.setSystemTime(Date.now() - 3_600_000);
  // The waiting request is now 3000 ms old, which outweighs the last answer time of 20.
  vi.advanceTimersByTime(3000);
  noticeSilence(0);
  expect([Auto.linkQ, isAnswering(), answerTime()]).toEqual(["bad", false, 3000]);
});
