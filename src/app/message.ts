/**
 * The message line: the newest thing that the user must know. It lies over the page, in sight wherever the user is, and goes
 * once it could be read. A refusal, such as of a recording that finds no room, waits until somebody is there.
 */

import "./notices.css";
import { byId, html, render, type TemplateResult, whenSeen } from "../base/dom";
import { icon } from "../base/icons";
import { keepTogether } from "../base/unbroken";
import { texts } from "../texts";
import { toast } from "./toast";

interface MessageOptions {
  /** Something that the user wanted was not done, or only now can be undone: nobody should miss it. */
  refusal?: boolean;
}

/** How long it takes to notice a message, and to read a letter of it. */
const NOTICING = 4000;
const READING = 60;

/** What stands in the line. */
let current: { isRefusal: boolean; end(): void } | null = null;

/** Returns what takes the message away: for whoever learns that it is no longer so. */
export const showMessage = (text: string, options?: MessageOptions) => show(text, options);

/** For markup that the app itself made; everything that comes from outside goes into it as text. */
export const showMarkup = (markup: TemplateResult, options?: MessageOptions) => show(markup, options);

/** The page shows something new: what was said before is no longer news. */
export function hideMessage(): void {
  if (!current?.isRefusal) current?.end();
}

/** Where messages, what the boat mode says and toasts stand, one below the other. */
export const notices = () => html`
  <div id="notices">
    <div class="messages">
      <div class="message">
        <p id="err" role="alert" hidden></p>
        <button class="icon-only" type="button" title=${texts.app.dialogs.closeMessage} @click=${() => current?.end()}>${icon("x")}</button>
      </div>
    </div>
    <p id="apToast" role="status" hidden></p>
  </div>
`;

function show(content: string | TemplateResult, { refusal = false }: MessageOptions = {}): () => void {
  // News doesn't take the refusal's place, and passes below it.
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
  // A press on the message may become one on its button, and under a question nobody reads.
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
