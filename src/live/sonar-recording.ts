/**
 * The sonar of the running recording: a row of bytes for each ping, down to a little below the bottom, as in a scan. Only the
 * pings since the last save are also kept as text: after three hours there are 77,000 rows.
 */

import { Live, liveDepth } from "../boat/live";
import { cutLog, readPings } from "../scan/pings";
import type { SonarLog } from "../scan/records";
import { companded, decoded, FINE } from "../scan/sonar-file";
import { RAW_SAMPLE_M, RAW_SAMPLE_OFFSET } from "./feed";
import { recordedAt } from "./recording-clock";
import { FEWEST_PINGS } from "./recording-store";

/** Pings are this far apart at least, in ms. */
const INTERVAL = 140;
const FEWEST_BINS = 10;
/** Pings that are converted back to text before other work of the page gets its turn. */
const PINGS_AT_ONCE = 500;
/** The strongest echo is full scale; its measure fades with each ping. */
const PEAK_DECAY = 0.995;
const SAMPLES_PER_BIN = FINE.bin / RAW_SAMPLE_M;

/** The newest rows are packed into a block of this size; a full block becomes a `Blob`, which the browser may keep on disk. */
const BLOCK = 1 << 20;
/** Most characters of a time with its comma, and of a level with its comma or line break. */
const TIME_CHARACTERS = 21;
const LEVEL_CHARACTERS = 5;

const COMMA = 44;
const LINE_FEED = 10;
const ZERO = 48;

class Recording {
  times: number[] = [];
  /** Where each row ends, counted over all blocks. */
  ends: number[] = [];
  full: Blob[] = [];
  block = new Uint8Array(0);
  used = 0;
  /** Time of the last ping that was due. */
  last = Number.NEGATIVE_INFINITY;
  peak = 0;
}

let recording = new Recording();
/** What isn't saved yet, in the form of the file. */
let text = new Uint8Array(BLOCK);
let textEnd = 0;

export function beginSonar(): void {
  recording = new Recording();
  textEnd = 0;
}

/** Records a ping, if one is due. */
export function sonRec(samples: Float32Array | Uint16Array, t: number): void {
  if (!Live.recording) return;
  const moment = recordedAt(t);
  if (moment - recording.last < INTERVAL) return;
  recording.last = moment;
  const range = (samples.length - RAW_SAMPLE_OFFSET) * RAW_SAMPLE_M;
  const depth = liveDepth();
  const limit = Number.isNaN(depth) ? range : Math.min(range, 1.5 * depth + 1);
  const bins = Math.floor(limit / FINE.bin);
  if (bins >= FEWEST_BINS) write(samples, moment, bins);
}

function write(samples: Float32Array | Uint16Array, t: number, bins: number): void {
  let strongest = 0;
  for (let i = 0; i < samples.length; i++) if (samples[i] > strongest) strongest = samples[i];
  recording.peak = Math.max(strongest, PEAK_DECAY * (recording.peak || 1));
  const scale = FINE.max / recording.peak;

  const row = newRow(bins);
  growText(TIME_CHARACTERS + bins * LEVEL_CHARACTERS);
  for (const digit of String(t)) text[textEnd++] = digit.charCodeAt(0);
  for (let bin = 0; bin < bins; bin++) {
    const sample = Math.round(bin * SAMPLES_PER_BIN + RAW_SAMPLE_OFFSET);
    const value = sample < samples.length ? samples[sample] : 0;
    const level = Math.min(FINE.max, Math.round(value * scale));
    row[bin] = companded[level];
    text[textEnd++] = COMMA;
    writeLevel(level);
  }
  text[textEnd++] = LINE_FEED;
  recording.times.push(t);
  recording.ends.push((recording.ends.at(-1) ?? 0) + bins);
}

const newest = () => recording.block.subarray(0, recording.used);

function newRow(bins: number): Uint8Array {
  if (recording.used + bins > recording.block.length) {
    recording.full.push(new Blob([newest()]));
    recording.block = new Uint8Array(BLOCK);
    recording.used = 0;
  }
  const from = recording.used;
  recording.used += bins;
  return recording.block.subarray(from, recording.used);
}

function growText(characters: number): void {
  if (textEnd + characters <= text.length) return;
  const larger = new Uint8Array(2 * text.length + characters);
  larger.set(text.subarray(0, textEnd));
  text = larger;
}

/** At most four digits. */
function writeLevel(level: number): void {
  if (level >= 1000) text[textEnd++] = ZERO + ((level / 1000) | 0);
  if (level >= 100) text[textEnd++] = ZERO + (((level / 100) | 0) % 10);
  if (level >= 10) text[textEnd++] = ZERO + (((level / 10) | 0) % 10);
  text[textEnd++] = ZERO + (level % 10);
}

/** All pings so far; null when there are too few for a recording. */
export function sonObj(): SonarLog | null {
  const { times, ends, full } = recording;
  if (times.length < FEWEST_PINGS) return null;
  const samples = new Blob([...full, newest()]);
  return { t: Float64Array.from(times), ends: Uint32Array.from(ends), samples, dec: decoded, ...FINE };
}

/** The lines recorded since the last call, null for none. */
export function takeSonarText(): Blob | null {
  if (!textEnd) return null;
  const lines = new Blob([text.subarray(0, textEnd)]);
  textEnd = 0;
  return lines;
}

/** The lines of all pings, made from what is kept of them; null for too few. */
export async function wholeSonarText(): Promise<Blob | null> {
  const log = sonObj();
  if (!log) return null;
  const levels = Array.from(log.dec, (level) => Math.round(level));
  const lines: Blob[] = [];
  for (let from = 0; from < log.t.length; from += PINGS_AT_ONCE) {
    const { t, a } = await readPings(cutLog(log, from, Math.min(from + PINGS_AT_ONCE, log.t.length)));
    lines.push(new Blob(a.map((ping, i) => `${t[i]},${Array.from(ping, (byte) => levels[byte])}\n`)));
  }
  return new Blob(lines);
}

/** Moves the pings by this span. Only allowed before the first of them is saved. */
export function moveSonar(span: number): void {
  const moved = (t: number) => t + span;
  recording.times = recording.times.map(moved);
  recording.last = Number.NEGATIVE_INFINITY;
  const lines = new TextDecoder().decode(text.subarray(0, textEnd));
  text = new TextEncoder().encode(lines.replace(/^\d+/gm, (t) => String(moved(Number(t)))));
  textEnd = text.length;
}

/** Puts the pings of an earlier recording in front. */
export function continueSonar({ t, ends, samples }: SonarLog): void {
  recording.times = [...t, ...recording.times];
  recording.ends = [...ends, ...recording.ends.map((end) => samples.size + end)];
  recording.full.unshift(samples);
}
