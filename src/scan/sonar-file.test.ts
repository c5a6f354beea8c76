/*
 * Checks how sonar text becomes pings: each line is a time followed by amplitudes, which are
 * stored as bytes through the `companded` table. Most tests parse a whole text with `read` and
 * look at the times, bytes and scale, or at the error. The last one feeds the same bytes to
 * `SonarReader` piece by piece.
 */
import { expect, test } from "vitest";
import { texts } from "../texts";
import { companded, parseSonar, SonarReader } from "./sonar-file";

const messages = texts.scan.errors;
const bytes = (text: string) => new TextEncoder().encode(text);
/** Four good pings: a file needs one more. */
const rest = "\n1,0,0,0,0,0,0".repeat(4);
const read = (text: string) => parseSonar(bytes(text), messages);

// An empty cell counts as 0, and a fraction is cut off, so 12.97 gives 12 and .5 gives 0. In "1p,"
// the letter ends the 1 and the comma ends an empty cell, hence the extra 0.
test.each([
  ["plain numbers", "9,0,7,42,160,1600,900", [0, 7, 42, 160, 1600, 900]],
  ["a comma at the end", "9,1,22,333,1444,5,", [1, 22, 333, 1444, 5, 0]],
  ["empty cells, fractions, zeros in front", "9,,12.97,.5,007,0000012,6\r", [0, 12, 0, 7, 12, 6]],
  ["other bytes end a number", "9,1 2;3x4:5\t6", [1, 2, 3, 4, 5, 6]],
  ["letters that look like digits to the fast path", "9,1p,2,3,4,1234P5,6", [1, 0, 2, 3, 4, 1234, 5, 6]],
  ["a time with a line end of its own", "9\r,1,2,3,4,5,6", [1, 2, 3, 4, 5, 6]],
])("%s", (_, line, amplitudes) => {
  const { t, a, bin, max } = read(line + rest);
  expect([...t]).toEqual([9, 1, 1, 1, 1]);
  expect([...a[0]]).toEqual(amplitudes.map((amplitude) => companded[amplitude]));
  // An amplitude of exactly 1600 still belongs to the coarse scale; 1601 is the first that changes
  // it.
  expect([bin, max]).toEqual([0.02738, 1600]);
});

// The ping with time 8 is dropped, yet its 1601 still decides the scale. Amplitudes above 4096 are
// kept as 4096.
test.each([
  ["above 1600", "9,0,0,0,0,0,1601,0,0,0", 1601],
  ["in a line's last cell", "9,0,0,0,0,0,1601", 1601],
  ["in a ping that is too short to keep", `8,1601\n9,0,0,0,0,0,5`, 5],
  ["beyond full scale", "9,0,0,0,0,0,5000,0,0,0", 4096],
  ["of many digits", `9,0,0,0,0,0,${"9".repeat(400)},0,0,0`, 4096],
])("one amplitude %s makes the whole file a fine one", (_, line, kept) => {
  const { a, bin, max, dec } = read(line + rest);
  expect([bin, max]).toEqual([0.010407008, 4096]);
  expect(a[0][5]).toBe(companded[kept]);
  // A byte can't hold each amplitude exactly, so decoding only has to come close.
  expect(Math.abs(dec[a[0][5]] - kept)).toBeLessThan(17);
});

// The faulty pings are dropped, which leaves the four of `rest`, one too few. Five amplitudes are
// too short for a ping, six are enough.
test.each([
  ["nothing", ""],
  ["four pings", rest],
  ["a short ping", `9,1,2,3,4,5${rest}`],
  ["a time with a sign", `-9,1,2,3,4,5,6${rest}`],
  ["a time with a fraction", `9.5,1,2,3,4,5,6${rest}`],
  ["no time", `0,1,2,3,4,5,6\n,1,2,3,4,5,6${rest}`],
  ["a time beyond all numbers", `${"9".repeat(400)},1,2,3,4,5,6${rest}`],
  ["one endless line", "1,".repeat(5e6)],
  ["one endless number", `1,${"1".repeat(1e7)}`],
])("%s is no recording", (_, text) => {
  expect(() => read(text)).toThrow(messages.sonar);
});

test("empty samples take more space than the block has at first", () => {
  // 7 and 5000 empty cells make 5001 samples. The values at both ends show that nothing is lost
  // while the space grows.
  const { a } = read(`1,7${",".repeat(5000)}\n2,8${",".repeat(9000)}9${rest}`);
  expect(a.slice(0, 2).map((ping) => [ping.length, ping[0]])).toEqual([
    [5001, companded[7]],
    [9001, companded[8]],
  ]);
  expect(a[1][9000]).toBe(companded[9]);
});

// Small parts cut through numbers and line ends, so the reader must carry its state over. The last
// line has no line end: `end` has to finish that ping.
test.each([1, 4, 17, 60])("arriving in parts of %i bytes it's the same recording", (size) => {
  const file = bytes(`9,0,7,42,160,1601,900\r\n\n8,1,2${rest}\n7,1,2,3,4,5,1234`);
  const reader = new SonarReader();
  for (let at = 0; at < file.length; at += size) reader.take(file.subarray(at, at + size));
  expect(reader.end(messages)).toEqual(parseSonar(file, messages));
});
