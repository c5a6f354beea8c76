/**
 * The message line: what the user must know now. It lies over the page, in sight wherever the user is, and goes once it
 * could be read. A refusal waits for a sign that somebody was there, also when something else is told meanwhile.
 */

import "./notices.css";
import { byId, html, query, render, type TemplateResult, whenSeen } from "../base/dom";
import { icon } from "../base/icons";
import { keepTogether } from "../base/unbroken";
import { texts } from "../texts";

type Content = string | TemplateResult;

interface MessageOptions {
  /** Something that the user wanted was not done, or only now can be undone: nobody should miss it. */
  refusal?: boolean;
}

/** How long it takes to notice a message, and to read a letter of it. */
const NOTICING = 4000;
const READING = 60;

interface Message {
  content: Content;
  isRefusal: boolean;
  /** The dialogs that were open when it was told. */
  dialogs: Element[];
  /** Takes it away, wherever it stands by now. */
  end(): void;
}

/** What stands in the line. */
let current: Message | null = null;
let stopWaiting = () => {};
/** Waits until the line is free. */
let next = "";

/** Returns what takes the message away: for whoever learns that it is no longer so. */
export const showMessage = (text: string, options?: MessageOptions) => show(text, options);

/** For markup that the app itself made; everything that comes from outside goes into it as text. */
export const showMarkup = (markup: TemplateResult, options?: MessageOptions) => show(markup, options);

/** For good news, which can wait: the message in the line is read first. */
export function showMessageNext(text: string): void {
  next = text;
  showNext();
}

function showNext(): void {
  if (!next || query("#err")?.textContent) return;
  const text = next;
  next = "";
  show(text);
}

/** The line is free for something else. A refusal that nobody may have read goes on above it. */
export function hideMessage(): void {
  if (query("#err")?.hidden !== false) return;
  const refusal = current?.isRefusal ? current : null;
  clear();
  if (refusal) setAside(refusal);
}

/** Where messages, what the boat mode says and toasts stand, one below the other. */
export const notices = () => html`
  <div id="notices">
    <div class="messages">
      <div class="message"><p id="err" role="alert" hidden></p>${closing(clear)}</div>
    </div>
    <p id="apToast" role="status" hidden></p>
  </div>
`;

const closing = (close: () => void) => html`
  <button class="icon-only" type="button" title=${texts.app.dialogs.closeMessage} @click=${close}>${icon("x")}</button>
`;

function show(content: Content, { refusal: isRefusal = false }: MessageOptions = {}): () => void {
  hideMessage();
  const line = byId("err");
  render(content, line);
  keepTogether(line);
  line.hidden = false;
  for (const kept of document.querySelectorAll("#notices .kept")) {
    // It says the same, perhaps with more behind it.
    if (line.textContent?.startsWith(kept.firstElementChild?.textContent ?? "")) kept.remove();
  }
  const message = { content, isRefusal, dialogs: [...document.querySelectorAll("dialog[open]")], end: clear };
  current = message;
  noticesMoved();
  stopWaiting = whenRead(line, isRefusal, clear);
  return () => message.end();
}

/** News from before a dialog opened would cover its title, and is about something else: it waits until that is closed. */
export function noticesMoved(): void {
  const box = byId("err").parentElement!;
  const dialog = box.closest("dialog");
  box.classList.toggle(
    "waiting",
    dialog !== null && current?.isRefusal === false && !current.dialogs.includes(dialog),
  );
}

function clear(): void {
  stopWaiting();
  if (current) current.end = () => {};
  current = null;
  const line = byId("err");
  line.hidden = true;
  render("", line);
  // Another message may be about to take the line.
  if (next) setTimeout(showNext);
}

function setAside(refusal: Message): void {
  const box = document.createElement("div");
  box.className = "message kept";
  const close = () => {
    stop();
    box.remove();
  };
  render(html`<p>${refusal.content}</p>${closing(close)}`, box);
  keepTogether(box);
  const stop = whenRead(box, true, close);
  refusal.end = close;
  byId("err").closest(".message")?.before(box);
}

/** Calls back once the text could be read; with `byUser` at the next press after that. Returns the end of the waiting. */
function whenRead(message: HTMLElement, byUser: boolean, done: () => void): () => void {
  const waiting = new AbortController();
  const { signal } = waiting;
  let isRead = false;
  const wait = () => {
    isRead = false;
    const duration = NOTICING + READING * (message.textContent?.length ?? 0);
    signal.addEventListener("abort", whenSeen(message, duration, read));
  };
  const read = () => {
    if (byUser) isRead = true;
    else done();
  };
  const press = ({ target }: Event) => {
    if (!isRead) return;
    if (isCovered(message)) wait();
    // A press on the message may become one on its button, which must still be there then.
    else if (!(target instanceof Element && target.closest("#notices"))) done();
  };
  for (const type of byUser ? ["pointerdown", "keydown"] : []) {
    window.addEventListener(type, press, { capture: true, signal });
  }
  wait();
  return () => waiting.abort();
}

/** Under a question nobody reads, and what was told before a panel opened waits until that is closed. */
const isCovered = (message: HTMLElement) =>
  document.querySelector(message.matches(".kept") ? ".qdlg, #sessDlg:not([hidden])" : ".qdlg") !== null;
