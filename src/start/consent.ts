/**
 * The app runs only for a user who has accepted the current legal texts. This is the gate before it, the record of the
 * consent, and the events that prove it in the user's account.
 */

import "./legal.css";
import { canClose, closeApp } from "../app/close";
import { html, render, type TemplateResult } from "../base/dom";
import { keepFocusInside } from "../base/focus";
import { asList, asRecord, isRecord, readJson, writeJson } from "../base/store";
import { texts } from "../texts";
import { sectionsMarkup } from "./legal-text";

interface ConsentRecord {
  v?: unknown;
  /** Moment of the consent, ISO 8601. */
  t?: unknown;
}

interface ConsentEvent {
  action: "grant" | "withdraw";
  v: string;
  t: string;
}

const QUEUE = "qlm-consent-q";
/** When the queue is full, the oldest events are dropped. */
const QUEUE_LENGTH = 20;

let sending = false;

export const LEGAL = {
  /** The version of the texts. A new one makes every stored consent outdated; it is compared as text. */
  v: "2026-11-16.2",
  k: "qlm-consent",

  get: () => readJson<ConsentRecord | null>(LEGAL.k, asRecord, null),
  ok: () => LEGAL.get()?.v === LEGAL.v,

  /** Shows the gate; `accepted` runs once, when the user agrees. */
  gate(accepted: () => void, changed: boolean): void {
    const page = LEGAL.wrap();
    const words = texts.start.legal.gate;
    const allTicked = () => [...page.querySelectorAll<HTMLInputElement>("input")].every((box) => box.checked);
    const update = () => {
      page.querySelector<HTMLButtonElement>(".pri")!.disabled = !allTicked();
    };
    const accept = () => {
      writeJson(LEGAL.k, { v: LEGAL.v, t: new Date().toISOString() });
      void LEGAL.queue("grant");
      page.remove();
      accepted();
    };
    fill(
      page,
      html`
        <h2>${texts.start.legal.title}</h2>
        <p>${changed ? words.changed : words.first}</p>
        ${LEGAL.body()}
        <div class="lgchecks">
          ${words.checks.map((check) => html`<label><input type="checkbox" @change=${update} /> <span>${check}</span></label>`)}
        </div>
        <div class="lgbt">
          <button class="pri" type="button" disabled @click=${accept}>${words.accept}</button>
          <button type="button" @click=${() => LEGAL.declined(page, accepted, changed)}>${words.decline}</button>
        </div>
      `,
    );
  },

  /** Without consent there is only the way back to the texts, and out of the app. */
  declined(page: HTMLElement, accepted: () => void, changed: boolean): void {
    const words = texts.start.legal.gate;
    const again = () => {
      page.remove();
      LEGAL.gate(accepted, changed);
    };
    fill(
      page,
      html`
        <h2>${words.declined}</h2>
        <div class="lgbt">
          <button class="pri" type="button" @click=${again}>${words.again}</button>
          ${canClose() ? html`<button type="button" @click=${closeApp}>${words.exit}</button>` : ""}
        </div>
      `,
    );
  },

  /** Keeps an event for the account and tries to send it. */
  queue(action: ConsentEvent["action"]): Promise<void> {
    const event: ConsentEvent = { action, v: LEGAL.v, t: new Date().toISOString() };
    writeJson(QUEUE, [...waiting(), event].slice(-QUEUE_LENGTH));
    return LEGAL.flush();
  },

  /** Sends the waiting events, oldest first, and stops at the first that doesn't get through. Never fails. */
  async flush(): Promise<void> {
    if (sending || !window.QLM_SRV || !navigator.onLine) return;
    sending = true;
    try {
      for (const event of waiting()) {
        if (!(await send(event))) return;
        // The queue may have changed meanwhile: exactly the sent event leaves it.
        const left = waiting();
        const sent = left.findIndex((other) => other.t === event.t && other.action === event.action);
        if (sent >= 0) writeJson(QUEUE, left.toSpliced(sent, 1));
      }
    } finally {
      sending = false;
    }
  },

  /** An empty page over the whole app; the caller fills and removes it. */
  wrap(): HTMLElement {
    const page = document.createElement("div");
    page.className = "lgpage";
    page.setAttribute("role", "dialog");
    page.setAttribute("aria-modal", "true");
    page.setAttribute("aria-label", texts.start.legal.title);
    // Takes the focus itself, so that the keys pressed after a tap on its text still reach it.
    page.tabIndex = -1;
    page.addEventListener("keydown", (event) => keepFocusInside(page, event));
    document.body.append(page);
    return page;
  },

  body: (): TemplateResult => html`
    <details class="card" open>
      <summary>${texts.start.legal.terms}</summary>
      ${sectionsMarkup(texts.start.legal.sections.terms)}
    </details>
    <details class="card">
      <summary>${texts.start.legal.privacy}</summary>
      ${sectionsMarkup(texts.start.legal.sections.privacy)}
    </details>
  `,
};

export function fill(page: HTMLElement, content: TemplateResult): void {
  render(html`<div class="lgcol">${content}</div>`, page);
  page.scrollTop = 0;
  page.focus();
}

const waiting = (): ConsentEvent[] =>
  readJson<unknown[]>(QUEUE, asList, []).filter(
    (event): event is ConsentEvent =>
      isRecord(event) && [event.action, event.v, event.t].every((value) => typeof value === "string"),
  );

async function send({ action, v, t }: ConsentEvent): Promise<boolean> {
  const headers: Record<string, string> = { "Content-Type": "application/json" };
  const csrf = window.QLM_SRV?.csrf;
  if (csrf) headers["X-CSRF-Token"] = csrf;
  const body = JSON.stringify({ app: window.QLM_NATIVE ? "apk" : "web", action, v, t });
  try {
    return (await fetch("api?a=consent", { method: "POST", headers, body })).ok;
  } catch {
    return false;
  }
}

/** A parameter that begins with "test" skips the gate, unless one begins with "gate". */
export const skipsGate = (search: string) => /[?&]test/.test(search) && !/[?&]gate/.test(search);

/** Runs the app at once when the consent is current, else after the gate. */
export function consentStart(run: () => void): void {
  Object.assign(window, { __qlmRun: run, LEGAL_LOC: texts.lang });
  void LEGAL.flush();
  if (skipsGate(location.search) || LEGAL.ok()) run();
  else LEGAL.gate(run, LEGAL.get() !== null);
}
