/** Messages for the operator of the service: each line with its time. */

export const report = (...words: unknown[]) => console.error(new Date().toISOString(), ...words);

/** Visitors could cause new hints without end: later ones aren't logged. */
const MOST_HINTS = 20;
const hints = new Set<string>();

/** Logs a hint once that would otherwise come with each request. */
export function reportOnce(hint: string): void {
  if (hints.has(hint) || hints.size >= MOST_HINTS) return;
  hints.add(hint);
  report(hint);
}
