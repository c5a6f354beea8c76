/** Measures drawing times for the console. */

/**
 * The total time of each drawing in ms under its name, and its number of runs under the name and "#". Null until somebody asks.
 */
let totals: Record<string, number> | null = null;

export function timeDrawing(): Record<string, number> {
  totals ??= {};
  return totals;
}

export function timed<Args extends unknown[], Result>(
  name: string,
  draw: (...args: Args) => Result,
  ...args: Args
): Result {
  if (!totals) return draw(...args);
  const started = performance.now();
  try {
    return draw(...args);
  } finally {
    totals[name] = (totals[name] ?? 0) + performance.now() - started;
    totals[`${name}#`] = (totals[`${name}#`] ?? 0) + 1;
  }
}
