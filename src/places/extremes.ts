/** The least and the greatest figure. `Math.min(...)` would fail: a scan has more points than a call takes arguments. */
export function extremes<T>(
  items: readonly T[],
  figureOf: (item: T) => number,
): [least: number, most: number] {
  let least = Number.POSITIVE_INFINITY;
  let most = Number.NEGATIVE_INFINITY;
  for (const item of items) {
    const figure = figureOf(item);
    if (figure < least) least = figure;
    if (figure > most) most = figure;
  }
  return [least, most];
}
