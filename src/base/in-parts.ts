/** Hundreds of rows must not hold up the dialog: what its first screen shows comes at once, the rest bit by bit. */

const AT_ONCE = 12;
const THEN = 40;

export function* inParts<T>(list: readonly T[]): Generator<T[]> {
  yield list.slice(0, AT_ONCE);
  for (let i = AT_ONCE; i < list.length; i += THEN) yield list.slice(i, i + THEN);
}
