/**
 * The manual: a layer over the whole window, with the list of sections beside the one that is read. Its texts and
 * pictures are loaded when it is first opened.
 */

import "./manual.css";
import { unsafeHTML } from "lit-html/directives/unsafe-html.js";
import { showMessage } from "../app/message";
import { part } from "../app/parts";
import { byId, html, nothing, render } from "../base/dom";
import { icon } from "../base/icons";
import { openLayer } from "../base/layer";
import { menuOpen } from "../map/drawer";
import { messageOf } from "../scan/messages";
import { texts } from "../texts";
import type { ManualSection, PictureKey } from "./section";

/** All pictures of a language in one file, each as an address that holds the picture itself. */
const picturesFile = () => `lib/navod.${texts.lang}.json`;

const contents: Record<string, () => Promise<{ sections: ManualSection[] }>> = {
  sk: () => import("./content/sk"),
  en: () => import("./content/en"),
  cs: () => import("./content/cs"),
  hu: () => import("./content/hu"),
  de: () => import("./content/de"),
};

let sections: ManualSection[] = [];
let pictures: Partial<Record<PictureKey, string>> | null = null;
let closeLayer = () => {};
/** Removes the message about an opening that failed. */
let endFailure = () => {};

export const Navod = {
  /** The layer; it stays in the page once it was built. */
  el: null as HTMLElement | null,
  /** The section shown last. */
  i: 0,

  /** Reads the pictures. Without them the manual is still of use, so this never fails; the next opening tries again. */
  async load(): Promise<void> {
    if (pictures) return;
    try {
      const answer = await fetch(picturesFile());
      if (answer.ok) pictures = await answer.json();
    } catch (error) {
      console.warn("manual: pictures:", error);
    }
  },

  /** Without a section, or with the first one, it goes on where the reader left off. */
  async open(k = 0): Promise<void> {
    menuOpen(false);
    endFailure();
    closeLayer();
    Navod.el ??= build();
    const closer = Navod.el.querySelector<HTMLElement>(".nv-top > button")!;
    closeLayer = openLayer(Navod.el, { onEscape: Navod.close, focus: () => closer.focus(), isModal: true });
    document.body.style.overflow = "hidden";
    try {
      if (!sections.length) {
        ({ sections } = await part(contents[texts.lang]));
        listSections();
      }
    } catch (error) {
      Navod.close();
      endFailure = showMessage(messageOf(error), { refusal: true });
      return;
    }
    await Navod.load();
    Navod.show(k || Navod.i);
  },

  show(k: number): void {
    Navod.i = Math.max(0, Math.min(sections.length - 1, k));
    const entries = document.querySelectorAll("#navod .nv-toc > button");
    entries.forEach((entry, i) => {
      entry.classList.toggle("on", i === Navod.i);
      entry.ariaCurrent = String(i === Navod.i);
    });
    const page = document.querySelector<HTMLElement>("#navod .nv-main")!;
    const turnsByKey = page.querySelector(".nv-nav")?.contains(document.activeElement);
    render(sectionPage(Navod.i), page);
    if (turnsByKey) page.querySelector<HTMLElement>(".nv-nav > .pri")!.focus({ preventScroll: true });
    page.scrollTop = 0;
    entries[Navod.i].scrollIntoView({ block: "nearest", inline: "nearest" });
  },

  close(): void {
    document.body.style.overflow = "";
    closeLayer();
  },
};

export function setUpManual(): void {
  byId("helpBtn").addEventListener("click", () => Navod.open(0));
}

function build(): HTMLElement {
  const layer = document.createElement("div");
  layer.id = "navod";
  layer.role = "dialog";
  layer.ariaModal = "true";
  layer.setAttribute("aria-labelledby", "nvTitle");
  const { title } = texts.manual;
  const { close } = texts.app.dialogs;
  render(
    html`
      <div class="nv-top">
        <h2 id="nvTitle">${icon("book-open")} ${title}</h2>
        <button class="icon-only" type="button" aria-label=${close} @click=${() => Navod.close()}>${icon("x")}</button>
      </div>
      <div class="nv-body">
        <nav class="nv-toc" @click=${choose}></nav>
        <div class="nv-main"></div>
      </div>
    `,
    layer,
  );
  document.body.append(layer);
  return layer;
}

function listSections(): void {
  const entries = sections.map((_, i) => html`<button type="button" data-k=${i}>${titleOf(i)}</button>`);
  render(entries, document.querySelector<HTMLElement>("#navod .nv-toc")!);
}

const titleOf = (i: number) => `${i + 1}. ${sections[i].t}`;

function choose({ target }: Event): void {
  const entry = (target as Element).closest<HTMLElement>("[data-k]");
  if (entry) Navod.show(Number(entry.dataset.k));
}

/** The texts are the app's own, so their markup may go into the page. */
function sectionPage(i: number) {
  const { img, p, li, tip } = sections[i];
  const picture = img && pictures?.[img];
  const missing = img ? html`<p class="hint">${texts.manual.noPicture}</p>` : nothing;
  return html`
    <h2>${titleOf(i)}</h2>
    <p>${unsafeHTML(p)}</p>
    <div class=${picture ? "nv-row pictured" : "nv-row"}>
      ${picture ? html`<img src=${picture} alt="" />` : missing}
      ${li ? html`<ol>${li.map((point) => html`<li><span>${unsafeHTML(point)}</span></li>`)}</ol>` : nothing}
    </div>
    ${tip ? html`<p class="nv-tip">💡 ${tip}</p>` : nothing}
    ${turning(i)}
  `;
}

/** The reader turns the pages with one button: it stays the same element, and its title says where it leads. */
function turning(i: number) {
  const { back, next, done } = texts.manual;
  const last = i === sections.length - 1;
  const forward = last
    ? html`<button class="pri" type="button" data-n="x">${done}</button>`
    : html`<button class="pri" type="button" data-n="1" data-repeat title=${titleOf(i + 1)}>${next}</button>`;
  return html`
    <div class="nv-nav" @click=${turn}>
      ${i > 0 ? html`<button type="button" data-n="-1" data-repeat title=${titleOf(i - 1)}>${back}</button>` : nothing} ${forward}
    </div>
  `;
}

function turn({ target }: Event): void {
  const by = (target as Element).closest<HTMLElement>("[data-n]")?.dataset.n;
  if (by === "x") Navod.close();
  else if (by) Navod.show(Navod.i + Number(by));
}
