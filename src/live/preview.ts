/** While the boat is connected, its live feed fills the figures: position, depth, water temperature and speed. */

import { Live } from "../app/objects";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { Sim } from "../boat/simulator/sim";
import { DepthGate } from "./depth-gate";
import type { FixReport, LivePacket } from "./feed";
import { readNmea } from "./nmea";

/** A stop ends a measurement; the figures are back after this time. */
const AGAIN = 600;
const NMEA = 0;

const gate = new DepthGate();

export function setUpLivePreview(): void {
  Live.start.perform(start);
  Live.stop.perform(stop);
  Live.stop.also(() => void setTimeout(() => Auto.connected && start(), AGAIN));
  Live.fix.perform(fix);
  Live.batch.perform(batch);
}

/** Without a live source nothing would come. */
function start(): void {
  if (Live.on || !(window.AndroidLive || Sim.on)) return;
  Object.assign(Live, { on: true, preview: true, sim: Sim.on, last: { la: Number.NaN, lo: Number.NaN } });
  attempt("live: start", () => window.AndroidLive?.start?.());
}

async function stop(): Promise<void> {
  if (!Live.on) return;
  Object.assign(Live, { on: false, preview: false });
  attempt("live: stop", () => window.AndroidLive?.stop?.());
}

function fix({ lat, lon, depth, temp, speed, heading }: FixReport): void {
  if (!Live.on) return;
  take({ la: lat, lo: lon, d: depth, temp, spd: speed, hdg: heading });
  moveBoat();
}

/** One bad packet ends only itself. */
function batch(packets: LivePacket[]): void {
  if (!Live.on) return;
  for (const packet of packets) attempt("live: packet", () => packet[0] === NMEA && nmea(packet[2]));
}

function nmea(text: string): void {
  for (const { depth, ...news } of readNmea(text)) {
    take(news);
    if (depth !== undefined && gate.accepts(depth)) take({ d: depth });
  }
  moveBoat();
}

/** What isn't known leaves the figure as it was. */
function take(news: Partial<NonNullable<typeof Live.last>>): void {
  const known = Object.entries(news).filter(([, value]) => Number.isFinite(value));
  Object.assign(Live.last ?? {}, Object.fromEntries(known));
}

function moveBoat(): void {
  const { last } = Live;
  if (Auto.active && last && Number.isFinite(last.la + last.lo)) Auto.setBoat(last.la, last.lo, "nmea");
}
