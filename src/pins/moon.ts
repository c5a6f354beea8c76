/** The phase of the moon. */

const SYNODIC_MONTH = 29.530588853;
/** A new moon, as Julian date: 6 January 2000, 14:24 UTC. */
const NEW_MOON = 2451550.1;

interface MoonPhase {
  /** From 0 (new) over 0.5 (full) to 1. */
  ph: number;
  /** Index of its name, one of eight. */
  n: number;
  /** Illuminated share in per cent. */
  ill: number;
}

export function moon(date: Date): MoonPhase {
  const cycles = (date.getTime() / 86_400_000 + 2440587.5 - NEW_MOON) / SYNODIC_MONTH;
  const ph = cycles - Math.floor(cycles);
  return { ph, n: Math.round(ph * 8) % 8, ill: Math.round(((1 - Math.cos(2 * Math.PI * ph)) / 2) * 100) };
}
