/** The dialog of the user's own scans, and the order of its parts. */

import "./my-scans.css";
import { html } from "../base/dom";
import { letRead } from "../base/glance";
import { type IconName, icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";
import { ScanNames } from "../survey/names";
import { texts } from "../texts";
import { scansChanged } from "./upload-queue";

export const scansDialog = () => html`
  <dialog id="fdDlg" aria-labelledby="fdTitle">
    <div class="card">
      <h2>
        ${icon("hard-drive")} <span id="fdTitle">${texts.library.title}</span>
        <button id="fdClose" class="icon-only" type="button" title=${texts.app.dialogs.close} aria-label=${texts.app.dialogs.close}>
          ${icon("x")}
        </button>
      </h2>
      <div id="fdBody"></div>
    </div>
  </dialog>
`;

const orders = { recordings: 10, account: 20, sharing: 30 };

/** A part of the dialog's body. It is made when its subject first has something to show. */
export function partOf(body: HTMLElement, name: keyof typeof orders): HTMLElement {
  const found = body.querySelector<HTMLElement>(`:scope > .${name}`);
  if (found) return found;
  const part = document.createElement("section");
  part.className = name;
  insertInOrder(body, part, orders[name]);
  movesOthers.observe(part);
  return part;
}

/** A part that grows or shrinks moves those below it: those ignore taps until the user has had time to see them there. */
const movesOthers = new ResizeObserver((changes) => {
  const first = changes.map(({ target }) => target).sort(inOrder)[0];
  for (let part = first.nextElementSibling; part; part = part.nextElementSibling)
    if (part instanceof HTMLElement) letRead(part);
});

const inOrder = (a: Element, b: Element) =>
  a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;

/** A question about one scan names it: the list has several that look alike. */
export const asksAbout = (facts: readonly string[], question: string) =>
  `${facts.filter(Boolean).join(" · ")}\n${question}`;

export const iconButton = (name: IconName, label: string, press: (event: Event) => void) => html`
  <button class="icon-only" type="button" title=${label} aria-label=${label} @click=${press}>${icon(name)}</button>
`;

/** `key` is the scan's key in the scan store. */
export const renameButton = (key: string) =>
  iconButton("pencil", texts.library.rename, async () => {
    if (await ScanNames.rename(key)) scansChanged();
  });
