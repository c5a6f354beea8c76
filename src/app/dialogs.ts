/**
 * The app's questions. They never stack: each waits until the one asked before it has been answered, and its caller gets
 * the answer as a promise.
 */

import "./dialogs.css";
import { html, nothing, render } from "../base/dom";
import { keepFocusInside } from "../base/focus";
import { type IconName, icon } from "../base/icons";
import { texts } from "../texts";

export interface QuestionOptions {
  text?: string;
  title?: string;
  icon?: IconName;
  /** When present, a text field is shown with this value. */
  input?: unknown;
  ok?: string;
  cancel?: string;
  /** Red look; follows from the text's first word when missing. */
  danger?: boolean | null;
  /** A notice: nothing to cancel. */
  alertOnly?: boolean;
}

type Answer = boolean | string | null;

/** Questions of the boat and of deletions are told by their Slovak words, which are the same in every edition. */
const DANGER = /^\s*(Zmazať|Vymazať|Natrvalo|Zrušiť zdieľanie|Odpojiť)/;
const BOAT = /SAMA pohybovať|loďku|Loďka/;
const FOCUS_DELAY = 30;

export const QDlg = {
  /** Settles when the question asked last has been answered; it never fails. */
  _q: Promise.resolve() as Promise<unknown>,

  ask(options: QuestionOptions): Promise<Answer> {
    const answer = QDlg._q.then(() => show(options));
    QDlg._q = answer.catch(() => {});
    return answer;
  },
  confirm: (text: string, options: QuestionOptions = {}) =>
    QDlg.ask({ text, ...options }).then((answer) => answer === true),
  prompt: (text: string, value?: unknown, options: QuestionOptions = {}) =>
    QDlg.ask({ text, input: value ?? "", ok: texts.dialogs.save, ...options }).then((answer) =>
      typeof answer === "string" ? answer : null,
    ),
  alert: (text: string, options: QuestionOptions = {}) =>
    QDlg.ask({ text, alertOnly: true, ...options }).then(() => true as const),
};

interface Wording {
  icon: IconName;
  title: string;
  ok: string;
  danger: boolean;
}

function wordingOf(options: QuestionOptions): Wording {
  const words = texts.dialogs;
  const text = options.text ?? "";
  const danger = options.danger ?? DANGER.test(text);
  const [drawing, title]: [IconName, string] = hasField(options)
    ? ["pencil", words.enterValue]
    : options.alertOnly
      ? ["info", words.notice]
      : danger
        ? ["triangle-alert", words.sure]
        : [BOAT.test(text) ? "sailboat" : "circle-help", words.confirm];
  return {
    icon: options.icon || drawing,
    title: options.title || title,
    // The Slovak word stands in every edition.
    ok: options.ok || (options.alertOnly ? "Rozumiem" : danger ? words.remove : words.yes),
    danger,
  };
}

const hasField = (options: QuestionOptions) => options.input !== undefined && options.input !== null;

function show(options: QuestionOptions): Promise<Answer> {
  return new Promise((resolve) => {
    const words = wordingOf(options);
    const withField = hasField(options);
    const bad = words.danger ? "bad" : "";
    const focusBefore = document.activeElement;

    const overlay = document.createElement("div");
    overlay.className = "qdlg";
    overlay.setAttribute("role", "dialog");
    overlay.setAttribute("aria-modal", "true");
    overlay.setAttribute("aria-label", words.title);
    render(
      html`
        <div class="qdbox">
          <div class="qdic ${bad}">${icon(words.icon)}</div>
          <h2>${words.title}</h2>
          <p class="qdtx">${options.text}</p>
          ${withField ? html`<input class="qdin" type="text" autocomplete="off" .value=${String(options.input)} />` : nothing}
          <div class="qdbt">
            ${options.alertOnly ? nothing : html`<button class="qdno" type="button" @click=${() => close(false)}>${options.cancel || texts.dialogs.cancel}</button>`}
            <button class="qdok ${bad || "pri"}" type="button" @click=${() => close(true)}>${words.ok}</button>
          </div>
        </div>
      `,
      overlay,
    );
    const field = overlay.querySelector<HTMLInputElement>(".qdin");
    const accept = overlay.querySelector<HTMLElement>(".qdok")!;
    const focus = () => focusQuestion(overlay);

    const onKey = (event: KeyboardEvent) => {
      if (event.key === "Escape") {
        event.preventDefault();
        event.stopImmediatePropagation();
        close(false);
      } else if (event.key === "Enter") {
        const at = document.activeElement;
        if (at !== field && at !== accept && at !== document.body && at !== null) return;
        event.preventDefault();
        // A key still held down from before is no answer.
        if (!event.repeat) close(true);
      } else {
        keepFocusInside(overlay, event);
      }
    };
    const unhost = keepVisible(overlay, focus);
    // Only the click closes: gone at the press, the question would let the tap go through to what lies under it.
    let pressed = false;
    overlay.addEventListener("pointerdown", (event) => {
      pressed = event.target === overlay;
    });
    overlay.addEventListener("click", (event) => {
      if (pressed && event.target === overlay && !options.alertOnly) close(false);
    });
    window.addEventListener("keydown", onKey, true);
    setTimeout(focus, FOCUS_DELAY);

    function close(accepted: boolean): void {
      window.removeEventListener("keydown", onKey, true);
      unhost();
      const focused = overlay.contains(document.activeElement);
      overlay.remove();
      if (focused && focusBefore instanceof HTMLElement) focusBefore.focus({ preventScroll: true });
      if (withField) resolve(accepted ? field!.value : null);
      else resolve(accepted || options.alertOnly === true);
    }
  });
}

function focusQuestion(question: HTMLElement): void {
  const field = question.querySelector<HTMLInputElement>(".qdin");
  (field ?? question.querySelector<HTMLElement>(".qdok"))?.focus();
  field?.select();
}

/** What must be seen stands inside the last open dialog, else inside the full-screen element, else in the page. */
export function hostOfLayers(): Element {
  const dialog = [...document.querySelectorAll("dialog[open]")].at(-1);
  const full = document.fullscreenElement;
  return dialog ?? (full && full !== document.documentElement ? full : document.body);
}

/** Attaches a layer and moves it on when its host closes, so that it never vanishes unanswered. Returns the end of that. */
export function keepVisible(layer: HTMLElement, moved: () => void = () => {}): () => void {
  const place = () => {
    const host = hostOfLayers();
    if (layer.parentElement === host) return;
    const first = !layer.isConnected;
    host.append(layer);
    if (!first) moved();
  };
  place();
  // "close" doesn't bubble, but it can be caught on its way down.
  document.addEventListener("close", place, true);
  document.addEventListener("fullscreenchange", place);
  return () => {
    document.removeEventListener("close", place, true);
    document.removeEventListener("fullscreenchange", place);
  };
}

/** A modal dialog would cover a STOP button: while this says so, dialogs open beside the page instead of over it. */
let boatNeedsPage = () => false;

export function dialogsLeavePageWhen(condition: () => boolean): void {
  boatNeedsPage = condition;
}

/** Opens one of the page's own dialogs. */
export function openDialog(dialog: HTMLDialogElement): void {
  if (dialog.open) return;
  if (boatNeedsPage()) dialog.show();
  else dialog.showModal();
  // A question that is open already comes along: under a modal dialog it could not be answered.
  const question = document.querySelector<HTMLElement>(".qdlg");
  if (!question) return;
  dialog.append(question);
  focusQuestion(question);
}

/** The boat needs the page from now on: a modal dialog stays open, but beside the page. Nobody hears of its closing. */
export function freePage(): void {
  const focused = document.activeElement;
  for (const dialog of document.querySelectorAll<HTMLDialogElement>("dialog:modal")) {
    dialog.addEventListener("close", (event) => event.stopImmediatePropagation(), {
      capture: true,
      once: true,
    });
    dialog.close();
    dialog.show();
  }
  if (focused instanceof HTMLElement) focused.focus();
}
