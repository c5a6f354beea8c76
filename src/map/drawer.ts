/**
 * The options drawer: the app's menu. Rooms register groups and items, each with its place in the order:
 * in the body 10 app mode, 20 guides, 30–70 features, 80 sounds, 90 app and account, 100 advanced, 110 and 120 voice;
 * in the group "app and account" 1–19 scan handling, sharing and units, 20 scan import, 30 languages, 40–69 features,
 * 80 sign-out, 85 backup, 90 legal information.
 */

import "./drawer.css";
import { menuOpen } from "../app/operations";
import { appPageOf, LANGUAGES, type Language } from "../app/settings";
import { byId, html, query, render, type TemplateResult } from "../base/dom";
import { keepFocusInside } from "../base/focus";
import { type IconName, icon } from "../base/icons";
import { texts } from "../texts";
import type { FeatureToggle } from "./markup";

interface FeatureGroup {
  key: IconName & keyof typeof texts.drawer.groups;
  place: number;
  features: FeatureToggle[];
}

const featureGroups: FeatureGroup[] = [
  { key: "map", place: 30, features: ["xType", "xMud", "xPlat", "xChan"] },
  { key: "anchor", place: 40, features: ["xLine", "xBand", "xEdge", "xCast"] },
  { key: "radar", place: 50, features: ["xEcho2", "xFlash", "xFishD"] },
  { key: "box", place: 60, features: ["xFly", "xClip"] },
  { key: "download", place: 70, features: ["xKmz", "xOff"] },
  { key: "smartphone", place: 90, features: ["xLast", "xCache", "xSync"] },
];
/** The places of a group's features are 40, 50, 60 …: other rooms put their items above and below. */
const FIRST_FEATURE = 40;

/** "App and account", the one group that many rooms add to; null until the drawer is built. */
let appGroup: HTMLElement | null = null;
/** What was registered before that. */
const waiting: (() => void)[] = [];
const places = new WeakMap<Element, number>();

export interface DrawerGroup {
  /** Also its icon. Two groups may have the same key. */
  key: IconName;
  title: string;
  place: number;
}

/** Adds a closed group and returns it, for the items that go into it. */
export function addDrawerGroup({ key, title, place }: DrawerGroup): HTMLElement {
  const group = document.createElement("details");
  group.className = "drw-grp";
  group.dataset.ic = key;
  const markup = html`
    <summary>${icon(key)} <span>${title}</span> <span class="cnt"></span></summary>
    <div class="opts"></div>
  `;
  render(markup, group);
  whenBuilt(() => insert(byId("drwBody"), group, place));
  return group;
}

export interface DrawerItem {
  /** A group that `addDrawerGroup` returned, or "app and account"; without one the item stands between the groups. */
  group?: HTMLElement | "smartphone";
  place: number;
  content: TemplateResult | HTMLElement;
}

/** Adds a block and returns it. Its owner may render into it again. */
export function addDrawerItem({ group, place, content }: DrawerItem): HTMLElement {
  const item = document.createElement("div");
  item.className = "drw-item";
  render(content, item);
  if (group instanceof HTMLElement) insert(optionsOf(group), item, place);
  else whenBuilt(() => insert(group ? optionsOf(appGroup!) : byId("drwBody"), item, place));
  return item;
}

function whenBuilt(add: () => void): void {
  if (appGroup) add();
  else waiting.push(add);
}

const optionsOf = (group: HTMLElement) => group.querySelector<HTMLElement>(".opts")!;

function insert(parent: HTMLElement, element: HTMLElement, place: number): void {
  places.set(element, place);
  const next = [...parent.children].find((child) => (places.get(child) ?? 0) > place);
  parent.insertBefore(element, next ?? null);
}

/** Takes the features out of their card, and the scan import and the languages out of the header. */
export function buildDrawerGroups(): void {
  for (const { key, place, features } of featureGroups) {
    const group = addDrawerGroup({ key, title: texts.drawer.groups[key], place });
    features.forEach((id, i) => {
      const item = query(`#features [data-feature="${id}"]`);
      if (item) insert(optionsOf(group), item, FIRST_FEATURE + 10 * i);
    });
    if (key === "smartphone") appGroup = group;
  }
  for (const add of waiting.splice(0)) add();
  query("#features")?.remove();

  const scanImport = query("#addScans");
  if (scanImport) addDrawerItem({ group: "smartphone", place: 20, content: scanImport });
  query("#csv")?.addEventListener("change", () => menuOpen(false));

  const languages = query("#hdrLang");
  if (languages) {
    const content = html`<b>Jazyk / Language</b>${languages}`;
    addDrawerItem({ group: "smartphone", place: 30, content });
  }
}

/** Each group tells how many of its switches are on, and the menu button how many there are in all. */
export function updateDrawerCounts(): void {
  let total = 0;
  for (const group of document.querySelectorAll("#drwBody .drw-grp")) {
    const on = group.querySelectorAll(".drw-item > label input[type=checkbox]:checked").length;
    group.querySelector(".cnt")!.textContent = on ? `${on} ${texts.drawer.on}` : "";
    total += on;
  }
  const badge = byId("menuCnt");
  badge.textContent = String(total);
  badge.hidden = total === 0;
}

const languageNames: Record<Language, string> = { sk: "SK", en: "EN", cs: "CZ", hu: "HU", de: "DE" };

export function buildLanguageLinks(): void {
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
  buildDrawerGroups();
  buildLanguageLinks();
  updateDrawerCounts();

  menuOpen.extend((previous) => (open) => {
    previous(open);
    show(open);
  });
  byId("menuBtn").addEventListener("click", () => menuOpen(true));
  byId("drwClose").addEventListener("click", () => menuOpen(false));
  byId("drwBg").addEventListener("click", () => menuOpen(false));
  byId("drwBody").addEventListener("input", updateDrawerCounts);
  byId("drawer").addEventListener("keydown", (event) => keepFocusInside(byId("drawer"), event));
  document.addEventListener("keydown", (event) => {
    if (event.key === "Escape" && !byId("drawer").hidden) menuOpen(false);
  });
}

function show(open: boolean): void {
  byId("drawer").hidden = !open;
  byId("menuBtn").setAttribute("aria-expanded", String(open));
  document.body.classList.toggle("drw-open", open);
  if (open) updateDrawerCounts();
  byId(open ? "drwClose" : "menuBtn").focus();
}
