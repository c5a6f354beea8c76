/*
 * Feeds short texts to the line splitter and to both readers of depth samples, and compares the
 * rows or errors that come out. The byte reader gets its text through `bytes`, while the reader of
 * named columns takes a string. Every refusal is matched against the app's own message, so a
 * different error fails the test.
 */
import { expect, test } from "vitest";
import { texts } from "../texts";
import { parseBath, parseScanDataCsv } from "./bathymetry";
import { eachLineSpan } from "./lines";

const messages = texts.scan.errors;
const bytes = (text: string) => new TextEncoder().encode(text);
const none = Number.NaN;

test("lines are the same with any line end and mark, and never empty", () => {
  const linesOf = (text: string) => {
    const lines: string[] = [];
    const all = bytes(text);
    eachLineSpan(all, (from, to) => lines.push(new TextDecoder().decode(all.subarray(from, to))));
    return lines;
  };
  expect(linesOf("a,1\n\nš,2\n")).toEqual(["a,1", "š,2"]);
  expect(linesOf("\ufeffa,1\r\n\r\nš,2\r")).toEqual(["a,1", "š,2"]);
  expect(linesOf("")).toEqual([]);
});

/** Four good lines: a file needs one more. */
const rest = [1, 2, 3, 4].map((t) => `48,17,2,${t}`).join("\n");

test.each([
  ["time in the fourth cell", "48.5,17.25,2.5,9", { t: 9, d: 2.5, la: 48.5, lo: 17.25, temp: none }],
  ["temperature before it", "48.5,17.25,2.5,18.1,9", { t: 9, d: 2.5, la: 48.5, lo: 17.25, temp: 18.1 }],
  ["a cell too many", "48.5,17.25,2.5,18.1,9,7", { t: 9, d: 2.5, la: 48.5, lo: 17.25, temp: 18.1 }],
  ["no position", "0,0.0,2.5,,9", { t: 9, d: 2.5, la: none, lo: none, temp: 0 }],
  [
    "as a computer writes numbers",
    " -48.12345678901234567 ,+1.7e1,.3,0.1,9.\r",
    { t: 9, d: 0.3, la: Number("-48.12345678901234567"), lo: 17, temp: 0.1 },
  ],
])("depths: %s", (_, line, row) => {
  // The four lines of `rest` have the times 1 to 4 and the tested one 9, so after sorting it is
  // row 4. The header is no row, since its cells aren't numbers.
  expect(parseBath(bytes(`latitude,longitude,depth,time\n${line}\n${rest}`), messages)[4]).toEqual(row);
});

// Five rows are needed. In the third text only the four of `rest` count: the others have a cell
// that isn't a plain number, or just three cells.
test.each([
  ["nothing", ""],
  ["too few lines", rest],
  ["numbers of another kind", `${rest}\n48,17,0x10,5\n48,17,Infinity,5\n48,17,2,5,x\n48,17,2`],
  ["one endless line", "1".repeat(1e7)],
  ["one endless row", "1,".repeat(5e6)],
])("depths: %s is refused", (_, text) => {
  expect(() => parseBath(bytes(text), messages)).toThrow(messages.bathymetry);
});

// The two samples at time 4 keep the order of their lines, 2 before 4, because the sort is stable.
test("depths come in the order of their times", () => {
  const rows = parseBath(bytes("1,1,1,5\n1,1,2,4\n1,1,3,3\n1,1,4,4\n1,1,5,1"), messages);
  expect(rows.map(({ d }) => d)).toEqual([5, 3, 2, 4, 1]);
});

test("an export with named columns", () => {
  // The first of two `depth` columns counts. An empty time is read as 0 and an empty temperature
  // too, but an empty position becomes NaN; a line without a readable time or depth is dropped.
  const text = [
    "\ufeff Time,note,LONGTITUDE , latitude,depth,temperature,depth",
    "3000,,17.1,48.1,2.5,18,9",
    "2000,,,,2.4,",
    "1000,,17,48",
    ",x,17,48,2.3,17,9",
    "x,,17,48,2.3,17,9",
  ].join("\r\n");
  expect(parseScanDataCsv(text, messages)).toEqual([
    { t: 0, d: 2.3, la: 48, lo: 17, temp: 17 },
    { t: 2000, d: 2.4, la: none, lo: none, temp: 0 },
    { t: 3000, d: 2.5, la: 48.1, lo: 17.1, temp: 18 },
  ]);
  expect(() => parseScanDataCsv("latitude,longitude,time\n48,17,1", messages)).toThrow(messages.columns);
  expect(() => parseScanDataCsv("", messages)).toThrow(messages.columns);
});
