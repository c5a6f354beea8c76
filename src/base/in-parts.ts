/** Splits a long list, so that hundreds of rows don't hold up a dialog: first the rows of its first screen, then larger parts. */

const AT_ONCE = 12;
const THEN = 40;

export function* inParts<T>(list: readonly T[]): Generator<T[]> {
  yield list.slice(0, AT_ONCE);
  for (let i = AT_ONCE; i < list.length; i += THEN) yield list.slice(i, i + THEN);
}
