// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { getJson, isRouted, postFile, postJson, Standstill, withTimeLimit } from "./http";

// A fake clock or a stubbed global would outlive its test, and the next one would wait for timers
// that nobody advances.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// The name must be followed by `?` or by the end of the string, so `apikey?a=1` and `api/list`
// fail. A `URL` object fails before the pattern is tried, because it isn't a string.
test.each([
  ["api?a=list", true],
  ["token?a=logout", true],
  ["api", true],
  ["token", true],
  ["api/list", false],
  ["apikey?a=1", false],
  ["https://host/api?a=list", false],
  [new URL("https://host/api"), false],
])("%s belongs to the service: %s", (address, expected) => {
  expect(isRouted(address)).toBe(expected);
});

test("only the wait for the answer's head is limited, and only without a signal of the caller's", async () => {
  vi.useFakeTimers();
  const signals: AbortSignal[] = [];
  const request = withTimeLimit((address, options) => {
    signals.push(options!.signal!);
    if (address === "answers") return Promise.resolve(new Response("long body"));
    return new Promise((_, reject) =>
      options!.signal!.addEventListener("abort", () => reject(new Error("cut"))),
    );
  }, 20_000);

  // The timer is cleared as soon as this answer comes, so its signal is still not aborted after
  // the 20 s.
  await request("answers");
  // The expectation is attached before the clock moves: otherwise the rejection would come while
  // nothing handles it.
  const silent = expect(request("silent")).rejects.toThrow("cut");
  const own = new AbortController().signal;
  void request("silent", { signal: own });
  await vi.advanceTimersByTimeAsync(20_000);
  await silent;

  expect(signals.map((signal) => signal.aborted)).toEqual([false, true, false]);
  expect(signals[2]).toBe(own);
});

test("a refusal carries the status and the service's own words", async () => {
  const answers = [
    new Response('{"error":"Kvóta"}', { status: 413 }),
    new Response("<html>", { status: 502 }),
  ];
  vi.stubGlobal("fetch", async () => answers.shift());
  await expect(postJson("api?a=delete", {})).rejects.toMatchObject({ status: 413, text: "Kvóta" });
  // `<html>` can't be parsed as JSON: `refusal` catches that, keeps the status and leaves the text
  // empty.
  await expect(getJson("api?a=list")).rejects.toMatchObject({ status: 502, text: "" });
});

test("a post carries the session's anti-forgery token, also an empty one", async () => {
  const sent = vi.fn(async (_address: string, _options: RequestInit) => new Response(""));
  vi.stubGlobal("fetch", sent);
  // An empty body can't be parsed either, which `postJson` turns into null. Without `QLM_SRV` no
  // session header is added.
  expect(await postJson("api?a=state", { pins: [] })).toBeNull();
  vi.stubGlobal("QLM_SRV", { user: "", csrf: "", approved: true, admin: false });
  await postJson("api?a=state", { pins: [] });
  expect(sent.mock.calls.map(([, options]) => options.headers)).toEqual([
    { "Content-Type": "application/json" },
    { "Content-Type": "application/json", "X-CSRF-Token": "" },
  ]);
});

// Progress restarts the 30 s. In the first row the last one, at 60 s, allows silence until 90 s,
// so the answer at 70 s is in time. With progress only at 20 s, patience ends at 50 s: a silent
// service ends the upload there, a reachable one gets another 30 s, until 80 s.
test.each([
  ["silent", [20, 40, 60], 70, "ok"],
  ["silent", [20], 70, "given up"],
  ["there", [20], 70, "ok"],
] as const)(
  "an upload with 30 s patience, the service %s, progress after %j s, an answer after %i s: %s",
  async (service, moves, end, expected) => {
    vi.useFakeTimers();
    class Request {
      upload = { onprogress(_: object) {} };
      status = 200;
      responseText = "";
      open() {}
      abort() {}
      onload() {}
      send() {
        for (const s of moves) setTimeout(() => this.upload.onprogress({ loaded: 1, total: 2 }), s * 1000);
        setTimeout(() => this.onload(), end * 1000);
      }
    }
    vi.stubGlobal("XMLHttpRequest", Request);
    const sending = { patience: 30_000, isAlive: async () => service === "there" };
    const outcome = postFile("api?a=upload", new Blob(["12345678"]), {}, sending).then(
      ({ ok }) => ok && "ok",
      (error) => error instanceof Standstill && "given up",
    );
    await vi.advanceTimersByTimeAsync(80_000);
    expect(await outcome).toBe(expected);
  },
);
