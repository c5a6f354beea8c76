/** What the live feed brings: positions with their figures, and the sonar's raw pings. */

/** Length of a raw ping's sample in metres, and the sample that lies at the surface. */
export const RAW_SAMPLE_M = 0.011318;
export const RAW_SAMPLE_OFFSET = 8.4;

/** Degrees, metres, °C and km/h; unknown values are missing. */
export interface FixReport {
  lat?: number;
  lon?: number;
  depth?: number;
  temp?: number;
  speed?: number;
  heading?: number;
  sats?: number;
  /** Quality of the position, 0 for none. */
  fix?: number;
}

/** Kind, time in epoch ms and content: text for NMEA, base64 for the others, which are the sonar's. */
export type LivePacket = [kind: number, t: number, content: string];
export const [NMEA, SONAR, COLUMN, DOWNSCAN, RAW_DOWNSCAN] = [0, 1, 2, 3, 4];
