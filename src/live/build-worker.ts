/**
 * The page's side of the build worker, one for each recording: sends what is new, and puts together what comes back. When
 * there is no worker, the page does the work itself.
 */

import { breathe } from "../base/breathe";
import type { DepthGrid } from "../scan/grid";
import { unpackIntake } from "../scan/packed";
import { buffersOf, cutPings } from "../scan/pings";
import type { DepthRow, PreparedScan, ScanPoint, SonarLog } from "../scan/records";
import { GrowingScan, type Grown, type News, packRows, type Wanted } from "./growing-scan";

export type BuildMessage = News | { make: Wanted };
export type BuildAnswer = { grown: Grown } | { failure: string };

interface Made {
  prep: PreparedScan;
  grid: DepthGrid | null;
}

/** So many pings are copied in a moment. */
const PINGS_AT_ONCE = 8000;

/** A worker failed or was refused; no other one is tried. */
let refused = false;

export class RecordingBuilder {
  private worker: Worker | null = null;
  /** The worker can't answer, and who waits for it hears that. */
  private hasFailed = false;
  private failed = () => {};
  private here = new GrowingScan();
  /** What has been sent: the first sample and ping, and how many of each. */
  private firstRow?: DepthRow;
  private firstPing?: Uint8Array;
  private rows = 0;
  private pings = 0;
  private points: ScanPoint[] = [];

  /** One call at a time. Fails when the rows make no scan. */
  async make(rows: readonly DepthRow[], log: SonarLog | null, wanted: Wanted): Promise<Made> {
    // An earlier recording may have been put in front.
    if (rows[0] !== this.firstRow || (this.firstPing && log?.a[0] !== this.firstPing)) this.begin();
    this.firstRow = rows[0];
    this.firstPing = log?.a[0];
    const packed = packRows(rows, this.rows);
    this.rows = rows.length;
    this.tell({ rows: packed }, [packed.buffer]);
    if (log) await this.tellPings(log);

    const grown = this.worker ? await this.ask(this.worker, wanted) : this.here.make(wanted);
    if (!grown) {
      refused = true;
      this.begin();
      return this.make(rows, log, wanted);
    }
    const { prep } = unpackIntake(grown.scan);
    this.points = this.points.slice(0, grown.kept).concat(prep.pts);
    return { prep: { ...prep, pts: this.points }, grid: grown.grid };
  }

  end(): void {
    this.worker?.terminate();
    this.worker = null;
    this.firstRow = undefined;
  }

  private begin(): void {
    this.end();
    this.here = new GrowingScan();
    this.firstPing = undefined;
    this.rows = 0;
    this.pings = 0;
    this.points = [];
    if (refused) return;
    try {
      this.worker = new Worker(new URL("./build.worker.ts", import.meta.url), { type: "module" });
      this.hasFailed = false;
      this.worker.onerror = (event) => {
        event.preventDefault();
        console.warn("build worker:", event.message);
        this.hasFailed = true;
        this.failed();
      };
    } catch (error) {
      console.warn("build worker:", error);
      refused = true;
    }
  }

  /** Null when it has failed. */
  private ask(worker: Worker, make: Wanted): Promise<Grown | null> {
    return new Promise((resolve, reject) => {
      this.failed = () => resolve(null);
      if (this.hasFailed) this.failed();
      worker.onmessage = ({ data }: MessageEvent<BuildAnswer>) => {
        if ("grown" in data) resolve(data.grown);
        else reject(new Error(data.failure));
      };
      worker.postMessage({ make } satisfies BuildMessage);
    });
  }

  private async tellPings(log: SonarLog): Promise<void> {
    const { t, a, ...scale } = log;
    while (this.pings < t.length) {
      const to = Math.min(t.length, this.pings + PINGS_AT_ONCE);
      const stretch = cutPings(log, this.pings, to);
      this.pings = to;
      this.tell({ pings: { ...scale, stretches: [stretch] } }, buffersOf(stretch));
      if (to < t.length) await breathe();
    }
  }

  private tell(news: News, transfer: Transferable[]): void {
    if (this.worker) this.worker.postMessage(news satisfies BuildMessage, transfer);
    else this.here.add(news);
  }
}
