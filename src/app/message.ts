/**
 * The message line: the newest thing that the user must know. It lies over the page, visible wherever the user has scrolled to,
 * and goes after the time that it takes to read it. A refusal, such as of a recording that finds no space, then still waits for a
 * touch: somebody is there.
 */

import "./notices.css";
import { byId, html, render, type TemplateResult, whenSeen } from "../base/dom";
import { icon } from "../base/icons";
import { keepTogether } from "../base/unbroken";
import { texts } from "../texts";
import { toast } from "./toast";

interface MessageOptions {
  /** Something that the user wanted was not done, or can be undone only now: nobody should miss it. */
  refusal?: boolean;
}

/** How long it takes to notice a message, and to read a letter of it, in ms. */
const NOTICING = 4000;
const READING = 60;

/** The message that is shown. */
let current: { isRefusal: boolean; end(): void } | null = null;

/** Returns the function that removes the message, for a caller that learns that it is no longer true. */
export const showMessage = (text: string, options?: MessageOptions) => show(text, options);

/** For markup that the app itself made; everything that comes from outside goes into it as text. */
export const showMarkup = (markup: TemplateResult, options?: MessageOptions) => show(markup, options);

/** Call it when the page shows something new: it removes older news, but no refusal. */
export function hideMessage(): void {
  if (!current?.isRefusal) current?.end();
}

/** The box of the boat's texts, of the messages and of the toasts, one below the other. */
export const notices = () => html`
  <div id="notices">
    <p id="apToast" role="status" hidden></p>
    <div class="message">
      <p id="err" role="alert" hidden></p>
      <button class="icon-only" type="button" title=${texts.app.dialogs.closeMessage} @click=${() => current?.end()}>${icon("x")}</button>
    </div>
  </div>
`;

function show(content: string | TemplateResult, { refusal = false }: MessageOptions = {}): () => void {
  // News doesn't replace a refusal: it is shown below it, as a toast.
  if (current?.isRefusal && !refusal && typeof content === "string") return toast(content);
  current?.end();
  const line = byId("err");
  render(content, line);
  keepTogether(line);
  line.hidden = false;
  const waiting = new AbortController();
  const { signal } = waiting;
  const end = () => {
    if (signal.aborted) return;
    waiting.abort();
    current = null;
    line.hidden = true;
    render("", line);
  };
  // A press on the message may be meant for its button, and under a question nobody reads the message.
  const press = ({ target }: Event) => {
    if (!(target instanceof Element && target.closest("#notices, .qdlg"))) end();
  };
  const read = () => {
    if (refusal) window.addEventListener("pointerdown", press, { capture: true, signal });
    else end();
  };
  signal.addEventListener("abort", whenSeen(line, NOTICING + READING * line.textContent.length, read));
  current = { isRefusal: refusal, end };
  return end;
}
