/**
 * The app's questions. They never stack: each waits until the one before it has been answered, and its caller gets the answer as
 * a promise. Presses don't count until there was time to read the question.
 */

import "./dialogs.css";
import { html, nothing, render } from "../base/dom";
import { keepFocusInside } from "../base/focus";
import { isUnread, letRead } from "../base/glance";
import { type IconName, icon } from "../base/icons";
import { takeKeys } from "../base/keys";
import { moveLayers, openLayer } from "../base/layer";
import { tellMoreBelow } from "../base/more-below";
import { operation } from "../base/operation";
import { keepTogether } from "../base/unbroken";
import { texts } from "../texts";

export interface QuestionOptions {
  text?: string;
  title?: string;
  icon?: IconName;
  /** When present, a text field is shown with this value. */
  input?: unknown;
  /** Shown instead of the field: the possible values, each with its name. A press on one answers. */
  choices?: readonly (readonly [value: string, name: string])[];
  ok?: string;
  cancel?: string;
  /** Red look: something is deleted or given up. Without it the first words of the text decide. */
  danger?: boolean | null;
  /** A notice: nothing to cancel. */
  alertOnly?: boolean;
  /** Takes the question away, as if it had been cancelled. */
  signal?: AbortSignal;
}

type Answer = boolean | string | null;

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
    QDlg.ask({ text, input: value ?? "", ok: texts.app.dialogs.save, ...options }).then((answer) =>
      typeof answer === "string" ? answer : null,
    ),
  alert: (text: string, options: QuestionOptions = {}) =>
    QDlg.ask({ text, alertOnly: true, ...options }).then(() => true as const),
};

/** Screens outside this repository ask in Slovak and don't know `danger`: these words tell what they ask about. */
const DANGER = /^\s*(Zmazať|Vymazať|Natrvalo|Zrušiť zdieľanie|Odpojiť)/;
const BOAT = /SAMA pohybovať|loďku|Loďka/;

interface Wording {
  icon: IconName;
  title: string;
  ok: string;
  danger: boolean;
}

function wordingOf(options: QuestionOptions): Wording {
  const words = texts.app.dialogs;
  const text = options.text ?? "";
  const danger = options.danger ?? DANGER.test(text);
  const usual = (icon: IconName, title: string, ok: string): Wording => ({
    icon: options.icon || icon,
    title: options.title || title,
    ok: options.ok || ok,
    danger,
  });
  const accept = options.alertOnly ? words.understood : danger ? words.remove : words.yes;
  if (hasField(options)) return usual("pencil", words.enterValue, accept);
  if (options.alertOnly) return usual("info", words.notice, accept);
  if (danger) return usual("triangle-alert", words.sure, accept);
  return usual(BOAT.test(text) ? "sailboat" : "circle-help", words.confirm, accept);
}

const hasField = (options: QuestionOptions) => options.input !== undefined && options.input !== null;

let asking = false;

/** Whether a question waits for its answer. */
export const isAsking = () => asking;

function show(options: QuestionOptions): Promise<Answer> {
  const { signal } = options;
  if (signal?.aborted) return Promise.resolve(hasField(options) ? null : false);
  return new Promise((resolve) => {
    const words = wordingOf(options);
    const withField = hasField(options);
    const bad = words.danger ? "bad" : "";
    let chosen = options.choices && String(options.input);
    const choose = (value: string) => {
      chosen = value;
      close(true);
    };
    const overlay = document.createElement("div");
    overlay.className = "qdlg";
    overlay.setAttribute("role", "dialog");
    overlay.setAttribute("aria-modal", "true");
    overlay.setAttribute("aria-label", words.title);
    render(
      html`
        <div class="qdbox">
          <div class="qdic ${bad}">${icon(words.icon)}</div>
          <h2 class=${options.title ? nothing : "usual"}>${words.title}</h2>
          <p class="qdtx">${options.text}</p>
          ${options.choices ? choicesFor(options, choose) : withField ? fieldFor(options, words.title) : nothing}
          <div class="qdbt">
            ${options.alertOnly ? nothing : html`<button class="qdno" type="button" @click=${() => close(false)}>${options.cancel || texts.app.dialogs.cancel}</button>`}
            ${options.choices ? nothing : html`<button class="qdok ${bad || "pri"}" type="button" @click=${() => close(true)}>${words.ok}</button>`}
          </div>
        </div>
      `,
      overlay,
    );
    keepTogether(overlay);
    letRead(overlay);
    tellMoreBelow(overlay.querySelector<HTMLElement>(".qdbox")!);
    const field = overlay.querySelector<HTMLInputElement>(".qdin");
    const accept = overlay.querySelector<HTMLElement>(".qdok");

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
        if (!event.repeat && !isUnread(overlay)) close(true);
      } else {
        keepFocusInside(overlay, event);
      }
    };
    asking = true;
    // Close on the click, not at the press: else the click would reach what lies under the question.
    let pressed = false;
    overlay.addEventListener("pointerdown", (event) => {
      pressed = event.target === overlay;
    });
    overlay.addEventListener("click", (event) => {
      if (pressed && event.target === overlay && !options.alertOnly) close(false);
    });
    window.addEventListener("keydown", onKey, true);
    const closeLayer = openLayer(overlay, {
      focus: () => setTimeout(focusQuestion, FOCUS_DELAY, overlay),
      staysVisible: true,
    });
    signal?.addEventListener("abort", () => close(false));

    function close(accepted: boolean): void {
      // The signal may abort after the answer, while the next question is open.
      if (!overlay.isConnected) return;
      window.removeEventListener("keydown", onKey, true);
      closeLayer();
      overlay.remove();
      asking = false;
      if (withField) resolve(accepted ? (chosen ?? field!.value) : null);
      else resolve(accepted || options.alertOnly === true);
    }
  });
}

const fieldFor = ({ text, input }: QuestionOptions, title: string) => html`
  <input class="qdin" type="text" autocomplete="off" aria-label=${text || title} .value=${String(input)} />
`;

const choicesFor = ({ choices, input }: QuestionOptions, choose: (value: string) => void) => html`
  <div class="choices">
    ${choices?.map(([value, name]) => {
      const isChosen = value === input;
      return html`<button class=${isChosen ? "qdok" : nothing} type="button" aria-pressed=${isChosen} @click=${() => choose(value)}>${name}</button>`;
    })}
  </div>
`;

function focusQuestion(question: HTMLElement): void {
  const field = question.querySelector<HTMLInputElement>(".qdin");
  (field ?? question.querySelector<HTMLElement>(".qdok"))?.focus();
  field?.select();
}

/** Whether the boat needs the page. Then dialogs open non-modally, because a modal one would cover STOP. */
export const boatNeedsPage = operation("boatNeedsPage", () => false);

/** The dialogs that were opened modally. */
const overPage = new Set<HTMLDialogElement>();

/** Opens one of the page's own dialogs. */
export function openDialog(dialog: HTMLDialogElement): void {
  if (dialog.open) return;
  if (boatNeedsPage()) showBeside(dialog);
  else {
    dialog.showModal();
    overPage.add(dialog);
  }
  // Move the attached layers into the dialog: under a modal one a question could not be answered.
  moveLayers();
}

/** Opens a dialog non-modally. The browser then doesn't close it at Escape or by a phone's back button, so this does. */
function showBeside(dialog: HTMLDialogElement): void {
  dialog.show();
  const releaseKeys = takeKeys(({ key }) => {
    if (key === "Escape" && dialog.dispatchEvent(new Event("cancel", { cancelable: true }))) dialog.close();
  });
  dialog.addEventListener("close", releaseKeys, { once: true });
}

/** Call it when the boat begins to need the page: open modal dialogs are reopened non-modally. The close event is suppressed. */
export function freePage(): void {
  const focused = document.activeElement;
  for (const dialog of overPage) {
    if (!dialog.matches(":modal")) continue;
    dialog.addEventListener("close", (event) => event.stopImmediatePropagation(), {
      capture: true,
      once: true,
    });
    dialog.close();
    showBeside(dialog);
  }
  overPage.clear();
  if (focused instanceof HTMLElement) focused.focus();
}
