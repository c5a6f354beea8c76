/*
 * Feeds made-up pings to the recorder and checks both ways out: the rows in memory, through
 * `sonObj`, and the text lines, through `takeSonarText`. The recorder and `Live` are shared by all
 * tests, so both are reset before each. Taking the text empties it, so the order of calls within a
 * test matters.
 */
import { beforeEach, expect, test } from "vitest";
import { Live } from "../boat/live";
import { readPings } from "../scan/pings";
import { companded, FINE, parseSonar } from "../scan/sonar-file";
import { texts } from "../texts";
import { beginSonar, continueSonar, sonObj, sonRec, takeSonarText } from "./sonar-recording";

const START = 1_750_000_000_000;
const BIN = FINE.bin;
/** A ping of 22.5 m with the bottom at 3 m, and something stronger far below. */
const ping = new Float32Array(2000);
for (let i = 0; i < 20; i++) ping[273 + i] = 500 - 20 * i;
// Too deep to be recorded, yet it sets the scale, because the peak is sought in the whole ping:
// the bottom's 500 becomes 500 / 1500 of full scale.
ping[1900] = 1500;

const record = (...times: number[]) => {
  for (const t of times) sonRec(ping, START + t);
};
const read = async (file: Blob | null) =>
  parseSonar(new Uint8Array(await file!.arrayBuffer()), texts.scan.errors, FINE);

beforeEach(() => {
  Object.assign(Live, { on: true, preview: false, last: { la: 48, lo: 17, d: 3 } });
  beginSonar();
});

test("a recording reaches a little below the bottom, and its text reads back as it is in the memory", async () => {
  record(0, 140, 280, 420, 560.4);
  expect(sonObj()).toBeNull();
  record(701);
  const log = await readPings(sonObj()!);
  expect(log.a[0]).toHaveLength(528);
  expect(log.a[0].indexOf(Math.max(...log.a[0])) * BIN).toBeCloseTo(3, 1);
  expect(Math.max(...log.a[0])).toBe(companded[Math.round((500 / 1500) * 4096)]);
  expect(await read(takeSonarText())).toEqual(log);
  expect(takeSonarText()).toBeNull();
  record(841);
  expect(await takeSonarText()?.text()).toMatch(/^1750000000841,.*\n$/);
});

const written = async () =>
  (await takeSonarText()!.text())
    .trim()
    .split("\n")
    .map((line) => Number(line.split(",")[0]) - START);

// The interval of 140 ms counts from the last ping that was due: 139 is too soon after 0, and 280
// after 150.
test("pings that come too soon are left out", async () => {
  record(0, 100, 139, 150, 280, 300);
  expect(await written()).toEqual([0, 150, 300]);
});

// The second ping comes 1000 ms later, so the interval can't be what drops it.
test("nothing is recorded in a preview, nor where there is hardly any water", () => {
  sonRec(new Uint16Array(17), START);
  Live.preview = true;
  record(1000);
  expect(takeSonarText()).toBeNull();
});

// Six earlier rows and two new ones make 8. The ping at 5000 was recorded before the earlier ones
// were put in front, so its row end has to be shifted by their size.
test("an earlier recording comes first, and isn't written again", async () => {
  record(0, 200, 400, 600, 800, 1000);
  const earlier = sonObj()!;
  beginSonar();
  record(5000);
  continueSonar(earlier);
  record(5200);
  const { t, a } = await readPings(sonObj()!);
  expect([...t]).toEqual([...earlier.t, START + 5000, START + 5200]);
  expect(a).toEqual(new Array(8).fill(a[0]));
  expect((await takeSonarText()!.text()).match(/\n/g)).toHaveLength(2);
});
