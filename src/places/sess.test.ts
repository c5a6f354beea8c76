// @vitest-environment happy-dom

import { beforeEach, expect, test } from "vitest";
import { readText, writeText } from "../base/store";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { placeMade } from "./operations";
import { Sess } from "./sess";

let plans = 0;
placeMade.also(() => {
  plans++;
});

beforeEach(() => {
  localStorage.clear();
  Sess.init();
  plans = 0;
  AM.me = null;
  Sess.pos = null;
  Auto.homePt = null;
});

test.each([
  ["a good fix", { acc: 39.9 }, "tablet"],
  ["a fix without accuracy", {}, "tablet"],
  ["a fix of accuracy 0", { acc: 0 }, "tablet"],
  ["a poor fix", { acc: 40 }, "domov"],
])("%s of the tablet: the position is that of the %s", (_, fix, src) => {
  Auto.homePt = { lat: 1, lon: 1 };
  Sess.pos = { lat: 48, lon: 17, ...fix };
  expect(Sess.here()?.src).toBe(src);
});

test("a place made for the first scan leaves the boat's route alone, a new one drops it", () => {
  Sess.addScan("live:1");
  expect([plans, Sess.cur()?.scans]).toEqual([0, ["live:1"]]);
  Sess.create();
  expect(plans).toBe(1);
  Sess.forgetScan("live:1");
  Sess.init();
  expect(Sess.d.list.map(({ scans }) => scans)).toEqual([[], []]);
});

test("a place that nobody could locate lies where its first scan was made, and stays there", () => {
  Sess.addScan("live:1");
  expect(Sess.cur()?.lat).toBeNull();
  Sess.locate("live:1", { la: 48.1, lo: 17.2 });
  Sess.locate("live:1", { la: 50, lo: 14 });
  Sess.locate("live:2", { la: 50, lo: 14 });
  expect(Sess.cur()).toMatchObject({ lat: 48.1, lon: 17.2 });
});

test.each(["null", "{broken", '{"list":5}', '{"list":[null,{"name":"x"}],"cur":7}'])(
  "the stored text %s is an empty store, and is kept aside",
  (text) => {
    writeText("qlm-sess", text);
    Sess.init();
    expect(Sess.d.list).toEqual([]);
    expect(Sess.cur()).toBeUndefined();
    Sess.save();
    expect(readText("qlm-spare-sess")).toBe(text);
  },
);
