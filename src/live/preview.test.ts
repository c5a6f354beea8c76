/*
 * Checks the way from NMEA text to the live figures: first the parser, then the gate that refuses
 * sudden depths, then both behind the handlers of Live. The parser and gate tests need no setup,
 * and each gate test makes its own gate. The last test works on the shared Live and Auto objects,
 * so its order counts: the handlers are set up first, then a start without a source, then one with
 * it.
 */
import { expect, test, vi } from "vitest";
import { Live } from "../app/objects";
import { Auto } from "../boat/auto";
import { DepthGate } from "./depth-gate";
import { nmeaDegrees, readNmea } from "./nmea";
import { setUpLivePreview } from "./preview";

test.each([
  [
    "any talker, a wrong checksum",
    "$GNGGA,1,4807.038,N,01131.000,E,1,08,0.9,5,M*00",
    { la: 48.1173, lo: 11.51667, fix: 1, sats: 8 },
  ],
  ["south and west", "$GPGLL,3356.0,S,01825.0,W", { la: -33.93333, lo: -18.41667 }],
  ["knots become km/h", "$GPRMC,1,A,4807.038,N,01131.0,E,10,90.5", { spd: 18.52, hdg: 90.5 }],
  ["metres first", "$SDDBT,10,f,3.2,M,2.0,F*11", { depth: 3.2 }],
  ["else fathoms", "$SDDBT,10,f,,M,2.0,F", { depth: 3.6576 }],
  ["else feet", "$SDDBT,10,f,,M,,F", { depth: 3.048 }],
  ["no depth is none", "$SDDBT,,f,0,M,,F", { depth: undefined }],
  ["temperature", "noise\r\n$YXMTW,18.4,C\r\n", { temp: 18.4 }],
])("NMEA: %s", (_, text, expected) => {
  const [news] = readNmea(text);
  // Rounds to five decimals, but leaves undefined as it is, so that a missing depth can be told
  // from 0.
  const rounded = Object.entries(news).map(([name, value]) => [name, value && Math.round(value * 1e5) / 1e5]);
  expect(Object.fromEntries(rounded)).toMatchObject(expected);
});

test("position 0 means that nobody knows", () => {
  expect([nmeaDegrees(0, "N"), nmeaDegrees(Number.NaN)]).toEqual([Number.NaN, Number.NaN]);
});

test("a single false depth is refused, a new bottom is taken with its third", () => {
  const gate = new DepthGate();
  // The 3 after the first 8 ends that attempt, so the count starts anew; 8, 8.1 and 8 then agree,
  // and the last is taken.
  expect([3, 3.1, 3, 8, 3, 8, 8.1, 8].map((depth) => gate.accepts(depth))).toEqual([
    true,
    true,
    true,
    false,
    true,
    false,
    false,
    true,
  ]);
});

test("the sonar's picture vouches for a depth", () => {
  const gate = new DepthGate();
  for (const depth of [3, 3, 3, 3]) gate.accepts(depth);
  // The second figure is the bottom in the picture: 9 m beside 9.2 m is taken at once, 9 m beside
  // 12 m is not.
  expect([gate.accepts(9, 9.2), gate.accepts(9, 12)]).toEqual([true, false]);
});

test("the shell's packets fill the figures while the preview runs; a bad one ends only itself", () => {
  const setBoat = vi.fn();
  Auto.setBoat.perform(setBoat);
  Auto.active = true;
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.stubGlobal("window", {});
  setUpLivePreview();
  const depth = (metres: number) =>
    [0, 0, `$SDDBT,,f,${metres},M,,F\n$YXMTW,15.4,C`] as [number, number, string];

  Live.start(true);
  Live.batch([depth(3)]);
  expect(Live.on).toBe(false);

  vi.stubGlobal("window", { AndroidLive: {} });
  Live.start(true);
  // Reading the null packet throws inside its own attempt, so the depth and position after it
  // still arrive. The last packet isn't of the NMEA kind and is passed over.
  Live.batch([[0, 0, null as never], depth(3), [0, 0, "$GPGLL,4807.038,N,01131.0,E"], [1, 0, "AAAA"]]);
  expect(Live.last).toMatchObject({ d: 3, temp: 15.4, la: expect.closeTo(48.1173) });
  expect(setBoat).toHaveBeenLastCalledWith(expect.closeTo(48.1173), expect.closeTo(11.51667), "nmea");
  // A fix doesn't pass the gate, so 50 m replaces 3 m at once. NaN and absent values are filtered
  // out, which keeps the temperature and adds no speed.
  Live.fix({ depth: 50, speed: Number.NaN });
  expect(Live.last).toMatchObject({ d: 50, temp: 15.4 });
  expect(Live.last).not.toHaveProperty("spd");
});
