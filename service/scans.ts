/** The scans of an account: files kept and given back byte for byte, and what is known of each. */

import { createHash, randomInt, randomUUID } from "node:crypto";
import { renameSync, rmSync, statSync } from "node:fs";
import { open, rm } from "node:fs/promises";
import { join } from "node:path";
import type { FastifyRequest } from "fastify";
import { withReserve } from "./full-disk";
import {
  type Actions,
  type Call,
  chunksOf,
  malformed,
  numberOf,
  parseRecord,
  type ReadBody,
  Refusal,
  textOf,
  unknown,
} from "./requests";
import { fileNameOf } from "./scan-names";
import type { Limits } from "./settings";
import { mayView } from "./sharing";
import { changeTogether, flushFolder, type Store } from "./store";

const LONGEST_NAME = 1000;
const ZIP_START = Buffer.from("PK\x03\x04", "latin1");

interface ScanRow {
  id: number;
  name: string;
  created: number | null;
  duration: number | null;
  lat: number | null;
  lon: number | null;
  size: number;
  zip: number;
  path: string;
}

/**
 * Devices store files and unsent deletions under a scan's number, so none may be given twice, even when an older copy of the
 * database is put back, which doesn't know the last ones. A number is therefore made of the time and a random part.
 */
const newNumber = () => Date.now() * 1000 + randomInt(1000);

/** Whether a device may give back a scan under its old number: names and places on the devices refer to it. */
const isLost = ({ db }: Store, id: number | null): id is number =>
  Number.isSafeInteger(id) &&
  Number(id) > 0 &&
  Number(id) < newNumber() &&
  !db.prepare("SELECT 1 FROM scans WHERE id = ? UNION SELECT 1 FROM deleted_scans WHERE id = ?").get(id, id);

export const scanActions = (store: Store, limits: Limits, readBody: ReadBody): Actions => ({
  "POST upload": { who: "approved", run: (call) => upload(store, limits, call) },
  "GET list": {
    who: "approved",
    run({ account }) {
      const scans: ScanRow[] = store.db
        .prepare("SELECT * FROM scans WHERE account = ? ORDER BY created DESC, id DESC")
        .all(account.id);
      const deleted: { id: number }[] = store.db
        .prepare("SELECT id FROM deleted_scans WHERE account = ?")
        .all(account.id);
      return {
        scans: scans.map((scan) => ({
          ...entryOf(scan),
          name: scan.name,
          size: scan.size,
          noted: true,
          ...(!hasFile(store, scan) && { missing: true }),
        })),
        bytes: bytesOf(store, account.id),
        enc: false,
        // A scan that a device knows and finds in neither list was lost here: the device can upload it again.
        deleted: deleted.map(({ id }) => id),
      };
    },
  },
  "GET shared": {
    who: "approved",
    run({ account }) {
      const scans: (ScanRow & { owner: number; meno: string })[] = store.db
        .prepare(
          `SELECT scans.*, owner, accounts.name AS meno FROM shares
           JOIN accounts ON accounts.id = owner JOIN scans ON scans.account = owner
           WHERE viewer = ? ORDER BY created DESC, scans.id DESC`,
        )
        .all(account.id);
      return { scans: scans.map((scan) => ({ ...entryOf(scan), owner: scan.owner, meno: scan.meno })) };
    },
  },
  "GET file": {
    who: "approved",
    async run({ account, query, reply }) {
      const owner = numberOf(query.owner) ?? account.id;
      if (owner !== account.id && !mayView(store, owner, account.id)) throw unknown();
      const scan = scanOf(store, owner, numberOf(query.id));
      if (!hasFile(store, scan)) throw unknown();
      const file = await open(join(store.scans, scan.path));
      reply.type("application/octet-stream").header("Content-Length", scan.size);
      return file.createReadStream();
    },
  },
  "POST delete": {
    who: "signed in",
    async run({ account, request }) {
      const id = numberOf(parseRecord(await readBody(request, account.id)).id);
      const scan = scanOf(store, account.id, id);
      // Delete the file first: on a full disk the database needs its space. There is no `await` in between, so the same scan
      // can't be uploaded again meanwhile.
      rmSync(join(store.scans, scan.path), { force: true });
      const remove = () => {
        store.db.prepare("DELETE FROM scans WHERE id = ?").run(scan.id);
        store.db
          .prepare("INSERT OR IGNORE INTO deleted_scans (id, account) VALUES (?, ?)")
          .run(scan.id, account.id);
      };
      withReserve(store.folder, () => changeTogether(store.db, remove));
      return {};
    },
  },
});

const entryOf = ({ id, lat, lon, created, duration, zip }: ScanRow) => ({
  id,
  lat,
  lon,
  created_ms: created,
  dur_ms: duration,
  file: `scan-${id}.${zip ? "zip" : "csv"}`,
});

function bytesOf(store: Store, account: number): number {
  const { bytes }: { bytes: number } = store.db
    .prepare("SELECT ifnull(sum(size), 0) AS bytes FROM scans WHERE account = ?")
    .get(account);
  return bytes;
}

/** The account's scan; somebody else's is as unknown as one that doesn't exist. */
function scanOf(store: Store, account: number, id: number | null): ScanRow {
  const scan: ScanRow | undefined = store.db
    .prepare("SELECT * FROM scans WHERE id = ? AND account = ?")
    .get(id, account);
  if (!scan) throw unknown();
  return scan;
}

/** Whether the scan's file is there and whole: a disk fault or a careless hand may have taken it. */
const hasFile = (store: Store, { path, size }: Pick<ScanRow, "path" | "size">) =>
  statSync(join(store.scans, path), { throwIfNoEntry: false })?.size === size;

/**
 * The file is received aside and only moved among the scans when it is complete and on the disk; its row makes it a
 * scan. A service that ends between the two leaves a file without a row, which the next start sets aside.
 */
async function upload(store: Store, limits: Limits, { account, query, request }: Call) {
  const name = textOf(query.name ?? "", LONGEST_NAME);
  const created = numberOf(query.created);
  const [duration, lat, lon] = [query.dur, query.lat, query.lon].map(numberOf);
  const wished = numberOf(query.id);

  const arriving = join(store.incoming, randomUUID());
  const keep = (path: string) => {
    renameSync(arriving, join(store.scans, path));
    flushFolder(store.scans);
  };
  try {
    const { size, hash, zip } = await receive(request, arriving, limits.upload);

    // No `await` from here on, or two equal uploads could both find that they are the first.
    const same: ScanRow | undefined = store.db
      .prepare("SELECT * FROM scans WHERE account = ? AND created IS ? AND hash = ?")
      .get(account.id, created, hash);
    if (same) {
      if (!hasFile(store, same)) keep(same.path);
      return { id: same.id };
    }
    if (bytesOf(store, account.id) + size > limits.quota) throw new Refusal(413, "full");
    const id = isLost(store, wished) ? wished : newNumber();
    const path = fileNameOf({ id, account: account.id, created, duration, lat, lon, hash, zip });
    keep(path);
    try {
      store.db
        .prepare(
          `INSERT INTO scans (id, account, name, created, duration, lat, lon, size, hash, zip, path)
           VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
        )
        .run(id, account.id, name, created, duration, lat, lon, size, hash, zip ? 1 : 0, path);
      return { id };
    } catch (error) {
      rmSync(join(store.scans, path));
      throw error;
    }
  } finally {
    await rm(arriving, { force: true });
  }
}

async function receive(request: FastifyRequest, path: string, limit: number) {
  const file = await open(path, "wx+");
  try {
    const hash = createHash("sha256");
    let size = 0;
    for await (const chunk of chunksOf(request, limit)) {
      hash.update(chunk);
      await file.appendFile(chunk);
      size += chunk.length;
    }
    if (size === 0) throw malformed();
    await file.sync();
    const start = Buffer.alloc(ZIP_START.length);
    await file.read(start, 0, start.length, 0);
    return { size, hash: hash.digest("hex"), zip: start.equals(ZIP_START) };
  } finally {
    await file.close();
  }
}
