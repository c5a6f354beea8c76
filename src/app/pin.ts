/** A saved point, as it is stored: short field names, unknown fields stay. */

import { asList, isRecord, readJson } from "../base/store";
import { isLatitude, isLongitude } from "../base/stored-positions";

/** What the boat was last sent to a spot for, and how it was to come back. */
export interface GoPreset {
  L?: boolean;
  R?: boolean;
  H?: boolean;
  end?: "home" | "hold";
  /**
   * `t`: when the boat was last sent there, or released bait there, in epoch ms. `fed`: what it has released. Older entries lack
   * both: there the order counts as released.
   */
  t?: number;
  fed?: ("L" | "R" | "H")[];
}

export interface Pin {
  la: number;
  lo: number;
  /** Depth in metres; 0 when unknown. */
  d: number;
  note?: string;
  /** Kind. */
  k?: string;
  /** Time of saving, epoch ms. */
  t?: number;
  /** Id of the place it was saved for. */
  s?: string;
  go?: GoPreset;
}

/** The stored pins; an entry that is no point is dropped, all others keep whatever they carry. */
export function readPins(value: unknown): Pin[] | null {
  return (
    asList(value)
      ?.filter(isRecord)
      .flatMap((entry) => {
        const { la, lo, note } = entry;
        if (!isLatitude(la) || !isLongitude(lo)) return [];
        const text = note === undefined || note === null ? undefined : String(note);
        return [{ ...entry, la, lo, d: Number(entry.d) || 0, note: text } as Pin];
      }) ?? null
  );
}

export const loadPins = () => readJson<Pin[]>("qlm-pins", readPins, []);

/** The kinds of pin, in the order of every menu. */
export const pinKinds = ["miesto", "vyvazka", "krmenie", "zaber", "udica", "gps", "trava", "skebla"] as const;
export type PinKind = (typeof pinKinds)[number];
