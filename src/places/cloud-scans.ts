/**
 * Scans around a place that lie in the account, or that others share. Without a connection the lists that came last and the
 * copies on this device serve.
 */

import { isAround } from "../app/place";
import { storeCopy, storedCopy } from "../app/scan-copies";
import type { LatLon } from "../base/geo";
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
import { replacedCopies } from "../library/server-copies";
import { isTooLarge } from "../survey/too-large";
import { texts } from "../texts";
import type { Candidate } from "./candidate";
import { UNTIL_FIRST_POSITION } from "./map-scans";

interface Wanted {
  recordings: readonly Candidate[];
  onlyLatest: boolean;
  /** Hears how the downloads go on. Without it only what lies on this device counts, and nobody waits for a connection. */
  tell?: (text: string) => void;
}

/** What one gathering gets from the cloud. */
export class CloudScans {
  /** Something didn't come for want of a connection. */
  isCut = false;
  /** A request has run into its time-out. The next one would, too, so only what is stored is used from then on. */
  private isDead = false;
  private lists: Record<CloudSource, Promise<CloudScan[]>>;

  /** With the signal nobody waits any longer. */
  constructor(private readonly signal: AbortSignal) {
    // Asked for at once: the answers come while the recordings of the tablet are looked through.
    this.lists = this.fetchLists();
  }

  /** The connection is back. */
  askAgain(): void {
    this.isCut = false;
    this.isDead = false;
    this.lists = this.fetchLists();
  }

  /**
   * All scans of a list around a place, or only the latest of them. The account's copies of this tablet's own recordings are
   * left out: they would be fetched for nothing, and the user asked about them twice.
   */
  async find(
    source: CloudSource,
    centre: LatLon,
    { recordings, onlyLatest, tell }: Wanted,
  ): Promise<Candidate[]> {
    const replaced = replacedCopies();
    const isNeedless = (scan: CloudScan) =>
      replaced.has(scan.id) || recordings.some((recording) => isCopyOf(recording, scan));
    const around = (tell ? await this.lists[source] : keptList(source)).filter(
      (scan) =>
        scan.lat !== null &&
        scan.lon !== null &&
        !isTooLarge(importName(scan)) &&
        isAround(centre, [scan.lat, scan.lon]) &&
        (source === "shared" || !isNeedless(scan)),
    );
    if (!onlyLatest) return this.read(source, around, tell);
    const latest = Math.max(...around.map(startOf));
    const found = await this.read(
      source,
      around.filter((scan) => startOf(scan) === latest),
      tell,
    );
    return found.length ? found : latestCopy(around);
  }

  private async read(
    source: CloudSource,
    scans: readonly CloudScan[],
    tell: Wanted["tell"],
  ): Promise<Candidate[]> {
    const found: Candidate[] = [];
    let connected = true;
    for (const scan of scans) {
      let file = await storedCopy(cloudKey(scan));
      if (!file && tell && connected) {
        try {
          file = await this.download(scan, tell);
        } catch (error) {
          this.note(error);
          // The account's scans may be many, and each would fail like this one.
          connected = source === "shared";
        }
      }
      if (file) found.push(candidateOf(scan, file));
    }
    return found;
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

  /** Null when the service refuses it, or a shared one can't be kept. Fails without a connection. */
  private async download(scan: CloudScan, tell: (text: string) => void): Promise<Blob | null> {
    if (this.isDead) return null;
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

/** Of the scans that lie on this device: an older map of the water is better than none. */
async function latestCopy(scans: readonly CloudScan[]): Promise<Candidate[]> {
  for (const scan of scans.toSorted((a, b) => startOf(b) - startOf(a))) {
    const file = await storedCopy(cloudKey(scan));
    if (file) return [candidateOf(scan, file)];
  }
  return [];
}

const isCopyOf = ({ t }: Candidate, scan: CloudScan) =>
  startOf(scan) >= t && startOf(scan) < t + UNTIL_FIRST_POSITION;

const startOf = ({ created_ms }: CloudScan) => created_ms ?? 0;

function candidateOf(scan: CloudScan, file: Blob): Candidate {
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
    read: async () => new File([file], importName(scan, Date.now())),
  };
}
