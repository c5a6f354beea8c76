/**
 * The downscan of boats that have one: its own picture, which replaces the sonar's when the angler chooses it, and the last
 * raw packets, which can be copied for an analysis.
 */

import { QDlg } from "../app/dialogs";
import { copyText } from "../base/clipboard";
import { steadyNow } from "../base/clock";
import { byId, query, setText } from "../base/dom";
import { readText, writeJson, writeText } from "../base/store";
import { Live } from "../boat/live";
import { texts } from "../texts";
import { ECHO_BINS, rangeOf, sampleAt } from "./column";
import { ColumnImage, type EchoWindow } from "./column-image";
import { drawLiveDepthScale } from "./depth-scale";
import { shownDepths } from "./echogram";
import { redrawLiveEcho } from "./news";
import { decodeColumn } from "./raw-frame";
import { echoSettings, keepEchoSetting } from "./settings";

const MODE = "qlm-ds-mode";
const RAW = "qlm-ds-raw";
const MOST_COLUMNS = 1500;
const MOST_CAPTURES = 24;
const GAIN_FADES = 0.98;
/** Weaker echoes are noise, from 0 to 1. */
const NOISE = 0.07;
/** After so long without data the boat counts as one without a downscan, in ms. */
const SILENCE = 8000;
const CHECK = 2000;
const STATUS = 1500;

/** Without a sonar the picture follows the boat's depth by itself: at once when that grows, else a little with each column. */
const SPACE_BELOW = 1.2;
const LEAST_RANGE = 1.5;
const CLOSING = 0.03;

interface Column {
  fv: Uint8Array;
  maxD: number;
  t: number;
  d?: number;
}

interface Capture {
  t: number;
  type: number;
  b64: string;
}

const image = new ColumnImage();
export let columns: Column[] = [];
export let captures: Capture[] = [];
/** Columns since the view came up, the strongest echo so far, and when the last data came. */
export let received = 0;
let strongest = 1;
export let last = 0;
let frame = 0;
/** The depths that the picture was painted for, and how many of the newest columns aren't on it yet. */
const painted: EchoWindow = { top: 0, metres: 0 };
let waiting = 0;

/** The angler's choice when the device's store was full. */
let unsaved: string | null = null;
export const isChosen = () => (unsaved ?? readText(MODE)) === "ds";

export function setUpDownscan(): void {
  redrawLiveEcho.also(redraw);
  document.addEventListener("click", ({ target }) => {
    const mode = target instanceof Element && target.closest<HTMLElement>("[data-dsm]")?.dataset.dsm;
    if (!mode) return;
    unsaved = writeText(MODE, mode) ? null : mode;
    showChoice();
  });
  byId("lvDsCopy").addEventListener("click", () => void copyRaw());
  byId<HTMLInputElement>("qDsOn").addEventListener("change", ({ currentTarget }) => {
    keepEchoSetting("ds", (currentTarget as HTMLInputElement).checked);
    if (!echoSettings.ds) hide();
    showDownscanStatus();
  });
  setInterval(() => last && (!Live.on || steadyNow() - last > SILENCE) && hide(), CHECK);
  setInterval(showDownscanStatus, STATUS);
}

export function takeDownscan(content: string, t: number): void {
  const ping = Live.on && echoSettings.ds ? decodeColumn(content) : null;
  if (!ping) return;
  const d = Live.last?.d;
  if (!Live.hist.length && Number(d) > 0) followDepth(Number(d));
  strongest = Math.max(...ping, GAIN_FADES * strongest);
  columns.push({ fv: strengthsOf(ping, strongest), maxD: rangeOf(ping.length), t, d });
  if (columns.length > MOST_COLUMNS) columns.shift();
  received++;
  waiting++;
  arrived();
  if (!frame) frame = requestAnimationFrame(showNew);
}

function followDepth(depth: number): void {
  const target = Math.max(LEAST_RANGE, SPACE_BELOW * depth);
  Live.echoMaxD = target > Live.echoMaxD ? target : Live.echoMaxD + CLOSING * (target - Live.echoMaxD);
}

function strengthsOf(ping: Float32Array, reference: number): Uint8Array {
  const range = rangeOf(ping.length);
  return Uint8Array.from({ length: ECHO_BINS }, (_, bin) => {
    const echo = ping[sampleAt(((bin + 0.5) / ECHO_BINS) * range)] ?? 0;
    const strength = Math.min(1, Math.sqrt(echo / reference));
    return strength < NOISE ? 0 : Math.round((255 * (strength - NOISE)) / (1 - NOISE));
  });
}

export function arrived(): void {
  const isNew = !last;
  last = steadyNow();
  if (isNew) showChoice();
}

/** The downscan replaces the sonar only while the boat sends one. */
export function showChoice(): void {
  const shown = last > 0 && isChosen();
  // The downscan can't be scrolled back.
  if (shown) Live.eoff = 0;
  byId("lvEcho").classList.toggle("dsoff", shown);
  byId("lvDs").classList.toggle("dsoff", !shown);
  byId("lvDsInfo").classList.toggle("dsoff", !last);
  for (const button of document.querySelectorAll<HTMLElement>("[data-dsm]")) {
    const on = (button.dataset.dsm === "ds") === isChosen();
    button.classList.toggle("on", on);
    button.ariaPressed = String(on);
  }
  requestAnimationFrame(() => redrawLiveEcho());
}

export function hide(): void {
  columns = [];
  received = 0;
  strongest = 1;
  last = 0;
  waiting = 0;
  painted.metres = 0;
  showChoice();
}

/** New columns come in at the right; only other depths or another size change the whole picture. */
function showNew(): void {
  frame = 0;
  showCount();
  const canvas = byId<HTMLCanvasElement>("lvDs");
  const { clientWidth: width, clientHeight: height } = canvas;
  const { top, metres } = shownDepths();
  const isSame = painted.top === top && painted.metres === metres;
  if (!isSame || canvas.width !== width || canvas.height !== height || waiting > width) {
    redraw();
    return;
  }
  image.append(canvas.getContext("2d")!, columns, columns.length - waiting, columns.length);
  showScale();
}

export function redraw(): void {
  const canvas = byId<HTMLCanvasElement>("lvDs");
  const { clientWidth: width, clientHeight: height } = canvas;
  if (!columns.length || !width || !height) return;
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
  const ctx = canvas.getContext("2d", { alpha: false })!;
  Object.assign(painted, shownDepths());
  image.paint(ctx, columns, Math.max(0, columns.length - width), columns.length, painted);
  showScale();
}

/** The depth scale beside the downscan shows the echoes of its last column. */
function showScale(): void {
  waiting = 0;
  drawLiveDepthScale(byId<HTMLCanvasElement>("lvSc"), painted, columns[columns.length - 1]);
}

export function showCount(): void {
  const { columns: unit, captured } = texts.live;
  const raw = captures.length ? ` · ${captured}: ${captures.length}` : "";
  setText(query("#lvDsInfo .dstxt"), `Downscan: ${received} ${unit}${raw}`);
}

/** `packet` is its type, a colon, and its content in base64. */
export function keepRawDownscan(packet: string, t: number): void {
  const colon = packet.indexOf(":");
  if (!echoSettings.ds || colon < 1) return;
  captures = [
    ...captures.slice(1 - MOST_CAPTURES),
    { t: Math.round(t), type: Number(packet.slice(0, colon)), b64: packet.slice(colon + 1) },
  ];
  writeJson(RAW, captures);
  arrived();
  showCount();
}

async function copyRaw(): Promise<void> {
  const words = texts.live.downscan;
  const text = JSON.stringify(captures);
  if (await copyText(text)) await QDlg.alert(words.copied);
  else await QDlg.prompt(words.copyByHand, text, { ok: texts.app.dialogs.close });
}

export function showDownscanStatus(): void {
  const { arriving, nothing } = texts.live.downscan;
  setText(byId("qDsSt"), echoSettings.ds ? (last ? arriving : nothing) : "");
}
