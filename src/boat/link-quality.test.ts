import { beforeEach, expect, test, vi } from "vitest";
import { Auto } from "./auto";
import { noticeSilence, rateLink } from "./link-quality";

vi.useFakeTimers({ now: Date.UTC(2026, 5, 1) });

/** The last count of losses is over. */
beforeEach(() => {
  Object.assign(Auto, { connected: true, rtt: null, _pt: 0 });
  vi.advanceTimersByTime(11_000);
});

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
  const linkedAt = Date.now();
  const ratedAfter = (ms: number) => {
    vi.advanceTimersByTime(ms);
    noticeSilence(linkedAt);
    return Auto.linkQ;
  };
  const speaks = () => {
    Object.assign(Auto, { rtt: 30, _lastHb: Date.now() });
    rateLink();
  };
  speaks();
  expect([ratedAfter(2400), ratedAfter(600)]).toEqual(["ok", "bad"]);
  speaks();
  expect(ratedAfter(400)).toBe("ok");
});
