// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { setUpSmoothing } from "./smoothing";

// The sliders start at the values of usualSmoothing, so a case that expects 80, 0.7 and 1.5 shows
// that nothing stored was applied.
beforeEach(() => {
  localStorage.clear();
  document.body.innerHTML = `
    <input id="eSmT" type="range" max="400" value="80" />
    <input id="eSmV" type="range" max="5" step="0.1" value="0.7" />
    <input id="eSharp" type="range" max="1.5" step="0.05" value="1.5" />
  `;
});

const values = () => [...document.querySelectorAll("input")].map(({ value }) => value);

// The old record is keyed by slider ids and holds text, which is converted to numbers under t, v
// and s. Three zeros are dropped only while the qlm-echo-fix1 flag is unset.
test.each([
  [
    "the record of an older version moves",
    { "qlm-echo-mine": { eSmT: "120", eSmV: "2", eSharp: "0.5" } },
    ["120", "2", "0.5"],
  ],
  ["zeros that nobody chose go", { "qlm-echo-sm": { t: 0, v: 0, s: 0 } }, ["80", "0.7", "1.5"]],
  [
    "zeros chosen since then stay",
    { "qlm-echo-fix1": 1, "qlm-echo-sm": { t: 0, v: 0, s: 0 } },
    ["0", "0", "0"],
  ],
  [
    "what can't be read leaves the sliders alone",
    { "qlm-echo-sm": { t: "soft", v: null } },
    ["80", "0.7", "1.5"],
  ],
])("%s", (_, stored, expected) => {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value));
  // Storage has to be filled first, because the move and the first reading happen during this
  // call.
  setUpSmoothing();
  expect(values()).toEqual(expected);
  expect(localStorage.getItem("qlm-echo-mine")).toBeNull();
});
