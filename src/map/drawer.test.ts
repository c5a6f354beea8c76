// @vitest-environment happy-dom

import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { byId, html } from "../base/dom";
import { takeKeys } from "../base/keys";
import { readText, writeText } from "../base/store";
import { renderPage } from "../start/page";
import { addDrawerGroup, addDrawerItem, languageTarget, setUpDrawer } from "./drawer";
import { addFeature } from "./features";

const appGroup = () => document.querySelector('#drwBody [data-ic="smartphone"] .opts')!;
const count = (key: string) => document.querySelector(`#drwBody [data-ic="${key}"] .cnt`)!.textContent;

// The page is built once, so groups, items and switches that one test adds are still there in the
// next.
beforeAll(() => {
  renderPage();
  // Registered before the drawer's own language item, this one creates the group; its order of 80
  // must still put it behind the languages at 30.
  addDrawerItem({ group: "smartphone", order: 80, content: html`<button id="early"></button>` });
  setUpDrawer();
});

test("groups and items stand in their order, whenever they were registered", () => {
  addDrawerGroup({ key: "mic", title: "Voice", order: 110 });
  // Two groups share this key, so a lookup by key would find only one of them. Items for this
  // group therefore pass the returned element.
  const sounds = addDrawerGroup({ key: "volume-2", title: "Sounds", order: 80 });
  addDrawerGroup({ key: "volume-2", title: "Announcements", order: 120 });
  addDrawerItem({ order: 10, content: html`<b>App mode</b>` });
  addDrawerItem({ group: "smartphone", order: 3, content: html`<select id="late"></select>` });
  addDrawerItem({ group: sounds, order: 2, content: html`<select id="second"></select>` });
  addDrawerItem({ group: sounds, order: 1, content: html`<select id="first"></select>` });

  // Groups carry their key in `data-ic`; a block that stands between them has none and is listed
  // as "item".
  const body = [...byId("drwBody").children].map((child) => (child as HTMLElement).dataset.ic ?? "item");
  expect(body).toEqual("item volume-2 smartphone mic volume-2".split(" "));
  const items = [...appGroup().children].map((item) => item.querySelector("[id]")?.id);
  expect(items).toEqual(["late", "hdrLang", "early"]);
  expect([...sounds.querySelectorAll("select")].map((select) => select.id)).toEqual(["first", "second"]);
});

const flip = (id: string, on: boolean) => {
  byId<HTMLInputElement>(id).checked = on;
  // Setting `checked` from code fires no event. This one has to bubble, because the drawer listens
  // on its body and not on each switch.
  byId(id).dispatchEvent(new Event("input", { bubbles: true }));
};

test("a feature brings its hint and its control, which can be used only while it is on", () => {
  // Stored before the feature is added, so that the switch is expected to start on and its row to
  // be usable.
  writeText("qlm-xCast", "1");
  const control = html`<div id="row"></div>`;
  addFeature({ id: "xCast", group: "anchor", order: 40, control, shows: "row" });
  const item = byId("xCast").closest(".drw-item")!;
  // The label must be a direct child of the item, or the drawer's counts would miss its checkbox.
  expect([...item.children].map((child) => child.tagName)).toEqual(["LABEL", "P", "DIV"]);
  expect(byId("row").inert).toBe(false);
  flip("xCast", false);
  expect([byId("row").inert, readText("qlm-xCast")]).toEqual([true, "0"]);
});

test("the counts follow the switches, and the badge adds them up", () => {
  addFeature({ id: "xType", group: "map", order: 40, on: true });
  addFeature({ id: "xMud", group: "map", order: 50 });
  addFeature({ id: "xFlash", group: "radar", order: 40 });
  // The badge adds up all groups, so it is 1 only because the previous test left its own switch
  // off. A group with nothing on shows an empty text, not a zero.
  expect([count("map"), count("radar"), byId("menuCnt").textContent]).toEqual(["1 on", "", "1"]);

  flip("xMud", true);
  flip("xFlash", true);
  expect([count("map"), count("radar"), byId("menuCnt").textContent]).toEqual(["2 on", "1 on", "3"]);
  // With all three off the total is 0, which hides the badge.
  for (const id of ["xType", "xMud", "xFlash"]) flip(id, false);
  expect([count("map"), byId("menuCnt").hidden]).toEqual(["", true]);
});

test("it opens from the menu button, and Escape closes it, but ends nothing under it", () => {
  const under = vi.fn();
  // Taken before the menu opens, so that the menu's layer lies above it and gets Escape first.
  const release = takeKeys(under);
  const pressEscape = () => document.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  byId("menuBtn").click();
  expect([byId("drawer").hidden, document.activeElement?.id]).toEqual([false, "drwClose"]);
  pressEscape();
  // The focus returns to the button because opening the menu focuses it before the layer takes
  // over.
  expect([byId("drawer").hidden, document.activeElement?.id]).toEqual([true, "menuBtn"]);
  expect(under).not.toHaveBeenCalled();
  // With the menu closed, the same key now reaches the handler below.
  pressEscape();
  expect(under).toHaveBeenCalledOnce();
  release();
});

const account = { user: "Jano", csrf: "", approved: true, admin: false };

// The host is told by globals on the window. One left behind would decide the next case, as the
// native shell is asked for first.
afterEach(() => {
  for (const key of ["QLM_NATIVE", "QLM_SRV", "QLM_GUEST"] as const) delete window[key];
  history.replaceState(null, "", "/");
});

test.each([
  ["a plain page keeps its other parameters", {}, "/en.html?test&lang=en", "sk.html?test"],
  ["in either order", {}, "/en.html?lang=en&test", "sk.html?test"],
  ["a host with accounts takes the language alone", { QLM_SRV: account }, "/app?test", "?lang=sk"],
  ["and so with guests", { QLM_GUEST: { reg: "r", login: "l" } }, "/app?test", "?lang=sk"],
  [
    "the shell opens the edition",
    { QLM_NATIVE: true as const, QLM_SRV: account },
    "/en.html?test",
    "sk.html",
  ],
])("language link: %s", (_, host, address, target) => {
  // The globals are read at each call, so they can be set long after the drawer was built.
  Object.assign(window, host);
  // Changes the address without loading a page.
  history.replaceState(null, "", address);
  expect(languageTarget("sk")).toBe(target);
});
