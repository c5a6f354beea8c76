/** Counts attempts, such as sign-ins, so that guessing passwords takes longer than anybody lives. */

export interface Attempts {
  /** Counts one attempt under each key; false when one of them has used up its number. */
  take(limits: Record<string, number>): boolean;
  /** The attempt was a good one and doesn't count. */
  giveBack(limits: Record<string, number>): void;
}

/** More keys than this are only seen in an attack; the expired ones are dropped then. */
const MANY_KEYS = 10_000;

export function countAttempts(period: number): Attempts {
  const counts = new Map<string, { used: number; until: number }>();

  const current = (key: string, now: number) => {
    const count = counts.get(key);
    return count && count.until > now ? count : { used: 0, until: now + period };
  };

  return {
    take(limits) {
      // Not `Date.now()`: the system's clock may be corrected meanwhile.
      const now = performance.now();
      if (counts.size > MANY_KEYS) {
        for (const [key, { until }] of counts) if (until <= now) counts.delete(key);
      }
      const keys = Object.keys(limits);
      if (keys.some((key) => current(key, now).used >= limits[key])) return false;
      for (const key of keys) {
        const { used, until } = current(key, now);
        counts.set(key, { used: used + 1, until });
      }
      return true;
    },
    giveBack(limits) {
      for (const key of Object.keys(limits)) {
        const count = counts.get(key);
        if (count && count.used > 0) count.used--;
      }
    },
  };
}
