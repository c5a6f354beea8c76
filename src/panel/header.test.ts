// @vitest-environment happy-dom

import { expect, test } from "vitest";
import { render } from "../base/dom";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { Live } from "../boat/live";
import { tripBy } from "../mission/trip-route";
import { boatMode } from "./boat-mode-markup";
import { arrival, shortWay, showHeader } from "./header";

test.each([
  [134.6, "135"],
  [999.6, "1000"],
  [1000, "1.0k"],
  [1234, "1.2k"],
])("%d m reads %s", (metres, text) => expect(shortWay(metres)).toBe(text));

test.each([
  [50 / 1.2, "~40 s"],
  [1, "~5 s"],
  [300 / 1.2, "~4 min"],
  [50 / 0, "· · ·"],
])("an arrival in %d s reads %s", (seconds, text) => expect(arrival(seconds)).toBe(text));

test("unusual figures say first what they are", () => {
  render(boatMode(), document.body);
  const first = () => {
    showHeader();
    return [...document.querySelectorAll(".qline > *")].find(({ textContent }) => textContent)?.textContent;
  };
  Object.assign(Live, { hist: [{ d: 2 }, { d: 3 }], eoff: 1 });
  expect(first()).toBe("on the sonar · from the tablet / depth");
  Live.eoff = 0;
  expect(first()).toMatch(/^\d+:\d+/);
  Auto.boat = { lat: 48, lon: 17, t: 0 };
  Course.setOff(tripBy({ lat: 48.001, lon: 17, note: "" }, []));
  expect(first()).toBe("boat heading to a point · remaining · arrival");
});
