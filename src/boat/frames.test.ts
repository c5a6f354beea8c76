/*
 * Builds frames and holds them against fixed hex texts, then goes the other way: received bytes
 * pass through `Deframer`, and a status payload through `readStatus`. The hex helpers `bytesOf`
 * and `toHex` turn one form into the other, so an expected frame can be read byte by byte.
 */
import { expect, test } from "vitest";
import { Deframer } from "./deframer";
import {
  BoatCmd,
  beamFrame,
  boatStartFrames,
  Command,
  cmdFrame,
  crc16,
  makeBoatFrame,
  routeFrames,
  toHex,
} from "./frames";
import { readStatus } from "./status";

const bytesOf = (hex: string) => Uint8Array.from(hex.match(/../g) ?? [], (byte) => Number.parseInt(byte, 16));

test("the checksum is the one that the boat computes", () => {
  // 0x4b37 is the well-known check value of CRC-16/MODBUS for these nine digits.
  expect(crc16(new TextEncoder().encode("123456789"))).toBe(0x4b37);
});

test.each([
  ["status request", makeBoatFrame(Command.status), "16ab0034ef"],
  ["home point query", makeBoatFrame(Command.home), "16ad0094ec"],
  ["autopilot on", cmdFrame(BoatCmd.AUTOPILOT, true), "16ac020201f32d"],
  ["way home ended", cmdFrame(BoatCmd.HOME, false), "16ac020b0063ea"],
  ["an unknown beam is the wide one", beamFrame(33), "160b0104fd75"],
  ["an empty route", routeFrames([])[0], "16b0020101932a"],
])("frame: %s", (_, frame, hex) => {
  expect(toHex(frame)).toBe(hex);
});

test("every start frame is a valid one", () => {
  expect(boatStartFrames).toHaveLength(21);
  for (const hex of boatStartFrames) {
    const bytes = bytesOf(hex);
    // Only the command and the payload are taken over, so a wrong length or checksum in a listed
    // frame shows as a different text.
    expect(toHex(makeBoatFrame(bytes[1], bytes.slice(3, -2)))).toBe(hex);
  }
});

test("a route goes in frames of 27 points, longitude first", () => {
  const frames = routeFrames(
    Array.from({ length: 28 }, (_, i) => ({ lat: 48, lon: i, action: i === 27 ? 4 : 0 })),
  );
  // A point takes 9 bytes: 27 × 9 + 2 for count and number + 5 of overhead = 250, and 9 + 2 + 5 =
  // 16.
  expect(frames.map(({ length }) => length)).toEqual([250, 16]);
  expect([...frames[1].slice(3, 5)]).toEqual([2, 2]);
  const point = new DataView(frames[1].buffer, 5);
  expect([point.getFloat32(0, true), point.getFloat32(4, true), point.getUint8(8)]).toEqual([27, 48, 4]);
});

test.each([
  ["whole", [["junk", "16ab0034ef", "16b401070000"]]],
  ["split anywhere", [["16"], ["ab"], ["0034ef16b4"], ["01070000"]]],
])("received bytes become frames: %s", (_, deliveries) => {
  const deframer = new Deframer();
  const frames = deliveries.flatMap((texts) =>
    deframer.take(bytesOf(texts.map((text) => (text === "junk" ? "00ff" : text)).join(""))),
  );
  expect(frames.map(({ command, payload }) => [command, ...payload])).toEqual([[0xab], [0xb4, 7]]);
});

test("a cleared deframer forgets the half frame of the old link", () => {
  const deframer = new Deframer();
  deframer.take(bytesOf("16b402"));
  deframer.clear();
  // Without `clear`, 0101 and aaaa would be just the payload and checksum that the half frame
  // still lacks.
  expect(deframer.take(bytesOf("0101aaaa16ab0034ef"))).toHaveLength(1);
});

test("the status: flags, batteries, position, and what only long frames have", () => {
  const payload = new Uint8Array(27);
  payload.set([0x42, 0x11, 0x28, 0x0a, 80, 55]);
  const view = new DataView(payload.buffer);
  view.setFloat32(6, 17.5, true);
  view.setFloat32(10, 48.25, true);
  payload[14] = 45;
  payload[17] = 12;
  payload[22] = 9;
  payload[23] = 77;
  const { st, bat, lat, lon } = readStatus(payload);
  expect([lat, lon, bat.boat, bat.ctl]).toEqual([48.25, 17.5, 80, 55]);
  expect(st).toMatchObject({
    water: true,
    sonar: true,
    leds: true,
    home: true,
    L: true,
    R: false,
    paused: true,
  });
  expect([st.emerg, st.gps, st.hdg, st.hdop, st.conn, Math.round(st.wt * 10)]).toEqual([
    1, 2, 90, 1.2, 5, 154,
  ]);
  // The cut takes only three bytes that are zero here, so the length decides what is missing, not
  // a value. `toEqual` counts NaN as equal to NaN.
  const short = readStatus(payload.slice(0, 24)).st;
  expect([short.gps, short.conn, short.hdg]).toEqual([null, null, Number.NaN]);
});
