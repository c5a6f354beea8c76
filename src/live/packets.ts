/** Passes each packet of the boat's sonar and position, as the shell sends them, to its reader. */

import { attempt } from "../base/guard";
import { Live } from "../boat/live";
import { keepRawDownscan, takeDownscan } from "./downscan";
import { COLUMN, DOWNSCAN, type LivePacket, NMEA, RAW_DOWNSCAN } from "./feed";
import { takeNmea } from "./intake";
import { countPackets } from "./packet-stats";
import { takeColumn, takePingFrame } from "./pings";

/** Published as `QLMLive.batch`. A bad packet doesn't stop the others. */
export function takePackets(packets: LivePacket[]): void {
  if (!Live.on || !Array.isArray(packets)) return;
  countPackets(packets);
  for (const packet of packets) {
    attempt("live: packet", () => {
      const [kind, time, content] = packet;
      const t = time > 0 && Number.isFinite(time) ? time : Date.now();
      if (kind === NMEA) takeNmea(content, t);
      else if (kind === COLUMN) takeColumn(content, t);
      else if (kind === DOWNSCAN) takeDownscan(content, t);
      else if (kind === RAW_DOWNSCAN) keepRawDownscan(content, t);
      else takePingFrame(content, t);
    });
  }
}
