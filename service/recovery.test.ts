import {
  chmodSync,
  copyFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { addAccount, allAccounts } from "./accounts";
import { type Claim, claimFolder } from "./recovery";
import { fileNameOf } from "./scan-names";
import { openToRead } from "./store";

const PAGE = 4096;

let root: string;
let folder: string;
let database: string;
let running: Claim | null = null;

function start(): Claim {
  running = claimFolder(folder);
  return running;
}

function stop(): void {
  running?.store.db.close();
  running?.release();
  running = null;
}

const filesIn = (name: string) => readdirSync(join(folder, name));

function destroyPage(number: number): void {
  const bytes = readFileSync(database);
  writeFileSync(database, bytes.fill(0xff, number * PAGE, (number + 1) * PAGE));
}

/** A service has stopped after two people joined and one uploaded a scan. */
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), "recovery-"));
  folder = join(root, "data");
  database = join(folder, "service.db");
  const { store } = start();
  store.db.exec(`
    INSERT INTO accounts VALUES (1, 'anna', '', '', 1, 0, NULL), (2, 'boris', '', '', 1, 0, NULL);
    INSERT INTO scans (account, name, size, hash, zip, path) VALUES (1, '', 5, '', 0, 'listed');
  `);
  writeFileSync(join(store.scans, "listed"), "48.1,");
  stop();
  copyFileSync(database, join(root, "copy.db"));
});
afterEach(() => {
  vi.useRealTimers();
  stop();
  rmSync(root, { recursive: true });
});

test.each([
  ["missing", () => rmSync(database), []],
  [
    "unreadable",
    () => writeFileSync(database, "no database"),
    ["damaged (file is not a database)", "no copy of it"],
  ],
  [
    "without its accounts",
    () => destroyPage(1),
    ["damaged (Tree 2", "can be read of it was kept", "no copy of it"],
  ],
])("with the database %s no scan is lost, and a copy brings them back", (_, harm, said) => {
  harm();
  const { store, notices } = start();
  expect(notices).toEqual([...said, "doesn't list: 1"].map((text) => expect.stringContaining(text)));
  expect(allAccounts(store)).toEqual([]);
  expect(filesIn("scans")).toEqual([]);
  stop();

  copyFileSync(join(root, "copy.db"), database);
  expect(start().notices).toEqual([expect.stringContaining("lists again: 1")]);
  expect(filesIn("scans")).toEqual(["listed"]);
});

/** Destroys leaves of a table or an index; the shares tell where they lie in it. */
function destroyLeaves(name: string, ...shares: number[]): void {
  const db = openToRead(database);
  const leaves: { pageno: number }[] = db
    .prepare("SELECT pageno FROM dbstat WHERE name = ? AND pagetype = 'leaf' ORDER BY path")
    .all(name);
  db.close();
  for (const share of shares) destroyPage(leaves[Math.floor(leaves.length * share)].pageno - 1);
}

// A page holds twelve of these accounts or states.
test.each([
  ["a page of its accounts", () => destroyLeaves("accounts", 0.5), [99, 12, 0]],
  ["two pages of its states", () => destroyLeaves("states", 0.2, 0.6), [99, 0, 24]],
  ["a page of an index", () => destroyLeaves("sqlite_autoindex_accounts_1", 0), [99, 0, 0]],
  ["its last page", () => truncateSync(database, statSync(database).size - PAGE), [97, 0, 0]],
])(
  "a database without %s keeps the rest, and takes only the lost rows from an old copy",
  (_, harm, found) => {
    const { db } = start().store;
    const long = "0".repeat(300);
    const store = (last: number, value: string) => {
      db.exec("BEGIN");
      for (let id = 10; id <= last; id++) {
        db.prepare("REPLACE INTO accounts VALUES (?, ?, ?, ?, 1, 0, NULL)").run(id, id, long, value);
        db.prepare("REPLACE INTO states VALUES (?, ?)").run(id, value + long);
        db.prepare("REPLACE INTO past_states VALUES (?, ?)").run(id, value);
      }
      db.exec("COMMIT");
    };
    db.exec("PRAGMA foreign_keys = OFF");
    store(99, "old");
    db.prepare("VACUUM INTO ?").run(join(folder, "copies/2026-05-01.db"));
    // Since then everybody has a new password and new spots, 20 have joined, and every tenth was removed.
    store(119, "new");
    for (const rows of ["past_states WHERE account", "states WHERE account", "accounts WHERE id"])
      db.exec(`DELETE FROM ${rows} % 10 = 5`);
    stop();
    harm();

    const { db: saved } = start().store;
    const count = (rows: string) => saved.prepare(`SELECT count(*) AS count FROM ${rows}`).get().count;
    const old = ["accounts WHERE password = 'old'", "states WHERE record LIKE 'old%'"];
    expect(["accounts WHERE id >= 10", ...old].map(count)).toEqual(found);
    expect(count("accounts WHERE id % 10 = 5")).toBe(0);
    // No device may take for deleted what an old state lacks.
    const stale = "past_states JOIN states USING (account) WHERE record LIKE 'old%' AND version = 'new'";
    expect(count(stale)).toBe(0);
  },
);

test("no account gets the number of a removed one, also while the clock is wrong", async () => {
  const { store } = start();
  store.db.exec(
    "INSERT INTO accounts VALUES (9, 'carl', '', '', 1, 0, NULL); DELETE FROM accounts WHERE id = 9",
  );
  vi.setSystemTime(0);
  expect((await addAccount(store, { email: "dora", password: "12345678" }))?.id).toBe(10);
});

test("a copy put back after a crash isn't spoiled by the log of the database before it", () => {
  const { store } = start();
  // The first text is long enough to reach the database, the second one is only in its log.
  store.db.exec("INSERT INTO states VALUES (1, hex(zeroblob(200000)))");
  store.db.exec("INSERT INTO states VALUES (2, hex(zeroblob(20000)))");
  copyFileSync(`${database}-wal`, join(root, "log"));
  stop();
  copyFileSync(join(root, "copy.db"), database);
  copyFileSync(join(root, "log"), `${database}-wal`);

  const { store: restored, notices } = start();
  expect(notices).toEqual([expect.stringContaining("belonged to another database")]);
  expect(allAccounts(restored)).toHaveLength(2);
  expect(filesIn("scans")).toEqual(["listed"]);
});

test("scans that came after the copy that was put back are in their accounts again", () => {
  const { store } = start();
  store.db.exec("INSERT INTO deleted_scans VALUES (13, 1)");
  const facts = {
    created: 1.8e12,
    duration: null,
    lat: -48.789079763881176,
    lon: null,
    hash: "ab".repeat(32),
  };
  const nameOf = (id: number, account: number) =>
    fileNameOf({ ...facts, id, account, created: facts.created + id, zip: id === 11 });
  const files = {
    scans: [nameOf(11, 1), nameOf(13, 1), nameOf(14, 9), "of an earlier version"],
    "set-aside": [nameOf(12, 2)],
  };
  for (const [name, paths] of Object.entries(files))
    for (const path of paths) writeFileSync(join(folder, name, path), "48.2,");
  stop();

  const { store: restored, notices } = start();
  expect(notices[0]).toContain("newer than the database: 2");
  const rows = restored.db.prepare("SELECT * FROM scans WHERE id > 10 ORDER BY id").all();
  expect(rows).toMatchObject([
    { ...facts, id: 11, account: 1, created: facts.created + 11, zip: 1, size: 5, path: nameOf(11, 1) },
    { ...facts, id: 12, account: 2, created: facts.created + 12, zip: 0, size: 5, path: nameOf(12, 2) },
  ]);
  // Nobody gets back what he has deleted, and nothing goes to a stranger.
  expect(filesIn("set-aside")).toEqual([nameOf(13, 1), nameOf(14, 9), "of an earlier version"]);
});

test("a start empties only the unfinished uploads, and stumbles over no folder", () => {
  for (const name of ["scans/copies", "incoming/copies"]) mkdirSync(join(folder, name));
  for (const name of ["scans/newer", "incoming/part"]) writeFileSync(join(folder, name), "48.2,");
  start();
  expect(filesIn("scans")).toEqual(["copies", "listed"]);
  expect(filesIn("incoming")).toEqual(["copies"]);
  expect(filesIn("set-aside")).toEqual(["newer"]);
  expect(() => claimFolder(folder)).toThrow("Another running service");
});

test("other users of the machine can't read the data, even where an earlier start let them", () => {
  chmodSync(folder, 0o755);
  chmodSync(database, 0o644);
  start();
  const rights = ["", "service.db", "service.db-wal", "service.db-shm"].map(
    (name) => statSync(join(folder, name)).mode & 0o777,
  );
  expect(rights).toEqual([0o700, 0o600, 0o600, 0o600]);
});

test("data of another user is named, with the way out", () => {
  chmodSync(root, 0o755);
  chmodSync(database, 0);
  // As root the test must become another user: root may open everything.
  const isRoot = process.getuid?.() === 0;
  if (isRoot) process.seteuid?.("nobody");
  try {
    expect(start).toThrow(/data(.service.db)? belongs to another user.* sudo chown -R \d+ .*data$/s);
  } finally {
    if (isRoot) process.seteuid?.("root");
  }
});
