/*
 * Imitates a full disk in three places: while an upload is written, in the statements of the
 * database, and when the database is opened. The disk itself never fills up; the errors merely
 * carry the codes by which isDiskFull knows one. The first two tests share a service and an
 * approved account, and the mocks are undone after each test so that the next one finds a working
 * disk.
 */
import { existsSync, readdirSync } from "node:fs";
import { open } from "node:fs/promises";
import { type IncomingMessage, request } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { json } from "node:stream/consumers";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { withSpace } from "./full-disk";
import { PASSWORD, send, type TestService, testService, type Visitor } from "./testing";
import { texts } from "./texts";

let service: TestService;
let anna: Visitor;

beforeAll(async () => {
  service = await testService();
  anna = await service.visitor("anna", { approved: true });
});
afterAll(() => service.close());
// Vitest calls a function returned from this hook as a clean-up, and a spy is a function, hence
// the `void`.
beforeEach(() => void vi.spyOn(console, "error").mockImplementation(() => {}));
afterEach(() => void vi.restoreAllMocks());

const noRoom = Object.assign(new Error("no space left on device"), { code: "ENOSPC" });
const databaseFull = Object.assign(new Error("database or disk is full"), { errcode: 13 });

test("the sender of a large scan learns the reason while sending, and is then cut off", async () => {
  // Node doesn't export the class of its file handles, so any open file serves to reach the
  // prototype, whose method then fails once.
  const file = await open(join(service.folder, "data/service.db"));
  vi.spyOn(Object.getPrototypeOf(file), "appendFile").mockRejectedValueOnce(noRoom);
  await file.close();
  // A real connection is needed, as the answer has to arrive while the request is still being
  // sent.
  await service.app.listen({ port: 0 });
  const { port } = service.app.server.address() as AddressInfo;
  const headers = { "X-QLM-Token": anna.token, "Accept-Language": "de", "Content-Length": 100_000_000 };
  const sending = request({ port, method: "POST", path: "/api?a=upload", headers });
  // Being cut off may show as an error or as a plain close, and either will do.
  const cutOff = new Promise((resolve) => sending.on("error", resolve).on("close", resolve));
  const answered = new Promise<IncomingMessage>((resolve) => sending.on("response", resolve));
  // Only a hundredth of the announced length is sent, so the answer can't have waited for the end
  // of the scan.
  sending.write(Buffer.alloc(1_000_000));

  const answer = await answered;
  expect([answer.statusCode, await json(answer)]).toEqual([507, { error: texts.de.errors.diskFull }]);
  await cutOff;
  expect(readdirSync(service.store.incoming)).toEqual([]);
});

test("people can still sign in and delete scans", async () => {
  const upload = (created: number) =>
    anna.post(`/api?a=upload&created=${created}&lat=48.1&lon=17.2`, "48.1,17.2,3.4");
  const { id } = (await upload(1)).json();
  const { db, folder, scans } = service.store;
  // Kept from before the spy, which would otherwise call itself without end.
  const prepare = db.prepare.bind(db);
  // The reserve holds all the space that is left.
  vi.spyOn(db, "prepare").mockImplementation((query: string) => {
    // As long as the reserve exists, everything but reading fails. withReserve deletes it after
    // the first failure and tries again, which then succeeds.
    if (!query.startsWith("SELECT") && existsSync(join(folder, "reserve"))) throw databaseFull;
    return prepare(query);
  });

  // An upload may not use up the reserve, so it is refused where signing in and deleting go
  // through.
  expect((await upload(2)).statusCode).toBe(507);
  // The log must not tell where she fishes.
  expect(console.error).toHaveBeenCalledWith(
    expect.any(String),
    "POST",
    "/api?a=upload",
    "The disk is full.",
  );
  expect(readdirSync(scans)).toHaveLength(1);
  const payload = { email: "anna@lake.example", password: PASSWORD };
  expect((await send(service.app, { url: "/token?a=login", payload })).statusCode).toBe(200);
  expect((await anna.post("/api?a=delete", { id })).statusCode).toBe(200);
  expect(readdirSync(scans)).toEqual([]);
  expect((await anna.get("/api?a=list")).json().scans).toEqual([]);
  // withReserve fills the reserve again after each change, so the next person finds it too.
  expect(existsSync(join(folder, "reserve"))).toBe(true);
});

// Both errors have the primary code 10, the lowest byte of the extended one: 4874 is 19 × 256 +
// 10, and 266 is 256 + 10. Only the extended code tells the full disk from another fault, which
// must pass through with its own message.
test.each([
  [
    "has no room",
    { errcode: 10, sqliteExtendedCode: 4874 },
    /disk is full.* database in \/lake .*free a few megabytes/s,
  ],
  ["fails", { errcode: 10, sqliteExtendedCode: 266 }, /^disk I\/O error$/],
])("the operator learns why the service can't start: the disk %s", (_, codes, words) => {
  const open = () => {
    throw Object.assign(new Error("disk I/O error"), codes);
  };
  expect(() => withSpace("/lake", open)).toThrow(words);
});
