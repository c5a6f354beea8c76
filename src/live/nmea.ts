/** Reads the sentences of NMEA 0183 that a boat sends: position, speed, course, water temperature and depth. */

interface NmeaNews {
  la?: number;
  lo?: number;
  /** km/h, degrees, °C. */
  spd?: number;
  hdg?: number;
  temp?: number;
  sats?: number;
  /** Quality of the position, 0 for none. */
  fix?: number;
  /** Metres; never 0 or less. */
  depth?: number;
}

const KMH_PER_KNOT = 1.852;
const METRES_PER_FATHOM = 1.8288;
const METRES_PER_FOOT = 0.3048;

const number = (field: string | undefined) => (field?.trim() ? Number(field) : Number.NaN);
const known = (value: number) => (Number.isFinite(value) ? value : undefined);

/** Degrees and minutes in one number, with the letter of the hemisphere. 0 means unknown. */
export function nmeaDegrees(value: number, hemisphere = ""): number {
  if (!Number.isFinite(value) || value === 0) return Number.NaN;
  const degrees = Math.trunc(value / 100);
  const all = degrees + (value - 100 * degrees) / 60;
  return hemisphere === "S" || hemisphere === "W" ? -all : all;
}

/** What each sentence of the text tells, in its order. Checksums aren't looked at. */
export function* readNmea(text: string): Generator<NmeaNews> {
  for (const line of text.split(/[\r\n]+/)) {
    const sentence = line.trim();
    if (!sentence.startsWith("$")) continue;
    const fields = sentence.slice(1).split("*", 1)[0].split(",");
    // The first two letters name the talker.
    const read = readers[fields[0].slice(2)];
    if (read) yield read(fields);
  }
}

function position(fields: string[], at: number): Pick<NmeaNews, "la" | "lo"> {
  const la = nmeaDegrees(number(fields[at]), fields[at + 1]);
  const lo = nmeaDegrees(number(fields[at + 2]), fields[at + 3]);
  return Number.isFinite(la) && Number.isFinite(lo) ? { la, lo } : {};
}

const readers: Record<string, (fields: string[]) => NmeaNews> = {
  GGA: (fields) => ({ ...position(fields, 2), fix: number(fields[6]) || 0, sats: known(number(fields[7])) }),
  GLL: (fields) => position(fields, 1),
  RMC: (fields) => ({
    ...position(fields, 3),
    spd: known(number(fields[7]) * KMH_PER_KNOT),
    hdg: known(number(fields[8])),
  }),
  VTG: (fields) => ({ spd: known(number(fields[7])) }),
  MTW: (fields) => ({ temp: known(number(fields[1])) }),
  DBT(fields) {
    const metres = [
      number(fields[3]),
      number(fields[5]) * METRES_PER_FATHOM,
      number(fields[1]) * METRES_PER_FOOT,
    ].find(Number.isFinite);
    return { depth: metres !== undefined && metres > 0 ? metres : undefined };
  },
};
