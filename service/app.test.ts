/*
 * Drives the service end to end through HTTP requests, mostly injected into the Fastify app
 * without a socket, and checks the answers together with what is left in the database and the scan
 * directories. One service with three accounts is started before the first test and shared, so
 * scans, shares, sign-in counts and extra accounts from earlier tests are still there in later
 * ones. Tests therefore use their own creation times or their own visitors. Where limits, a proxy
 * or foreign origins matter, a test starts a second service with its own settings and closes it
 * again.
 */
import { readdirSync, rmSync, statSync, truncateSync } from "node:fs";
import { request } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { PassThrough } from "node:stream";
import { gunzipSync } from "node:zlib";
import { afterAll, beforeAll, describe, expect, onTestFinished, test, vi } from "vitest";
import { accountByEmail, removeAccount } from "./accounts";
import { rememberStates } from "./state";
import { PASSWORD, send, type TestService, testService, type Visitor } from "./testing";

/**
 * Shared by the tests that don't start their own service. Whatever a test leaves in it, the
 * following ones see, so the order in the file matters: the test about the clock, for example,
 * signs in as hugo, whom an earlier test creates.
 */
let service: TestService;
let anna: Visitor;
let boris: Visitor;
let waiting: Visitor;

beforeAll(async () => {
  service = await testService();
  anna = await service.visitor("anna", { approved: true });
  // Boris is made an admin without being approved explicitly, and still reads shared scans in the
  // tests below.
  boris = await service.visitor("boris", { admin: true });
  waiting = await service.visitor("waiting");
});
afterAll(() => service.close());

/**
 * These bytes aren't valid UTF-8: 0xff never occurs in it, and 0xc3 can't be followed by 0x28. If
 * the body were turned into a string anywhere on its way, the comparison of the returned file
 * would fail.
 */
const scanBytes = Buffer.from([0x50, 0x4b, 3, 4, 0, 0xff, 0x0d, 0x0a, 0xc3, 0x28]);
/**
 * The query covers the edge cases of decoding: `+` stands for a space and `%2B` for a real plus,
 * so the name becomes "Mlýn +", and the empty `lon` is stored as null. `created` may also be a
 * string so that a test can send one that isn't a number.
 */
const upload = (visitor: Visitor, created: number | string, bytes = scanBytes) =>
  visitor.post(`/api?a=upload&name=Ml%C3%BDn+%2B&created=${created}&dur=60000&lat=48.5&lon=`, bytes);

// Some rows stand out. An account that waits for approval gets 404 and not 403 from delete,
// because that action doesn't ask for approval. Anna gets 400 when she shares with herself. An
// unknown action is 404 even for somebody signed out, since the name is looked up before the
// session.
describe("rights", () => {
  // Signed out, waiting for approval, approved.
  test.each([
    ["GET", "access_me", undefined, 401, 200, 200],
    ["POST", "access_req", { note: "please" }, 401, 200, 200],
    ["GET", "state", undefined, 401, 200, 200],
    ["POST", "state", { pins: [], swim: null }, 401, 200, 200],
    ["POST", "consent", { app: "web", action: "grant", v: "1", t: "2026" }, 401, 200, 200],
    ["POST", "upload", "1,2,3", 401, 403, 200],
    ["GET", "list", undefined, 401, 403, 200],
    ["GET", "shared", undefined, 401, 403, 200],
    ["GET", "file&id=999", undefined, 401, 403, 404],
    ["POST", "delete", { id: 999 }, 401, 404, 404],
    ["GET", "share_list", undefined, 401, 403, 200],
    ["POST", "share_add", { who: "anna@lake.example" }, 401, 403, 400],
    ["POST", "share_del", { id: "999" }, 401, 403, 404],
    ["GET", "constructor", undefined, 404, 404, 404],
  ] as const)("%s %s", async (method, action, payload, ...statuses) => {
    const answers = [];
    for (const token of ["ended", waiting.token, anna.token]) {
      // Each request also carries the valid cookie of an admin. The expected 401 for the token
      // "ended" and 403 for the waiting account show that the token header decides and that a bad
      // token doesn't fall back to the cookie.
      const headers = { "x-qlm-token": token, cookie: boris.cookie };
      answers.push(await send(service.app, { method, url: `/api?a=${action}`, payload, headers }));
    }
    expect(answers.map((answer) => answer.statusCode)).toEqual(statuses);
    for (const answer of answers) {
      expect(answer.headers["cache-control"]).toBe("no-store");
      if (answer.statusCode >= 400) expect(answer.json().error).not.toBe("");
    }
  });
});

test("a scan comes back byte for byte, is stored once, and can be deleted once", async () => {
  const { id } = (await upload(anna, 1000)).json();
  // The repeat has the same creation time and the same bytes. It must return the first id, so that
  // a device which didn't hear the answer can simply send again.
  expect((await upload(anna, 1000)).json()).toEqual({ id });

  const { scans, enc } = (await anna.get("/api?a=list")).json();
  expect(enc).toBe(false);
  // The table of rights above has already uploaded a scan without a name for Anna; the filter
  // leaves it out.
  expect(scans.filter((scan: { name: string }) => scan.name)).toEqual([
    {
      id,
      name: "Mlýn +",
      lat: 48.5,
      lon: null,
      created_ms: 1000,
      dur_ms: 60000,
      size: scanBytes.length,
      file: `scan-${id}.zip`,
      noted: true,
    },
  ]);
  const file = await anna.get(`/api?a=file&id=${id}`);
  expect(file.rawPayload).toEqual(scanBytes);
  expect(file.headers["content-length"]).toBe(String(scanBytes.length));

  // Being an admin gives no right to delete somebody else's scan, and the answer is the same 404
  // as for a scan that doesn't exist.
  expect((await boris.post("/api?a=delete", { id })).statusCode).toBe(404);
  expect((await anna.post("/api?a=delete", { id })).statusCode).toBe(200);
  expect((await anna.post("/api?a=delete", { id })).statusCode).toBe(404);
  expect((await anna.get(`/api?a=file&id=${id}`)).statusCode).toBe(404);
});

test.each([
  ["vanished", (path: string) => rmSync(path)],
  ["lost its end", (path: string) => truncateSync(path, 3)],
])("a scan whose file %s isn't found, and is stored when it is uploaded again", async (_, harm) => {
  const { id } = (await upload(anna, 3000)).json();
  const { path } = service.store.db.prepare("SELECT path FROM scans WHERE id = ?").get(id);
  // The database holds the path relative to the directory of scans. Cutting the file to 3 of its
  // 10 bytes must count as missing too, so it isn't enough that a file exists under that path.
  harm(join(service.store.scans, path));
  expect((await anna.get(`/api?a=file&id=${id}`)).statusCode).toBe(404);
  expect((await anna.get("/api?a=list")).json().scans).toContainEqual(
    expect.objectContaining({ id, missing: true }),
  );
  // The row outlives its file. The same upload must fill the gap under the old id instead of being
  // taken for a repeat that needs no storing, or of adding a second row.
  expect((await upload(anna, 3000)).json()).toEqual({ id });
  expect((await anna.get(`/api?a=file&id=${id}`)).rawPayload).toEqual(scanBytes);
});

test("a share shows the owner's scans until it is taken back", async () => {
  const { id } = (await upload(anna, 2000)).json();
  const shared = () => boris.get(`/api?a=file&id=${id}&owner=${anna.id}`);
  expect((await shared()).statusCode).toBe(404);

  // The same person is named by e-mail with spaces and capitals, by number and by number with `#`.
  // Sharing again with the same person is accepted, but the list below must still hold a single
  // entry.
  for (const who of ["  Boris@Lake.example ", boris.id, `#${boris.id}`]) {
    expect((await anna.post("/api?a=share_add", { who })).json()).toEqual({ meno: "boris" });
  }
  expect((await anna.get("/api?a=share_list")).json()).toEqual({
    mine: [{ id: boris.id, meno: "boris" }],
    withme: [],
  });
  expect((await boris.get("/api?a=shared")).json().scans).toContainEqual(
    expect.objectContaining({ id, owner: anna.id, meno: "anna", created_ms: 2000 }),
  );
  expect((await shared()).rawPayload).toEqual(scanBytes);
  // The share goes one way.
  expect((await anna.get(`/api?a=file&id=${id}&owner=${boris.id}`)).statusCode).toBe(404);

  await anna.post("/api?a=share_del", { id: boris.id });
  expect((await shared()).statusCode).toBe(404);
  expect((await boris.get("/api?a=shared")).json().scans).toEqual([]);
});

test("a removed account leaves nothing, not even the scan that is just arriving", async () => {
  const gone = await service.visitor("gone", { approved: true });
  const { id } = (await upload(gone, 1)).json();
  await gone.post("/api?a=state", { pins: [], swim: null });
  await gone.post("/api?a=share_add", { who: boris.id });
  await boris.post("/api?a=share_add", { who: gone.id });
  // Taken while the account still has its one finished scan. At the end there must be exactly one
  // file fewer: the finished scan is gone and the arriving one hasn't been added.
  const files = readdirSync(service.store.scans).length;
  // The stream stays open after its first bytes, which holds the upload in the middle until
  // `body.end`.
  const body = new PassThrough();
  body.write("48.1,");
  const arriving = gone.post("/api?a=upload&created=2", body);
  // The removal must hit an upload that has really begun. Without this wait the account could be
  // gone before the request is let in, and the 401 would come from the session check instead.
  await vi.waitFor(() => expect(readdirSync(service.store.incoming)).toHaveLength(1));

  removeAccount(service.store, accountByEmail(service.store, "gone@lake.example")!);
  body.end("17.2");
  // The session was valid when the upload began. The error handler turns the fault of a vanished
  // account into the same 401 as for somebody signed out.
  expect((await arriving).statusCode).toBe(401);
  expect((await gone.get("/api?a=state")).statusCode).toBe(401);
  expect((await boris.get(`/api?a=file&id=${id}&owner=${gone.id}`)).statusCode).toBe(404);
  // Shares in both directions must go: `withme` would show the one from the removed account,
  // `mine` the one to it.
  expect((await boris.get("/api?a=share_list")).json()).toEqual({ mine: [], withme: [] });
  expect(readdirSync(service.store.scans)).toHaveLength(files - 1);
});

test("the account's state comes back as it was sent; a malformed one changes nothing", async () => {
  const carl = await service.visitor("carl");
  expect((await carl.get("/api?a=state")).json()).toEqual({});
  // `later` stands for a field the service doesn't know. It must survive the round trip, so the
  // state can't be rebuilt from known fields only.
  const state = {
    pins: [{ la: 48.1, lo: 17.2, note: "<š>", later: 1 }],
    swim: null,
    settings: { "qlm-a": "1" },
  };
  expect((await carl.post("/api?a=state", state)).statusCode).toBe(200);
  // In turn: broken JSON, valid JSON that isn't an object with pins, pins of the wrong type, and
  // good pins beside wrong settings. The last one shows that a state isn't stored in part.
  for (const wrong of ["{", "[]", { pins: null }, { pins: [], settings: "x" }]) {
    expect((await carl.post("/api?a=state", wrong)).statusCode).toBe(400);
  }
  expect((await carl.get("/api?a=state")).json()).toEqual(state);
});

test("a year of spots comes compressed over the weak signal at the water, and a scan as it is", async () => {
  const { token, post } = await service.visitor("gerda", { approved: true });
  const pins = Array.from({ length: 400 }, (_, i) => ({ la: 48.7 + i / 1e5, lo: 22, note: "Peg" }));
  await post("/api?a=state", { pins, swim: null });
  const { id } = (await post("/api?a=upload&created=1", "48.1,17.2\n".repeat(400))).json();
  const headers = { "x-qlm-token": token, "accept-encoding": "gzip, br" };
  const get = (url: string) => send(service.app, { method: "GET", url, headers });
  const state = await get("/api?a=state");
  // `gunzipSync` throws on anything that isn't gzip, so this also proves that the answer was
  // compressed.
  expect(JSON.parse(gunzipSync(state.rawPayload).toString()).pins).toEqual(pins);
  expect(state.rawPayload.length * 4).toBeLessThan(JSON.stringify(pins).length);
  // The text repeats a line of 10 bytes 400 times and would shrink a lot. Exactly 4000 bytes mean
  // that it was sent untouched, although the client accepts gzip.
  expect((await get(`/api?a=file&id=${id}`)).rawPayload).toHaveLength(4000);
});

test("a state made from an older version doesn't replace what another device has sent meanwhile", async () => {
  const hugo = await service.visitor("hugo");
  const version = async () => (await hugo.get("/api?a=state")).headers["x-qlm-rev"];
  // Hides the imported `send` within this test. `rev` names the version from which the new state
  // was made.
  const send = async (note: string, rev: unknown) =>
    (await hugo.post(`/api?a=state&rev=${rev}`, { pins: [{ note }], swim: null })).statusCode;
  const first = await version();
  // The array's elements are awaited from left to right, so "oak" is stored before "reed" arrives.
  // Both start from the same version; the second finds it replaced and gets 409.
  expect([await send("oak", first), await send("reed", first)]).toEqual([200, 409]);
  expect((await hugo.get("/api?a=state")).json().pins).toEqual([{ note: "oak" }]);
  expect(await send("reed", await version())).toBe(200);
});

test("a device hears whether its version of the state was ever here, and what it sent last, also where it comes from another origin", async () => {
  const origin = "https://shell.example";
  const forShells = await testService({ shellOrigins: [origin] });
  onTestFinished(forShells.close);
  const ida = await forShells.visitor("ida");
  const ask = async (known: unknown) => {
    const headers = { "x-qlm-token": ida.token, origin };
    const url = `/api?a=state&known=${known}&sent=${known}`;
    return (await send(forShells.app, { method: "GET", url, headers })).headers;
  };
  // Collects the version before anything was stored and the one after each post, three in all. The
  // first two are no longer current when they are asked about below, yet must still be known.
  const versions = [(await ask(""))["x-qlm-rev"]];
  for (const note of ["oak", "reed"]) {
    await ida.post(`/api?a=state&as=${note}`, { pins: [{ note }], swim: null });
    versions.push((await ask(""))["x-qlm-rev"]);
  }
  // "oak" must be reported as arrived although "reed" was sent after it. "lost" was never sent.
  const arrivals = await Promise.all(["oak", "lost"].map(ask));
  expect(arrivals.map((headers) => headers["x-qlm-arrived"])).toEqual(["1", "0"]);
  const answers = await Promise.all([...versions, "of a lost day"].map(ask));
  expect(answers.map((headers) => headers["x-qlm-known"])).toEqual(["1", "1", "1", "0"]);
  // A page from another origin can read these headers in a browser only if they are listed here;
  // without this the values above would reach the device but not its script.
  expect(answers[0]["access-control-expose-headers"]).toBe("X-QLM-Rev, X-QLM-Known, X-QLM-Arrived");
});

test("devices are known again after an earlier version of the service, which keeps no names, has run for a while", async () => {
  const { store } = service;
  const { id, get, post } = await service.visitor("jana");
  // Writes the record straight into the database, as a service would that doesn't note versions in
  // `past_states`.
  const replace = (note: string) =>
    store.db.prepare("UPDATE states SET record = ? WHERE account = ?").run(`{"pins":["${note}"]}`, id);
  const version = async () => (await get("/api?a=state")).headers["x-qlm-rev"];
  const name = store.db.prepare("INSERT INTO past_states (account, version) VALUES (?, ?)");
  // One transaction for all the rows; otherwise SQLite would commit 10,000 times.
  store.db.exec("BEGIN");
  for (let i = 0; i < 10_000; i++) name.run(id, `${i}`);
  store.db.exec("COMMIT");

  await post("/api?a=state", { pins: [] });
  const met = [await version()];
  replace("before the update");
  // Must run after the direct write and before the next one: it notes the state that is current
  // now, which the service itself never saw arriving.
  rememberStates(store);
  met.push(await version());
  replace("in the emergency");
  // Both versions that were handed out are known, although the record has been replaced since. The
  // names are limited in number and the oldest go first: with the new ones added to 10,000, "0"
  // has been dropped while "9999" is still there.
  for (const [known, answer] of [...met.map((rev) => [rev, "1"]), ["0", "0"], ["9999", "1"]]) {
    expect((await get(`/api?a=state&known=${known}`)).headers["x-qlm-known"]).toBe(answer);
  }
});

test("an older copy of the database gives the numbers of lost scans and accounts to no others", async () => {
  const { db } = service.store;
  const scan = (await upload(anna, 5000)).json();
  // Clearing `sqlite_sequence` as well makes SQLite start counting from the beginning, so the next
  // id would repeat a lost one if the service relied on that counter alone.
  db.exec("DELETE FROM scans; DELETE FROM sqlite_sequence WHERE name = 'scans'");
  expect((await upload(anna, 6000)).json().id).toBeGreaterThan(scan.id);

  // A device that still has the lost scan gives it back under its old number; the number of a deleted one isn't used again.
  const back = (id: number, created: number) =>
    anna.post(`/api?a=upload&created=${created}&id=${id}`, scanBytes).then((answer) => answer.json());
  expect(await back(scan.id, 5000)).toEqual(scan);
  // Now the number is lost on purpose. The same upload with the same wished id must get a higher
  // one, and the list names the old id as deleted.
  await anna.post("/api?a=delete", { id: scan.id });
  expect((await back(scan.id, 5000)).id).toBeGreaterThan(scan.id);
  expect((await anna.get("/api?a=list")).json().deleted).toContain(scan.id);

  const { id } = await service.visitor("kim");
  // Sets the counter to one below Kim's number. SQLite by itself would give that very number to
  // the next account, and Lea would be taken for Kim wherever the number is still remembered.
  db.exec(`DELETE FROM sessions WHERE account = ${id}; DELETE FROM accounts WHERE id = ${id};
           UPDATE sqlite_sequence SET seq = ${id} - 1 WHERE name = 'accounts'`);
  // Lea signs up an hour later by the clock. The mock is undone even when an expectation fails,
  // since the later tests need the real time.
  const soon = vi.spyOn(Date, "now").mockReturnValue(Date.now() + 3600_000);
  onTestFinished(() => soon.mockRestore());
  expect((await service.visitor("lea")).id).toBeGreaterThan(id);
});

test("too much is refused and leaves nothing", async () => {
  const small = await testService({
    limits: { upload: 100, state: 50, waitingState: 25, body: 200, quota: 150 },
  });
  const dora = await small.visitor("dora", { approved: true });
  const scan = (size: number) => Buffer.alloc(size, "1");
  // The limits are tried from both sides: 101 bytes are one too many and 100 just fit. After that,
  // 51 more would make 151 of the quota of 150.
  expect((await upload(dora, 1, scan(101))).statusCode).toBe(413);
  expect((await upload(dora, 1, scan(0))).statusCode).toBe(400);
  expect((await upload(dora, "soon", scan(10))).statusCode).toBe(400);
  expect((await upload(dora, 1, scan(100))).statusCode).toBe(200);
  expect((await upload(dora, 2, scan(51))).statusCode).toBe(413);
  // An account that isn't approved yet has less space.
  const emil = await small.visitor("emil");
  // This state is 27 bytes of JSON: above the 25 for a waiting account, below the 50 for an
  // approved one.
  expect((await emil.post("/api?a=state", { pins: [], swim: { la: 1 } })).statusCode).toBe(413);
  expect((await dora.post("/api?a=state", { pins: [], swim: { la: 1 } })).statusCode).toBe(200);
  // A full account still answers the repeat of what it holds.
  expect((await upload(dora, 1, scan(100))).statusCode).toBe(200);
  expect((await dora.post("/api?a=state", { pins: ["x".repeat(50)], swim: null })).statusCode).toBe(413);
  // Only the one accepted scan counts; neither the refused uploads nor the repeat add to the sum.
  expect((await dora.get("/api?a=list")).json().bytes).toBe(100);
  expect(readdirSync(small.store.incoming)).toEqual([]);
  expect(readdirSync(small.store.scans)).toHaveLength(1);
  await small.close();
});

test("a scan may take as long as something of it comes; half a minute of standstill ends it", async () => {
  // Needs a real socket, because an injected request has no connection that could be cut. Port 0
  // lets the system choose a free one.
  await service.app.listen({ port: 0 });
  const { port } = service.app.server.address() as AddressInfo;
  // 100 bytes are announced but only 3 are ever sent, so the server keeps waiting for the rest.
  const headers = { "X-QLM-Token": anna.token, "Content-Length": 100 };
  const sending = request({ port, method: "POST", path: "/api?a=upload", headers });
  const ended = vi.fn();
  sending.on("error", ended);
  const arriving = () => readdirSync(service.store.incoming);
  const arrived = () => arriving().map((name) => statSync(join(service.store.incoming, name)).size);
  // Only these two are faked; the sockets and the file system go on in real time.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  for (let size = 1; size <= 3; size++) {
    sending.write("4");
    // The byte must be on the disk before the clock moves on, or the wait of 25 seconds could be
    // counted from the byte before it.
    await vi.waitFor(() => expect(arrived()).toEqual([size]));
    vi.advanceTimersByTime(25_000);
  }
  expect(ended).not.toHaveBeenCalled();
  // The loop waited 3 × 25 = 75 seconds in all without an end, because each byte starts the wait
  // anew. Since the last byte it is now 25 + 10 = 35 seconds, more than half a minute.
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  // The sender sees its connection break once, and the partial file is removed.
  await vi.waitFor(() => expect([ended.mock.calls.length, arriving()]).toEqual([1, []]));
});

test("the largest bodies come only a few at a time from one account, small ones always", async () => {
  const small = await testService({
    limits: { upload: 100, state: 1000, waitingState: 1000, body: 200, quota: 150 },
  });
  const [dora, emil] = [await small.visitor("dora"), await small.visitor("emil")];
  // 925 bytes, within the limit of 1000. The slow bodies send 850 of them and hold back 75, so
  // each keeps its place while it is being read.
  const state = JSON.stringify({ pins: ["x".repeat(900)], swim: null });
  const slow = Array.from({ length: 4 }, () => new PassThrough());
  const answers = slow.map((body) => {
    body.write(state.slice(0, 850));
    return dora.post("/api?a=state", body);
  });

  // Repeated until the slow bodies have taken their places; a request that comes earlier may still
  // get 200.
  await vi.waitFor(async () => expect((await dora.post("/api?a=state", state)).statusCode).toBe(429));
  // A small state passes while the places are taken, and so does a large one from another account:
  // the places are counted for each account.
  expect((await dora.post("/api?a=state", { pins: [], swim: null })).statusCode).toBe(200);
  expect((await emil.post("/api?a=state", state)).statusCode).toBe(200);
  for (const body of slow) body.end(state.slice(850));
  await Promise.all(answers);
  // The places are free again once the slow bodies have ended.
  expect((await dora.post("/api?a=state", state)).statusCode).toBe(200);
  await small.close();
});

describe("signing in", () => {
  const signIn = (email: string, password: string, headers = {}) =>
    send(service.app, { url: "/token?a=login", payload: { email, password, device: "Tablet" }, headers });

  test("a wrong e-mail and a wrong password get the same answer, and guessing ends", async () => {
    const wrong = await signIn("anna@lake.example", "wrong");
    const unknown = await signIn("nobody@lake.example", PASSWORD);
    // The bodies must match as well as the status, or the answer would tell which e-mails have an
    // account.
    expect([wrong.statusCode, wrong.body]).toEqual([401, unknown.body]);
    // Starts at 1 because the wrong password above was the first attempt. With these seven that
    // makes 8, and the ninth is refused even with the right password and a capital letter in the
    // e-mail.
    for (let attempt = 1; attempt < 8; attempt++) await signIn("anna@lake.example", "wrong");
    expect((await signIn("Anna@lake.example", PASSWORD)).statusCode).toBe(429);
    expect((await signIn("boris@lake.example", PASSWORD)).json()).toMatchObject({
      meno: "boris",
      admin: true,
    });
  });

  test("behind a proxy no claimed address helps a guesser, and no invented e-mail shuts another visitor out", async () => {
    const proxied = await testService({ behindProxy: true });
    await proxied.visitor("fero");
    const from = async (address: string, email: string, password: string) => {
      const headers = { "x-forwarded-for": address };
      return (await send(proxied.app, { url: "/token?a=login", payload: { email, password }, headers }))
        .statusCode;
    };
    const guesses = [];
    for (let n = 0; n < 9; n++) {
      const [guess] = await Promise.all([
        from(`10.0.0.${n}, 8.8.8.8`, "fero@lake.example", "wrong"),
        from("9.9.9.9", "7.7.7.7 fero@lake.example", "wrong"),
      ]);
      guesses.push(guess);
    }
    expect(guesses).toEqual([...Array(8).fill(401), 429]);
    expect(await from("7.7.7.7", "fero@lake.example", PASSWORD)).toBe(200);
    await proxied.close();
  });

  test("an account made on the page waits for approval", async () => {
    const register = (payload: object) => send(service.app, { url: "/auth?mode=register", payload });
    // `approved` is sent along as a visitor might try it. The sign-in at the end shows that it has
    // no effect.
    const account = { name: "Eva", email: "eva@lake.example", password: "12345678", approved: true };
    expect((await register({ ...account, password: "short" })).statusCode).toBe(400);
    // Browsers refuse these e-mails when somebody signs in.
    for (const email of ["eva", "éva@lake.example", "eva@lake..example", "eva@lake.example\0"]) {
      expect((await register({ ...account, email })).statusCode).toBe(400);
    }
    expect((await register(account)).statusCode).toBe(200);
    expect((await register(account)).statusCode).toBe(409);
    expect((await signIn(" EVA@lake.example", "12345678")).json()).toMatchObject({
      meno: "Eva",
      approved: false,
    });
  });

  test("a clock that is years ahead for a while signs nobody out, and locks nobody out for longer", async () => {
    const now = Date.now();
    // `performance` is faked together with `Date` because the attempts are timed by it. Only then
    // does the advance by 16 minutes below let them expire.
    vi.useFakeTimers({ toFake: ["Date", "performance"], now: now + 2 * 365 * 24 * 3600_000 });
    expect((await signIn("boris@lake.example", PASSWORD)).statusCode).toBe(200);
    expect((await anna.get("/api?a=access_me")).statusCode).toBe(200);
    for (let attempt = 0; attempt < 8; attempt++) await signIn("hugo@lake.example", "wrong");
    expect((await signIn("hugo@lake.example", PASSWORD)).statusCode).toBe(429);
    // Sets only the date back. A lock that ended at a time of day would now last two more years;
    // one measured by `performance.now()` runs out after its period.
    vi.setSystemTime(now);
    vi.advanceTimersByTime(16 * 60_000);
    expect((await signIn("hugo@lake.example", PASSWORD)).statusCode).toBe(200);
    expect((await anna.get("/api?a=access_me")).statusCode).toBe(200);
    vi.useRealTimers();
  });

  test("signing out ends this session only", async () => {
    // A second session of Boris, beside the one his visitor object uses.
    const { token } = (await signIn("boris@lake.example", PASSWORD)).json();
    const signOut = () => send(service.app, { url: "/token?a=logout", headers: { "x-qlm-token": token } });
    expect((await signOut()).statusCode).toBe(200);
    expect((await signOut()).statusCode).toBe(401);
    expect((await boris.get("/api?a=access_me")).statusCode).toBe(200);
  });
});

test("under a cookie a post needs the page's CSRF token and no foreign origin", async () => {
  const page = await send(service.app, { method: "GET", url: "/en.html", headers: { cookie: anna.cookie } });
  const csrf = /"csrf":"([^"]+)"/.exec(page.body)?.[1];
  const post = async (headers: Record<string, string | undefined>) => {
    const payload = { pins: [], swim: null };
    // The host is set so that the origins below can be compared with it. No token header is sent,
    // so the cookie alone identifies the account.
    const sent = { cookie: anna.cookie, host: "maps.example", ...headers };
    return (await send(service.app, { url: "/api?a=state", payload, headers: sent })).statusCode;
  };
  expect(await post({})).toBe(403);
  expect(await post({ "x-csrf-token": "wrong" })).toBe(403);
  expect(await post({ "x-csrf-token": csrf })).toBe(200);
  expect(await post({ "x-csrf-token": csrf, origin: "https://maps.example" })).toBe(200);
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  // The CSRF token is right here; the origin alone causes the refusal, before the action is looked
  // up. The log must name both the origin and the host, since a proxy that doesn't pass on the
  // host looks the same.
  expect(await post({ "x-csrf-token": csrf, origin: "https://other.example" })).toBe(403);
  expect(log).toHaveBeenCalledWith(
    expect.any(String),
    expect.stringMatching(/https:\/\/other\.example.* maps\.example/),
  );
  log.mockRestore();
});
