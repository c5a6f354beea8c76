/** The number that each stored scan keeps for good. */

import { asRecord, readJson, writeJson } from "../base/store";

const highest = (numbers: Record<string, number>) => Math.max(0, ...Object.values(numbers));

const isNumber = (value: unknown): value is number => Number.isInteger(value) && (value as number) > 0;

export const ScanNo = {
  g(): Record<string, number> {
    const stored = readJson("qlm-scanno", asRecord, {});
    return Object.fromEntries(
      Object.entries(stored).filter((entry): entry is [string, number] => isNumber(entry[1])),
    );
  },

  /** Gives numbers to the keys that have none, in the order of their start times, and returns all of them. */
  ensure(keys: Iterable<string>): Record<string, number> {
    const numbers = ScanNo.g();
    let last = highest(numbers);
    let changed = false;
    for (const key of [...keys].map(String).sort()) {
      if (Object.hasOwn(numbers, key)) continue;
      numbers[key] = ++last;
      changed = true;
    }
    if (changed) writeJson("qlm-scanno", numbers);
    return numbers;
  },

  of: (key: string) => ScanNo.ensure([key])[key],

  /** The number that a scan would get, without reserving it: its recording may come to nothing. */
  foreseen(key: string): number {
    const numbers = ScanNo.g();
    return Object.hasOwn(numbers, key) ? numbers[key] : highest(numbers) + 1;
  },
};
