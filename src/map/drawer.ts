/**
 * The options drawer: the app's menu. The folders register groups and items, each with its order: in the body 10 app
 * mode, 20 guides, 30–70 features, 80 sounds, 90 app and account, 100 advanced, 110 and 120 voice; in the group "app and
 * account" 1–19 scan handling, sharing and units, 20 scan import, 30 languages, 40–69 features, 80 sign-out, 85 backup,
 * 90 legal information.
 */

import "./drawer.css";
import { appPageOf, LANGUAGES, type Language } from "../app/settings";
import { byId, html, query, render, type TemplateResult } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { openLayer } from "../base/layer";
import { news } from "../base/operation";
import { insertInOrder } from "../base/ordered";
import { texts } from "../texts";

/** Controls that only show a stored value read it now: another tablet of the account may have changed it. */
export const menuOpened = news();

/** The order of the groups that several folders add to, by the name of their icon. A group appears with its first item. */
const groupOrders = { map: 30, anchor: 40, radar: 50, box: 60, download: 70, smartphone: 90 };
export type DrawerGroupKey = keyof typeof groupOrders;

interface DrawerGroup {
  /** Also its icon. Two groups may have the same key. */
  key: IconName;
  title: string;
  order: number;
}

/** Adds a closed group and returns it, for the items that go into it. */
export function addDrawerGroup({ key, title, order }: DrawerGroup): HTMLDetailsElement {
  const group = document.createElement("details");
  group.className = "drw-grp";
  group.dataset.ic = key;
  const markup = html`
    <summary>${icon(key)} <span>${title}</span> <span class="cnt"></span></summary>
    <div class="opts"></div>
  `;
  render(markup, group);
  insertInOrder(byId("drwBody"), group, order);
  return group;
}

interface DrawerItem {
  /** A group that `addDrawerGroup` returned, or one of the drawer's own; without one the item stands between the groups. */
  group?: HTMLElement | DrawerGroupKey;
  order: number;
  content: TemplateResult | HTMLElement;
}

/** Adds a block and returns it. Its owner may render into it again. */
export function addDrawerItem({ group, order, content }: DrawerItem): HTMLElement {
  const item = document.createElement("div");
  item.className = "drw-item";
  render(content, item);
  insertInOrder(group ? optionsOf(group) : byId("drwBody"), item, order);
  return item;
}

function optionsOf(group: HTMLElement | DrawerGroupKey): HTMLElement {
  const element = group instanceof HTMLElement ? group : ownGroup(group);
  return element.querySelector<HTMLElement>(".opts")!;
}

const ownGroup = (key: DrawerGroupKey) =>
  query(`#drwBody [data-ic="${key}"]`) ??
  addDrawerGroup({ key, title: texts.map.drawer.groups[key], order: groupOrders[key] });

/** Each group tells how many of its switches are on, and the menu button how many there are in all. */
export function updateDrawerCounts(): void {
  let total = 0;
  for (const group of document.querySelectorAll("#drwBody .drw-grp")) {
    const on = group.querySelectorAll(".drw-item > label input[type=checkbox]:checked").length;
    group.querySelector(".cnt")!.textContent = on ? `${on} ${texts.map.drawer.on}` : "";
    total += on;
  }
  const badge = byId("menuCnt");
  badge.textContent = String(total);
  badge.hidden = total === 0;
}

const languageNames: Record<Language, string> = { sk: "SK", en: "EN", cs: "CZ", hu: "HU", de: "DE" };

function buildLanguageLinks(): void {
  for (const nav of document.querySelectorAll<HTMLElement>("#hdrLang, #drwLang")) {
    const links = LANGUAGES.map(
      (language) => html`
        <a
          href=${languageTarget(language)}
          lang=${language}
          data-lang=${language}
          aria-current=${language === texts.lang}
        >${languageNames[language]}</a>
      `,
    );
    render(links, nav);
  }
}

/** A host with accounts chooses the edition itself; elsewhere the editions are files beside each other. */
export function languageTarget(language: Language): string {
  if (window.QLM_NATIVE) return `${language}.html`;
  if (window.QLM_SRV || window.QLM_GUEST) return `?lang=${language}`;
  return appPageOf(language);
}

export function setUpDrawer(): void {
  addDrawerItem({
    group: "smartphone",
    order: 30,
    content: html`<b>${texts.map.language}</b><nav id="hdrLang" class="languages"></nav>`,
  });
  buildLanguageLinks();
  updateDrawerCounts();

  byId("menuBtn").addEventListener("click", () => menuOpen(true));
  byId("drwClose").addEventListener("click", () => menuOpen(false));
  byId("drwBg").addEventListener("click", () => menuOpen(false));
  byId("drwBody").addEventListener("input", updateDrawerCounts);
  byId("drwBody").addEventListener(
    "toggle",
    ({ target }) => bringIntoSight(target as HTMLDetailsElement),
    true,
  );
}

/**
 * Scrolls to an opened group, or at the menu's foot its content would be out of sight. Some groups are filled only when
 * they open, so this waits for the next frame.
 */
function bringIntoSight(group: HTMLDetailsElement): void {
  if (group.open) requestAnimationFrame(() => group.scrollIntoView({ behavior: "smooth", block: "nearest" }));
}

let closeLayer = () => {};

/** Opens or closes the menu. */
export function menuOpen(open: boolean): void {
  const drawer = byId("drawer");
  if (drawer.hidden !== open) return;
  byId("menuBtn").setAttribute("aria-expanded", String(open));
  document.body.classList.toggle("drw-open", open);
  if (!open) {
    closeLayer();
    return;
  }
  // Some browsers don't focus a pressed button, and the focus is to return to it.
  byId("menuBtn").focus();
  closeLayer = openLayer(drawer, {
    onEscape: () => menuOpen(false),
    focus: () => byId("drwClose").focus(),
    isModal: true,
  });
  menuOpened();
  updateDrawerCounts();
}
