/** Tells what the last releases have brought: by itself once after an update, and from the menu. */

import "./whats-new.css";
import { isLoading } from "../app/loading";
import { withPart } from "../app/parts";
import { hasAccess, testMode } from "../app/session";
import { steadyNow } from "../base/clock";
import { html, nothing, query, render } from "../base/dom";
import { letRead } from "../base/glance";
import { icon } from "../base/icons";
import { openLayer } from "../base/layer";
import { fmtDay } from "../base/moments";
import { canReadStore, readText, writeText } from "../base/store";
import { menuOpen } from "../map/drawer";
import { texts } from "../texts";
import { UiMode } from "./app-mode";
import { addGuideButton } from "./guide-button";
import { type NewsRelease, newsReleases } from "./news-releases";
import { buildStamp } from "./version";

/** The number of releases that are shown to a user who has seen all of them, and the most for one who comes back late. */
const AGAIN = 3;
const MOST = 4;
/** The first attempt to open by itself, the pause between attempts, and when it no longer waits for a dialog. */
const FIRST = 2500;
const PAUSE = 1500;
const PATIENCE = 25_000;

/** The texts of all releases, in their order. */
const contents: Record<string, () => Promise<{ news: string[][] }>> = {
  sk: () => import("./news/sk"),
  en: () => import("./news/en"),
  cs: () => import("./news/cs"),
  hu: () => import("./news/hu"),
  de: () => import("./news/de"),
};

let opening = false;
let closeLayer = () => {};

export const WhatsNew = {
  k: "qlm-news-seen",

  cur: (): NewsRelease => newsReleases[0],
  /** Also true without a store: nobody could mark the news as seen, and it would open at every start. */
  seen: (): boolean => !canReadStore() || readText(WhatsNew.k) === WhatsNew.cur().id,
  mark: (): boolean => writeText(WhatsNew.k, WhatsNew.cur().id),

  /** The releases that are newer than the last one that was seen. */
  list(): NewsRelease[] {
    const stored = readText(WhatsNew.k);
    const newer = newsReleases.findIndex(({ id }) => id === stored);
    if (newer < 0) return newsReleases.slice(0, 1);
    return newsReleases.slice(0, newer ? Math.min(newer, MOST) : AGAIN);
  },

  async show(): Promise<void> {
    if (opening || query("#newsDlg")) return;
    opening = true;
    try {
      await withPart(contents[texts.lang], ({ news }) => open(news));
    } finally {
      opening = false;
    }
  },

  close(): void {
    closeLayer();
    query("#newsDlg")?.remove();
    WhatsNew.mark();
  },
};

export function setUpNews(): void {
  addGuideButton("newsBtn", "sparkles", texts.settings.news.title, () => {
    menuOpen(false);
    void WhatsNew.show();
  });
  if (testMode() || !hasAccess()) return;
  // A newcomer is shown no news, because the whole app is new to him. This is asked now: a moment later he may have saved a spot,
  // and count as an experienced user.
  const isNewcomer = canReadStore() && readText(WhatsNew.k) === null && UiMode.def() === "simple";
  if (isNewcomer) WhatsNew.mark();
  else setTimeout(openByItself, FIRST, steadyNow());
}

function openByItself(since: number): void {
  if ((isLoading() || query("dialog[open]")) && steadyNow() - since < PATIENCE) {
    setTimeout(openByItself, PAUSE, since);
    return;
  }
  if (!WhatsNew.seen()) void WhatsNew.show();
}

function open(news: string[][]): void {
  const releases = WhatsNew.list();
  const dialog = document.createElement("div");
  dialog.id = "newsDlg";
  dialog.className = "newsdlg";
  dialog.role = "dialog";
  dialog.ariaModal = "true";
  dialog.setAttribute("aria-labelledby", "newsTitle");
  dialog.addEventListener("click", ({ target }) => target === dialog && WhatsNew.close());
  const { close } = texts.app.dialogs;
  render(
    html`
      <div class="newsbox">
        <div class="newshd">
          ${icon("sparkles")}
          <h2 id="newsTitle">${texts.settings.news.title}<small>${fmtDay(releases[0].day)} · ${buildStamp}</small></h2>
          <button class="newsx icon-only" type="button" aria-label=${close} @click=${WhatsNew.close}>${icon("x")}</button>
        </div>
        <div class="newsli" tabindex="0">
          ${releases.map(({ day, icons }, i) => [
            releases.length > 1 ? html`<h3 class="newsday">${fmtDay(day)}</h3>` : nothing,
            icons.map((name, j) => html`<p><span class="nic">${icon(name)}</span> ${news[i][j]}</p>`),
          ])}
        </div>
        <button class="newsok pri" type="button" @click=${WhatsNew.close}>${texts.app.dialogs.understood}</button>
      </div>
    `,
    dialog,
  );
  document.body.append(dialog);
  letRead(dialog);
  // No key closes the news: they have to be closed by hand.
  closeLayer = openLayer(dialog, {
    focus: () => dialog.querySelector<HTMLElement>(".newsok")!.focus(),
    isModal: true,
  });
}
