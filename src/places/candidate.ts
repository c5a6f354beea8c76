/** A scan that was found around a place, on its way to the map. */

import { timeInOrder } from "../base/clock";
import { fmtDateTime } from "../base/moments";
import { messageOf } from "../scan/messages";
import type { ScanFile } from "../survey/import";
import { texts } from "../texts";

export interface Candidate {
  /** Its key in the scan store: a recording of this device, or the copy of a cloud scan. */
  id: string;
  /** Changes with the content under the key: a recording may go on, or be joined with others. */
  version: string;
  num?: number;
  /** The scan was recorded at this very place. */
  own: boolean;
  /** Start and end, epoch ms; a start of 0 is unknown. */
  t: number;
  end: number;
  minutes: number;
  simulated?: boolean;
  /** It comes from the cloud, from `who` when somebody else shares it. */
  srv?: boolean;
  who?: string;
  /** Null when the file can't be had. `tell` gets the progress of its download. */
  read(tell?: Tell): Promise<ScanFile | null>;
}

export type Tell = (text: string) => void;

/** The one that ends last, the first of several that end at once; null without any. */
export const latestOf = (candidates: readonly Candidate[]) =>
  candidates.reduce<Candidate | null>(
    (last, next) => (last && timeInOrder(last.end) >= timeInOrder(next.end) ? last : next),
    null,
  );

/** What the user is told of a scan that can't be read. */
export const failureOf = ({ num, t }: Candidate, error: unknown) =>
  `${num ? `#${num} ` : ""}${t ? fmtDateTime(t) : texts.places.older.scan} – ${messageOf(error)}`;
