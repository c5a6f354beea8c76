/**
 * The page's side of the build worker, one for each recording: sends what is new, and puts together what comes back. When
 * there is no worker, the page does the work itself.
 */

import type { DepthGrid } from "../scan/grid";
import { unpackIntake } from "../scan/packed";
import type { DepthRow, PreparedScan, ScanPoint, SonarLog } from "../scan/records";
import { GrowingScan, type Grown, type Growth, packRows, type Wanted } from "./growing-scan";

export type BuildAnswer = { grown: Grown } | { failure: string };

interface Made {
  prep: PreparedScan;
  grid: DepthGrid | null;
}

/** A worker failed or was refused; no other one is tried. */
let refused = false;

export class RecordingBuilder {
  private worker: Worker | null = null;
  /** Whether the worker has crashed; `failed` then settles the call that waits for its answer. */
  private hasFailed = false;
  private failed = () => {};
  private here = new GrowingScan();
  /** What has been sent: the first sample, and how many. */
  private firstRow?: DepthRow;
  private rows = 0;
  private points: ScanPoint[] = [];

  /** Whether the next scan of these rows only adds what is new. */
  hasBegun(rows: readonly DepthRow[]): boolean {
    return rows[0] === this.firstRow;
  }

  /** Wait for the last call before the next one. Rejects when the rows make no scan. */
  async make(rows: readonly DepthRow[], sonar: SonarLog | null, wanted: Wanted): Promise<Made> {
    // Start over when the rows of an earlier recording were put in front.
    if (!this.hasBegun(rows)) this.begin();
    this.firstRow = rows[0];
    const growth = { ...wanted, rows: packRows(rows, this.rows), sonar };
    this.rows = rows.length;
    const grown = await (this.worker ? this.ask(this.worker, growth) : this.here.make(growth));
    if (!grown) {
      refused = true;
      this.begin();
      return this.make(rows, sonar, wanted);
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
    this.rows = 0;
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

  /** Null when the worker has crashed. */
  private ask(worker: Worker, growth: Growth): Promise<Grown | null> {
    return new Promise((resolve, reject) => {
      this.failed = () => resolve(null);
      if (this.hasFailed) this.failed();
      worker.onmessage = ({ data }: MessageEvent<BuildAnswer>) => {
        if ("grown" in data) resolve(data.grown);
        else reject(new Error(data.failure));
      };
      worker.postMessage(growth, [growth.rows.buffer]);
    });
  }
}
