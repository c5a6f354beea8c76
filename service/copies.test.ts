/*
 * Tests the daily copies and the recovery from them on a real database in a temporary folder. Each
 * test begins with one account, by which the content of a copy is recognised later. Only Date is
 * faked: names of copies and the check for outdated ones follow it, while files get their times
 * from the real clock. A test that harms the database closes it first, and one that opens it again
 * puts the result into the shared `store`, so that the clean-up closes the right one.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync, utimesSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { copiesIn, copyToday, KEPT_COPIES } from "./copies";
import { claimFolder } from "./recovery";
import { openStore, openToRead, type Store } from "./store";

let folder: string;
let store: Store;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-05-01T12:00Z") });
  folder = mkdtempSync(join(tmpdir(), "copies-"));
  store = openStore(folder);
  store.db.exec("INSERT INTO accounts VALUES (1, 'anna', '', '', 1, 0, NULL)");
});
afterEach(() => {
  vi.useRealTimers();
  // Some tests close the database themselves, and closing it twice would throw.
  if (store.db.isOpen) store.db.close();
  rmSync(folder, { recursive: true });
});

/**
 * Taken from the real clock, before a hook fakes it. A copy with this time looks newer than the
 * database, so copyToday would skip it if it didn't disregard times ahead of its own clock.
 */
const LATER = new Date(Date.now() + 3600_000);

test("each day has one copy, whole and for nobody else to read, and the last ones are kept", async () => {
  // The clock was years ahead for a day, and each day hours ahead for a while.
  writeFileSync(join(store.copies, "2031-01-01.db"), "");
  // Eight days for seven places: on day 7 the file of 2031 is the eighth and goes first, on day 8
  // the copy of May 1 follows.
  for (let day = 1; day <= KEPT_COPIES + 1; day++) {
    vi.setSystemTime(new Date(2026, 4, day, 12));
    for (const hour of ["morning", "evening"]) {
      store.db.prepare("UPDATE accounts SET name = ?").run(hour);
      await copyToday(store);
      // The first name is today's, as the file of 2031 counts as the oldest.
      utimesSync(join(store.copies, copiesIn(store.copies)[0]), LATER, LATER);
    }
  }
  const kept = copiesIn(store.copies);
  expect(readdirSync(store.copies)).toHaveLength(KEPT_COPIES);
  expect([kept[0], kept.at(-1)]).toEqual(["2026-05-08.db", "2026-05-02.db"]);
  const newest = join(store.copies, kept[0]);
  expect(statSync(newest).mode & 0o777).toBe(0o600);
  const copy = openToRead(newest);
  expect(copy.prepare("SELECT email, name FROM accounts").all()).toEqual([
    { email: "anna", name: "evening" },
  ]);
  copy.close();
});

test("a copy that fails leaves no half file, and the older copies stay", async () => {
  await copyToday(store);
  // On a new day no copy has today's name yet, so copyToday can't return early and has to use the
  // closed database.
  vi.setSystemTime(new Date("2026-05-02T12:00Z"));
  store.db.close();
  await expect(copyToday(store)).rejects.toThrow();
  expect(readdirSync(store.copies)).toEqual(["2026-05-01.db"]);
});

test("a copy that fails because of damage says so, although it fails as on a full disk", async () => {
  // The state has 40,000 characters, about ten pages of 4096 bytes. The checkpoint moves it from
  // the log into the main file, where the damage is done below.
  store.db.exec("INSERT INTO states VALUES (1, hex(zeroblob(20000))); PRAGMA wal_checkpoint(TRUNCATE)");
  store.db.close();
  const path = join(store.folder, "service.db");
  // Amid the long state, which lies at the end.
  const size = statSync(path).size;
  writeFileSync(path, readFileSync(path).fill(0xff, size - 5 * 4096, size - 4 * 4096));
  store = openStore(folder);
  await expect(copyToday(store)).rejects.toThrow("it is damaged (Tree");
});

test.each([
  ["missing", (path: string) => rmSync(path)],
  [
    "lost but for its log",
    (path: string) => {
      rmSync(path);
      // SQLite removes its log when the last connection closes, so a log without a database has to
      // be written by hand.
      writeFileSync(`${path}-wal`, "log");
    },
  ],
  ["unreadable", (path: string) => writeFileSync(path, "no database")],
  ["damaged in one place", (path: string) => writeFileSync(path, readFileSync(path).fill(0xff, 4096, 8192))],
])("where the database is %s, the newest sound copy takes its place", async (_, harm) => {
  await copyToday(store);
  writeFileSync(join(store.copies, "2026-04-30.db"), "older");
  vi.setSystemTime(new Date("2026-05-02T12:00Z"));
  // This one is newer than the sound copy, and the one of April 30 is older. Neither is a
  // database, so only May 1 can give the account back.
  writeFileSync(join(store.copies, "2026-05-02.db"), "damaged");
  store.db.close();
  harm(join(folder, "service.db"));
  const { store: found, notices, release } = claimFolder(folder);
  store = found;
  expect(notices.at(-1)).toContain("copy 2026-05-01.db");
  expect(found.db.prepare("SELECT email FROM accounts").all()).toEqual([{ email: "anna" }]);
  const isAside = readdirSync(store.aside).some((name) => name.includes("service.db"));
  expect(isAside).toBe(notices.length > 1);
  release();
});
