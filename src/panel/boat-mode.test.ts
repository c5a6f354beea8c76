// @vitest-environment happy-dom

import { beforeAll, expect, test, vi } from "vitest";
import { render } from "../base/dom";
import { echoSettings } from "../live/settings";
import { useTexts } from "../texts";
import { en } from "../texts/en";
import { QLMQV, setUpBoatMode } from "./boat-mode";
import { boatMode } from "./boat-mode-markup";
import { autopilotPanel } from "./markup";

beforeAll(() => {
  useTexts(en);
  vi.stubGlobal(
    "ResizeObserver",
    class {
      observe() {}
    },
  );
  document.body.innerHTML = `
    <select id="ePal"><option value="raymarine"></option><option value="duha"></option></select>
    <div id="qlmHome"></div>`;
  const page = document.createElement("div");
  document.body.append(page);
  render([autopilotPanel(), boatMode()], page);
  setUpBoatMode();
});

const orderOf = (parent: string) =>
  [...document.querySelector(parent)!.children].map((child) => child.id || child.className);

test("the screen takes map and panel, and gives them back to their places", () => {
  const before = orderOf("#autoPanel .apmain");
  QLMQV.show();
  expect([orderOf("#qMap"), orderOf("#qPanel")]).toEqual([["apbox"], ["autoPanel"]]);
  QLMQV.side("#qSettings");
  QLMQV.side("#qPanel");
  expect(document.querySelectorAll(".qside:not([hidden])")).toHaveLength(1);
  QLMQV.hide();
  expect([orderOf("#qMap"), orderOf("#qPanel")]).toEqual([[], []]);
  expect(orderOf("#autoPanel .apmain")).toEqual(before);
  expect(document.body.className).toBe("");
});

test.each([
  ["10", 20],
  ["95", 80],
  ["61.5", 61.5],
  ["0", 55],
  ["", 55],
])("a stored share of %j opens the map at %d %%", (stored, share) => {
  localStorage.setItem("qlm-qs", stored);
  QLMQV.show();
  QLMQV.hide();
  expect(QLMQV.sp).toBe(share);
});

test("a colour chosen for the live sonar is stored, and told to the recorded one once", () => {
  const changed = vi.fn();
  document.getElementById("ePal")!.addEventListener("change", changed);
  QLMQV.setv("pal", "duha");
  QLMQV.setv("pal", "duha");
  expect(changed).toHaveBeenCalledOnce();
  expect(document.querySelector("#qPal .on")!.getAttribute("data-k")).toBe("duha");
  expect(JSON.parse(localStorage.getItem("qlm-echo-q")!)).toEqual({ ...echoSettings, pal: "duha" });
});

test("the sonar's settings show the beam that was chosen in the panel", () => {
  const select = document.querySelector<HTMLSelectElement>("#autoBeam")!;
  select.value = "20";
  select.dispatchEvent(new Event("change"));
  expect(document.querySelector("#qBeamSeg .on")?.textContent?.trim()).toBe(en.panel.mission.beams[20]);
});
