/** What whoever runs the service must know of: each line with its time. */

export const report = (...words: unknown[]) => console.error(new Date().toISOString(), ...words);

/** Visitors can cause other hints again and again: later ones aren't told. */
const MOST_HINTS = 20;
const hints = new Set<string>();

/** Tells something that would be said with each request. */
export function reportOnce(hint: string): void {
  if (hints.has(hint) || hints.size >= MOST_HINTS) return;
  hints.add(hint);
  report(hint);
}
