/**
 * Every ping of the live sonar, from its packet to its column in the picture. The order of the steps matters: the column
 * takes the depth that this ping itself may have brought.
 */

import { app } from "../app/state";
import { byId } from "../base/dom";
import { Auto } from "../boat/auto";
import { type EchoColumn, Live, liveDepth } from "../boat/live";
import { QLMBeep } from "../boat/tones";
import { hardnessRange } from "../echo/columns";
import { echoHardness } from "../scan/attributes";
import { ColumnMaker, echoBottom, type Ping, rangeOf, sampleAt } from "./column";
import { DepthWindow } from "./depth-window";
import { showColumn, showMarks } from "./echogram";
import { RAW_SAMPLE_M } from "./feed";
import { fishMark, fishOk } from "./fish";
import { FishFinder, type FishRun } from "./fish-finder";
import { HardnessRange } from "./hardness";
import { noNmeaFallback } from "./intake";
import { measurementBegins } from "./news";
import { decodeColumn, decodeFrame } from "./raw-frame";
import { echoSettings } from "./settings";
import { beginSonar, sonRec } from "./sonar-recording";

const MOST_COLUMNS = 5000;
/** Columns on the picture, as long as it has no size. */
const USUAL_WIDTH = 600;

const maker = new ColumnMaker();
const depths = new DepthWindow();
const hardness = new HardnessRange();
const finder = new FishFinder(fishFound);
/** The beam of the last column, 0 before the first. */
let beam = 0;

export function setUpPings(): void {
  measurementBegins.also(() => {
    Object.assign(Live, { hist: [], eoff: 0 });
    maker.begin();
    depths.begin();
    Live.echoMaxD = depths.metres;
    finder.begin();
    beginSonar();
  });
}

/** The hardness at both ends of the colour scale. */
export const hRange = () => hardness.at(Date.now(), () => app.grid && hardnessRange(app.grid));

/** A packet that can't be read is left out. */
function decodePing(decode: (base64: string) => Ping | null, content: string, t: number): void {
  const ping = Live.on ? decode(content) : null;
  if (ping) takePing(ping, t);
}

export const takePingFrame = (frame: string, t: number) => decodePing(decodeFrame, frame, t);
export const takeColumn = (column: string, t: number) => decodePing(decodeColumn, column, t);

export function takePing(ping: Ping, time?: number): void {
  const t = time || Date.now();
  sonRec(ping, t);
  const depth = liveDepth();
  if (depth > 0) {
    const { width } = byId<HTMLCanvasElement>("lvEcho");
    Live.echoMaxD = depths.update(depth, width || USUAL_WIDTH);
  }
  const fv = maker.make(ping, depth, Auto.beam);
  const maxD = rangeOf(ping.length);
  const bottom = echoBottom(fv, maxD);
  if (bottom > 0) {
    Live.ebd = bottom;
    Live.ebdT = Date.now();
  }
  noNmeaFallback(t);

  const d = liveDepth();
  const hard = d > 0 ? echoHardness(ping, sampleAt(d), RAW_SAMPLE_M) : Number.NaN;
  hardness.add(hard);
  const { la, lo } = Live.last ?? {};
  const turned = beam !== 0 && beam !== Auto.beam;
  beam = Auto.beam;
  const column: EchoColumn = { fv, maxD, t, la, lo, d, bd: Live.ebd, hard, beam: turned ? beam : 0 };
  depths.add(t, d, Live.ebd);
  Live.hist.push(column);
  if (Live.hist.length > MOST_COLUMNS) Live.hist.shift();
  showColumn();
  lookForFish(column);
}

/** Call it with each column once that is in the history. */
export const lookForFish = (column: EchoColumn) => finder.add(column);

/** Marks every fish: the settings decide only whether it is shown and heard. */
export function fishFound(run: FishRun): void {
  const column = run.cols[run.cols.length >> 1];
  column.fish = fishMark(run, Live.last?.spd ?? 0, Auto.beam);
  if (echoSettings.snd && echoSettings.fish && fishOk(column.fish.sz)) QLMBeep.fish();
  showMarks(column);
}
