/**
 * The message line: what the user must know now. It lies over the page, in sight wherever the user is, and goes once it
 * could be read. A refusal waits for a sign that somebody was there, also when something else is told meanwhile.
 */

import "./notices.css";
import { byId, html, query, render, type TemplateResult } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

type Content = string | TemplateResult;

interface MessageOptions {
  /** Something that the user wanted was not done. */
  refusal?: boolean;
}

/** How long it takes to notice a message, and to read a letter of it. */
const NOTICING = 4000;
const READING = 60;

/** The refusal in the line, while nobody may have read it. */
let unread: Content | null = null;
let stopWaiting = () => {};

export const showMessage = (text: string, options?: MessageOptions) => show(text, options);

/** For markup that the app itself made; everything that comes from outside goes into it as text. */
export const showMarkup = (markup: TemplateResult, options?: MessageOptions) => show(markup, options);

/** What the message was about is over. */
export function hideMessage(): void {
  if (query("#err")?.hidden !== false) return;
  if (unread) setAside(unread);
  clear();
}

/** Where messages and toasts stand, one below the other. */
export const notices = () => html`
  <div id="notices">
    <div class="messages">
      <div class="message"><p id="err" role="alert" hidden></p>${closing(clear)}</div>
    </div>
  </div>
`;

const closing = (close: () => void) => html`
  <button class="icon-only" type="button" title=${texts.dialogs.closeMessage} @click=${close}>${icon("x")}</button>
`;

function show(content: Content, { refusal = false }: MessageOptions = {}): void {
  hideMessage();
  const line = byId("err");
  render(content, line);
  line.hidden = false;
  for (const kept of document.querySelectorAll("#notices .kept")) {
    // It says the same, perhaps with more behind it.
    if (line.textContent?.startsWith(kept.firstElementChild?.textContent ?? "")) kept.remove();
  }
  unread = refusal ? content : null;
  stopWaiting = whenRead(line, refusal, clear);
}

function clear(): void {
  stopWaiting();
  unread = null;
  const line = byId("err");
  line.hidden = true;
  render("", line);
}

/** The line is needed for something else: the refusal goes on above it. */
function setAside(refusal: Content): void {
  const box = document.createElement("div");
  box.className = "message kept";
  const close = () => {
    stop();
    box.remove();
  };
  render(html`<p>${refusal}</p>${closing(close)}`, box);
  const stop = whenRead(box, true, close);
  byId("err").closest(".message")?.before(box);
}

/** Calls back once the text could be read; with `byUser` at the next press after that. Returns the end of the waiting. */
function whenRead(message: HTMLElement, byUser: boolean, done: () => void): () => void {
  const waiting = new AbortController();
  const { signal } = waiting;
  const wait = () => {
    const timer = setTimeout(read, NOTICING + READING * (message.textContent?.length ?? 0));
    signal.addEventListener("abort", () => clearTimeout(timer));
  };
  const read = () => {
    if (document.hidden) {
      document.addEventListener("visibilitychange", wait, { once: true, signal });
      return;
    }
    if (!byUser) {
      done();
      return;
    }
    for (const type of ["pointerdown", "keydown"]) {
      window.addEventListener(type, press, { capture: true, signal });
    }
  };
  const press = ({ target }: Event) => {
    // Under a question nobody reads.
    if (document.querySelector(".qdlg")) return;
    // A press on the message may become one on its button, which must still be there then.
    if (target instanceof Element && target.closest("#notices")) return;
    done();
  };
  wait();
  return () => waiting.abort();
}
