import { expect, test } from "vitest";
import { Auto } from "../boat/auto";
import type { LivePacket } from "./feed";
import { diagnosisOf, PacketStats } from "./packet-stats";

const kinds = (packets: [t: number, kind: number][]) => {
  const stats = new PacketStats();
  return packets.map(([t, kind]) => {
    const packet: LivePacket = [kind, 0, ""];
    stats.count(packet, 1_000_000 + t);
    return packet[0];
  });
};

test.each<[string, [number, number][], number[]]>([
  [
    "a boat without a sonar of its own shows its downscan",
    [
      [0, 3],
      [3000, 3],
      [3001, 3],
    ],
    [3, 3, 2],
  ],
  [
    "one ping of its own is enough",
    [
      [0, 3],
      [10, 1],
      [9000, 3],
    ],
    [3, 1, 3],
  ],
  [
    "NMEA says nothing of it",
    [
      [0, 0],
      [0, 3],
      [4000, 3],
    ],
    [0, 3, 2],
  ],
])("%s", (_, packets, expected) => {
  expect(kinds(packets)).toEqual(expected);
});

test("the diagnosis says what is missing", () => {
  const stats = new PacketStats();
  stats.count([1, 0, ""], 10_000);
  stats.count([9, 0, ""], 10_000);
  stats.count([4, 0, ""], 10_000);
  Auto.st = null;
  expect(diagnosisOf(stats, 14_600)).toMatch(
    /· sonar: \? · \? · echo: 1 \(5s\) · downscan: 0 · NMEA: 1 · hb: - · 05 01 x0$/,
  );
});
