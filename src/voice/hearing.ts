/** What becomes of a word that was heard: a take of a recording, a command, or a line that says what it sounded like. */

import "./hearing.css";
import { keepVisible } from "../app/dialogs";
import { html, query, render, setText } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { isRecorded } from "./config";
import { isRecorderOpen, VoiceControl } from "./control";
import { classifyAside } from "./keyword-worker";
import { norm, type VoiceFrame, type VoiceMatch } from "./keywords";
import { logWord } from "./word-log";

/** Percent: below it a word was like nothing that the angler has recorded. */
const LIKE_NOTHING = 10;
const SHOWN = 4500;

export function setUpHearing(): void {
  VoiceControl.onUtt.perform((frames) => void hear(frames));
  VoiceControl.heard.perform(tell);
  VoiceControl.ui.also(() => {
    if (!VoiceControl.running || !VoiceControl.cfg.on) hideChip();
  });
}

async function hear(frames: VoiceFrame[]): Promise<void> {
  if (VoiceControl.rec) {
    VoiceControl.recAdd(frames);
    return;
  }
  if (isRecorderOpen()) return;
  const { st, cfg } = VoiceControl;
  const candidates = cfg.cmds.filter(isRecorded).map(({ id, tpl, thr }) => ({ id, tpls: tpl, thr }));
  if (!candidates.length) {
    if (!cfg.cmds.some(VoiceControl.isHeardByNetwork)) VoiceControl.heard(texts.voice.nothingRecorded);
    return;
  }
  VoiceControl.comparing++;
  const match = await classifyAside(norm(frames), candidates, cfg.strict || 1).finally(() => {
    VoiceControl.comparing--;
  });
  logWord(frames, match);
  // Switched off meanwhile.
  if (match && st === VoiceControl.st) decide(match);
}

export const matchPercent = (ratio: number) => Math.round(100 * Math.min(1, Math.max(0, 1 - ratio)));

/** All words are compared, so that none is taken for another one; those that the network listens for are left to it. */
function decide({ id, ratio, ok }: VoiceMatch): void {
  const { cmds, minp } = VoiceControl.cfg;
  const command = cmds.find((candidate) => candidate.id === id);
  if (!command) return;
  const percent = matchPercent(ratio);
  const isSure = ok && percent >= (minp || 25);
  // Whoever hears a "stop" first stops the boat.
  if (VoiceControl.isHeardByNetwork(command) && !(isSure && command.fn === "stop")) return;
  if (isSure) {
    VoiceControl.heard(texts.voice.match(command.name, percent), true);
    VoiceControl.fire(command);
  } else if (percent >= LIKE_NOTHING) VoiceControl.heard(texts.voice.nearMiss(command.name, percent));
}

/** In the menu; while it listens also over the page. */
function tell(text: string, recognised = false): void {
  const line = query("#vcLast");
  setText(line, text);
  line?.classList.toggle("ok", recognised);
  if (VoiceControl.running && VoiceControl.cfg.on) showChip(text, recognised);
}

let chip: HTMLElement | null = null;
let unhost = () => {};
let end: ReturnType<typeof setTimeout> | undefined;

function showChip(text: string, recognised: boolean): void {
  clearTimeout(end);
  end = setTimeout(hideChip, SHOWN);
  if (!chip) {
    chip = document.createElement("div");
    chip.setAttribute("role", "status");
    unhost = keepVisible(chip);
  }
  chip.className = "vchip";
  chip.classList.toggle("hot", recognised);
  chip.classList.toggle("live", VoiceControl.cfg.live);
  render(html`${icon("mic")} <span class="vct">${text}</span>`, chip);
}

function hideChip(): void {
  clearTimeout(end);
  unhost();
  chip?.remove();
  chip = null;
}
