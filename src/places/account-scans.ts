/**
 * Scans around a place that lie in the account, or that others share. Without a connection, the stored lists and the copies
 * on this device are used.
 */

import { isAround } from "../app/place";
import { storeCopy, storedCopy } from "../app/scan-copies";
import { hasAccess, session } from "../app/session";
import type { LatLonPair } from "../base/geo";
import { ServiceError } from "../base/http";
import {
  type CloudScan,
  type CloudSource,
  cloudKey,
  fetchCloudList,
  fileAddress,
  importName,
  keepList,
  keptList,
} from "../library/cloud";
import { fetchWithProgress, LONGEST_SILENCE } from "../library/download";
import { endOf, isSameScan } from "../library/same-scan";
import { replacedCopies } from "../library/server-copies";
import { texts } from "../texts";
import type { Candidate, Tell } from "./candidate";
import { tellSearch } from "./searches";

/** The position of the scan that was uploaded last. */
export function lastScanAt(source: CloudSource): LatLonPair | null {
  const located = keptList(source).flatMap(({ id, lat, lon }) =>
    lat === null || lon === null ? [] : { id: Number(id), at: [lat, lon] as const },
  );
  return located.sort((a, b) => b.id - a.id)[0]?.at ?? null;
}

/** Fetches a list for a device that has none yet, or an empty one: another device or a friend may have added scans since. */
export async function fetchFirstList(source: CloudSource): Promise<void> {
  if (!session.QLM_SRV || !hasAccess()) return;
  const endSearch = tellSearch();
  await fetchCloudList(source).then(
    ({ scans }) => keepList(source, scans),
    (error) => console.info("cloud scans:", error),
  );
  endSearch();
}

interface Surroundings {
  centre: LatLonPair;
  recordings: readonly Candidate[];
}

/** The cloud's scans for one gathering. */
export class CloudScans {
  /** Something is missing because there was no connection. */
  isCut = false;
  /** A request has run into its time-out. The next one would, too, so only what is stored is used from then on. */
  private isDead = false;
  /** Lists whose next download would fail like the last one. */
  private readonly broken = new Set<CloudSource>();
  private lists: Record<CloudSource, Promise<CloudScan[]>>;

  /** The signal aborts all requests. */
  constructor(private readonly signal: AbortSignal) {
    // Requested at once: the answers come while the recordings of the tablet are looked through.
    this.lists = this.fetchLists();
  }

  /** The connection is back. */
  askAgain(): void {
    this.isCut = false;
    this.isDead = false;
    this.broken.clear();
    this.lists = this.fetchLists();
  }

  /** Scans of the stored list that have a copy on this device. Needs no connection. */
  async findHere(source: CloudSource, surroundings: Surroundings): Promise<Candidate[]> {
    const known = this.around(keptList(source), source, surroundings);
    const copies = await Promise.all(known.map(({ id }) => storedCopy(id)));
    return known.filter((_, i) => copies[i]);
  }

  /** Whether the stored lists name scans there, with a copy on this device or without. */
  knowsAny = (centre: LatLonPair): boolean =>
    (["list", "shared"] as const).some(
      (source) => this.around(keptList(source), source, { centre, recordings: [] }).length > 0,
    );

  /** All scans in the service's list. Their files are downloaded when they are read. */
  findAll = async (source: CloudSource, surroundings: Surroundings): Promise<Candidate[]> =>
    this.around(await this.lists[source], source, surroundings);

  /**
   * The account's copies of this tablet's own recordings are left out: they would be fetched for nothing, and the user asked
   * about them twice. One that goes on for longer is another scan.
   */
  private around(
    scans: readonly CloudScan[],
    source: CloudSource,
    { centre, recordings }: Surroundings,
  ): Candidate[] {
    const replaced = replacedCopies();
    const isNeedless = (scan: CloudScan) =>
      replaced.has(scan.id) ||
      recordings.some(({ t, end }) => isSameScan(scan, { created: t }) && endOf(scan) <= end);
    return scans
      .filter(
        (scan) =>
          scan.lat !== null &&
          scan.lon !== null &&
          isAround(centre, [scan.lat, scan.lon]) &&
          (source === "shared" || !isNeedless(scan)),
      )
      .map((scan) => candidateOf(scan, (tell) => this.fileOf(scan, source, tell)));
  }

  private async fileOf(scan: CloudScan, source: CloudSource, tell: Tell): Promise<Blob | null> {
    const copy = await storedCopy(cloudKey(scan));
    if (copy || this.isDead || this.broken.has(source)) return copy;
    try {
      return await this.download(scan, tell);
    } catch (error) {
      this.note(error);
      // The account may have many scans: the others aren't tried.
      if (source === "list") this.broken.add(source);
      return null;
    }
  }

  private fetchLists() {
    return { list: this.fetchList("list"), shared: this.fetchList("shared") };
  }

  private async fetchList(source: CloudSource): Promise<CloudScan[]> {
    const waiting = new AbortController();
    const timer = setTimeout(() => waiting.abort(), LONGEST_SILENCE);
    this.signal.addEventListener("abort", () => waiting.abort());
    try {
      const { scans } = await fetchCloudList(source, { signal: waiting.signal });
      keepList(source, scans);
      return scans;
    } catch (error) {
      this.note(error);
      return keptList(source);
    } finally {
      clearTimeout(timer);
    }
  }

  /** Null when the service refuses the file, or a shared one can't be stored. Fails without a connection. */
  private async download(scan: CloudScan, tell: Tell): Promise<Blob | null> {
    const { signal } = this;
    const answer = await fetchWithProgress(fileAddress(scan), texts.places.searching, { signal, tell });
    if (!answer.ok) return null;
    const file = await answer.blob();
    const isKept = await storeCopy(cloudKey(scan), file);
    return isKept || scan.owner === undefined ? file : null;
  }

  private note(error: unknown): void {
    console.info("cloud scans:", error);
    this.isCut ||= !(error instanceof ServiceError);
    this.isDead ||= error instanceof DOMException && error.name === "AbortError";
  }
}

const startOf = ({ created_ms }: CloudScan) => created_ms ?? 0;

function candidateOf(scan: CloudScan, fileOf: (tell: Tell) => Promise<Blob | null>): Candidate {
  const t = startOf(scan);
  const minutes = Math.round((scan.dur_ms ?? 0) / 60_000);
  return {
    id: cloudKey(scan),
    version: cloudKey(scan),
    own: false,
    t,
    end: t + minutes * 60_000,
    minutes,
    srv: true,
    who: scan.owner === undefined ? undefined : scan.meno,
    async read(tell = () => {}) {
      const file = await fileOf(tell);
      return file && new File([file], importName(scan, Date.now()));
    },
  };
}
