/** Text files as bytes: their lines, and the numbers in their cells. */

export const LINE_FEED = 10;
export const CARRIAGE_RETURN = 13;
export const COMMA = 44;
const MINUS = 45;
export const POINT = 46;
export const ZERO = 48;

/** `eachLineSpan` skips a byte order mark at the very start of a file; elsewhere it is text. */
const decoder = new TextDecoder("utf-8", { ignoreBOM: true });

/** Calls `use` with the first byte of every line that isn't empty and the one behind its last, whatever its line end. */
export function eachLineSpan(bytes: Uint8Array, use: (from: number, to: number) => void): void {
  let from = bytes[0] === 0xef && bytes[1] === 0xbb && bytes[2] === 0xbf ? 3 : 0;
  while (from < bytes.length) {
    const found = bytes.indexOf(LINE_FEED, from);
    const end = found < 0 ? bytes.length : found;
    const to = end > from && bytes[end - 1] === CARRIAGE_RETURN ? end - 1 : end;
    if (to > from) use(from, to);
    from = end + 1;
  }
}

/** A decimal number; an empty cell is 0, anything else NaN. `Number` alone would take "0x10" and "Infinity" as well. */
export function readCell(text: string): number {
  const value = /^[\s\d.e+-]*$/i.test(text) ? Number(text) : Number.NaN;
  return Number.isFinite(value) ? value : Number.NaN;
}

/** Up to here, whole numbers and powers of ten are exact, so their quotient is the nearest double. */
const EXACT_DIGITS = 2 ** 53;
const POWERS_OF_TEN = Float64Array.from({ length: 23 }, (_, exponent) => Number(`1e${exponent}`));

/** Like `readCell`, for bytes. Nearly all cells are plain decimals, which are read without making a string. */
export function readCellBytes(bytes: Uint8Array, from: number, to: number): number {
  const negative = bytes[from] === MINUS;
  let digits = 0;
  let count = 0;
  let decimals = -1;
  for (let at = negative ? from + 1 : from; at < to; at++) {
    const digit = bytes[at] - ZERO;
    if (digit >= 0 && digit <= 9) {
      digits = digits * 10 + digit;
      count++;
      if (decimals >= 0) decimals++;
    } else if (bytes[at] === POINT && decimals < 0) {
      decimals = 0;
    } else {
      return readCell(decoder.decode(bytes.subarray(from, to)));
    }
  }
  if (!count || digits >= EXACT_DIGITS || decimals >= POWERS_OF_TEN.length) {
    return readCell(decoder.decode(bytes.subarray(from, to)));
  }
  const value = decimals > 0 ? digits / POWERS_OF_TEN[decimals] : digits;
  return negative ? -value : value;
}
