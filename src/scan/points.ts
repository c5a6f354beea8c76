/**
 * The points of a scan. Their numbers lie in one flat array: as fields of objects each number would be allocated by itself,
 * and six hours of recording have two million of them. The array is also read several times as fast. Spreading a point
 * (`...`) loses its numbers, which are accessors.
 */

import type { LoadedScan, ScanPoint } from "./records";

const NUMBERS = [
  ...["t", "d", "la", "lo", "temp", "h", "w", "m", "e"],
  ...["x", "y", "hn", "wn", "mn", "dl", "hl", "wl", "ml", "cd"],
];

class Point implements ScanPoint {
  declare t: number;
  declare d: number;
  declare la: number;
  declare lo: number;
  declare temp: number;
  declare h: number;
  declare w: number;
  declare m: number;
  declare e: number;
  declare x: number;
  declare y: number;
  declare hn: number;
  declare wn: number;
  declare mn: number;
  declare dl: number;
  declare hl: number;
  declare wl: number;
  declare ml: number;
  declare cd: number;
  seg = false;
  br = false;
  first = false;
  sc: LoadedScan | null = null;

  readonly #numbers: Float64Array;
  readonly #at: number;

  constructor(numbers: Float64Array, at: number) {
    this.#numbers = numbers;
    this.#at = at;
  }

  static {
    for (const [i, name] of NUMBERS.entries()) {
      Object.defineProperty(Point.prototype, name, {
        enumerable: true,
        get(this: Point) {
          return this.#numbers[this.#at + i];
        },
        set(this: Point, value: number) {
          this.#numbers[this.#at + i] = value;
        },
      });
    }
  }
}

/** Returns a function that makes up to `most` points. Numbers that aren't known yet are NaN. */
export function pointMaker(
  most: number,
): (t: number, d: number, la: number, lo: number, temp: number) => ScanPoint {
  const numbers = new Float64Array(most * NUMBERS.length).fill(Number.NaN);
  let next = 0;
  return (t, d, la, lo, temp) => {
    const point = new Point(numbers, next);
    next += NUMBERS.length;
    point.t = t;
    point.d = d;
    point.la = la;
    point.lo = lo;
    point.temp = temp;
    return point;
  };
}
