/**
 * The message line: the newest thing that the user must know. It lies over the page, visible wherever the user has scrolled to,
 * and goes after the time that it takes to read it. A refusal, such as of a recording that finds no space, then still waits for a
 * touch: somebody is there. One that was replaced before that time comes back when the newer one has gone.
 */

import "./notices.css";
import { byId, html, render, type TemplateResult, whenSeen } from "../base/dom";
import { letRead } from "../base/glance";
import { icon } from "../base/icons";
import { keepTogether } from "../base/unbroken";
import { texts } from "../texts";
import { toast } from "./toast";

interface MessageOptions {
  /** Something that the user wanted was not done, or can be undone only now: nobody should miss it. */
  refusal?: boolean;
  /** What may come several times in a row: closing the last one closes them all. */
  series?: string;
}

/** How long it takes to notice a message, and to read a letter of it, in ms. */
const NOTICING = 4000;
const READING = 60;

interface Message {
  readonly content: string | TemplateResult;
  readonly isRefusal: boolean;
  readonly series?: string;
  isRead: boolean;
}

/** The last one is shown. Those before it are refusals that nobody could read yet. */
let messages: Message[] = [];
let stopWaiting = () => {};
/** Removes the news that is shown below a refusal. */
let endNews = () => {};

/** Returns the function that removes the message, for a caller that learns that it is no longer true. */
export const showMessage = (text: string, options?: MessageOptions) => show(text, options);

/** For markup that the app itself made; everything that comes from outside goes into it as text. */
export const showMarkup = (markup: TemplateResult, options?: MessageOptions) => show(markup, options);

/** Call it when the page shows something new: it removes older news, but no refusal. */
export function hideMessage(): void {
  endNews();
  const shown = messages.at(-1);
  if (shown && !shown.isRefusal) remove(shown);
}

/** The box of the boat's texts, of the messages and of the toasts, one below the other. */
export const notices = () => html`
  <div id="notices">
    <p id="apToast" role="status" hidden></p>
    <div class="message">
      <p id="err" role="alert" hidden></p>
      <button class="icon-only" type="button" title=${texts.app.dialogs.closeMessage} @click=${close}>${icon("x")}</button>
    </div>
  </div>
`;

function show(content: string | TemplateResult, options: MessageOptions = {}): () => void {
  const { refusal = false, series } = options;
  endNews();
  // News doesn't replace a refusal: it is shown below it, as a toast.
  if (messages.at(-1)?.isRefusal && !refusal && typeof content === "string") {
    endNews = toast(content);
    return endNews;
  }
  const message = { content, isRefusal: refusal, series, isRead: false };
  messages = messages.filter((other) => other.isRefusal && !other.isRead && other.content !== content);
  messages.push(message);
  showLast();
  return () => remove(message);
}

function close(): void {
  const last = messages.at(-1);
  messages = messages.filter((other) => other === last || !other.series || other.series !== last?.series);
  remove(last);
}

function remove(message?: Message): void {
  const wasShown = message === messages.at(-1);
  messages = messages.filter((other) => other !== message);
  if (!wasShown) return;
  showLast();
  // Its button may stand where that of the last one was pressed.
  if (messages.length) letRead(byId("err").parentElement!);
}

function showLast(): void {
  stopWaiting();
  const line = byId("err");
  const message = messages.at(-1);
  render(message?.content ?? "", line);
  keepTogether(line);
  line.hidden = !message;
  if (!message) return;
  const waiting = new AbortController();
  const { signal } = waiting;
  stopWaiting = () => waiting.abort();
  // A press on the message may be meant for its button, and under a question nobody reads the message.
  const press = ({ target }: Event) => {
    if (!(target instanceof Element && target.closest("#notices, .qdlg"))) remove(message);
  };
  const read = () => {
    message.isRead = true;
    if (message.isRefusal) window.addEventListener("pointerdown", press, { capture: true, signal });
    else remove(message);
  };
  signal.addEventListener("abort", whenSeen(line, NOTICING + READING * line.textContent.length, read));
}
