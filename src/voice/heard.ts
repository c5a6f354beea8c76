/** The line that says what was heard. */

import "./heard.css";
import { html, query, render, setText } from "../base/dom";
import { icon } from "../base/icons";
import { keepVisible } from "../base/layer";
import { VoiceControl } from "./control";

const SHOWN = 4500;

/** Tells what was heard, and whether it was recognised: in the menu, while it listens also over the page. */
export function tellHeard(text: string, recognised = false): void {
  const line = query("#vcLast");
  setText(line, text);
  line?.classList.toggle("ok", recognised);
  if (VoiceControl.running && VoiceControl.cfg.on) showChip(text, recognised);
}

let chip: HTMLElement | null = null;
let unhost = () => {};
let end: ReturnType<typeof setTimeout> | undefined;

export function showChip(text: string, recognised: boolean): void {
  clearTimeout(end);
  end = setTimeout(hideHeard, SHOWN);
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

export function hideHeard(): void {
  clearTimeout(end);
  unhost();
  chip?.remove();
  chip = null;
}
