/** Counts what the shell sends, and says what is missing while the sonar's picture doesn't come. */

import { steadyNow } from "../base/clock";
import { byId, setHidden, setText } from "../base/dom";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { texts } from "../texts";
import { takeDownscan } from "./downscan";
import { COLUMN, DOWNSCAN, type LivePacket, RAW_DOWNSCAN, SONAR } from "./feed";

/** A boat that has sent only its downscan for so long has no other sonar, in ms. */
const PATIENCE = 3000;
const REFRESH = 1000;
const FRESH = 3000;

/** Counts since the start of the app, and when each kind last came, by `steadyNow`; 0 for never. */
export class PacketStats {
  c = { main: 0, ds: 0, nmea: 0, raw: 0 };
  t = { main: 0, ds: 0, nmea: 0 };
  dsT0 = 0;
  /** Packets of the boat's own sonar, and downscan columns that were taken for it. */
  nat = 0;
  promoted = 0;

  /** A downscan column that is taken for the sonar's gets the other kind in place. */
  count(packet: LivePacket, now: number): void {
    if (packet[0] === SONAR || packet[0] === COLUMN) this.nat++;
    if (packet[0] === DOWNSCAN) {
      this.dsT0 ||= now;
      if (!this.nat && now - this.dsT0 > PATIENCE) {
        packet[0] = COLUMN;
        this.promoted++;
      }
    }
    const [kind] = packet;
    if (kind === RAW_DOWNSCAN) {
      this.c.raw++;
      return;
    }
    const name = kind === SONAR || kind === COLUMN ? "main" : kind === DOWNSCAN ? "ds" : "nmea";
    this.c[name]++;
    this.t[name] = now;
  }
}

const stats = new PacketStats();

export function setUpPacketStats(): void {
  setInterval(showDiagnosis, REFRESH);
}

export function countPackets(packets: readonly LivePacket[]): void {
  const now = steadyNow();
  for (const packet of packets) if (Array.isArray(packet)) countOne(packet, now);
}

/** A downscan column that is taken for the sonar's is also shown in the downscan's view. */
function countOne(packet: LivePacket, now: number): void {
  const { promoted } = stats;
  stats.count(packet, now);
  if (stats.promoted > promoted) takeDownscan(packet[2], packet[1]);
}

function showDiagnosis(): void {
  const line = byId("lvDiag");
  const now = steadyNow();
  const flows = Live.sim || (stats.c.main > 0 && now - stats.t.main < FRESH);
  setHidden(line, !Live.on || flows);
  if (!line.hidden) setText(line, diagnosisOf(stats, now));
}

export function diagnosisOf({ c, t, promoted }: PacketStats, now: number): string {
  const { st, _hb, _sonN } = Auto;
  const { on, off } = texts.boat;
  const { inWater, ashore, outOfWater } = texts.live.downscan;
  const age = c.main ? ` (${Math.round((now - t.main) / 1000)}s)` : "";
  const parts = [
    __BUILD__,
    `sonar: ${st ? (st.sonar ? on : off) : "?"}`,
    st ? (st.water ? inWater : ashore) : "?",
    `echo: ${c.main}${age}`,
    `downscan: ${c.ds}`,
    `NMEA: ${c.nmea}`,
    `hb: ${_hb || "-"}`,
    `05 01 x${_sonN}`,
    promoted ? "ds->echo" : "",
  ];
  const dry = st && !st.sonar && !st.water ? `\n${outOfWater}` : "";
  return parts.filter(Boolean).join(" · ") + dry;
}
