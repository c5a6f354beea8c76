// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { paletteAt } from "./colour-scale";
import { choosePalette, echoHardPalette, loadPalettes, paletteOffers, palettesOf } from "./palettes";

// The choice lives in the module, so clearing the store isn't enough: loading again brings back
// the defaults.
beforeEach(() => {
  localStorage.clear();
  loadPalettes();
});

// The house palette has stops at 0 and 0.14, so 0.07 is the plain mean of their colours: green is
// (244 + 205) / 2 = 224.5. Positions outside 0 to 1 take the nearer end.
test.each([
  ["the first stop", 0, [255, 244, 176]],
  ["halfway between two stops, not rounded", 0.07, [254, 224.5, 136]],
  ["the last stop", 1, [52, 24, 104]],
  ["above the deepest", 3, [52, 24, 104]],
  ["below the shallowest", -1, [255, 244, 176]],
  ["no number", Number.NaN, [52, 24, 104]],
])("depth colour of %s", (_, position, colour) => {
  expect(paletteAt(palettesOf("depth").depthPalette, position)).toEqual(colour);
});

test("each mode keeps its own choice, and an unchanged choice the same palette", () => {
  const house = palettesOf("depth").depthPalette;
  choosePalette("relief", "mono");
  expect(palettesOf("depth").depthPalette).toBe(house);
  expect(paletteAt(palettesOf("relief").depthPalette, 0.5)).toEqual([137.5, 137.5, 137.5]);

  // Mud shares the hardness family but has its own choice, so the sonar must keep the very same
  // object.
  const sonar = echoHardPalette();
  choosePalette("mud", "mono");
  expect(palettesOf("mud").hardPalette).not.toBe(sonar);
  expect(echoHardPalette()).toBe(sonar);
});

// An inherited name passes as a string and is stopped only by the check for own keys; an object as
// a choice is refused before that lookup.
test.each([
  ["a word that every object answers to", '{"depth":"constructor"}'],
  ["no key at all", '{"depth":{"toString":1}}'],
  ["no JSON", "{"],
])("stored choice that is %s: the house palette", (_, text) => {
  localStorage.setItem("qlm-pal", text);
  loadPalettes();
  expect(paletteAt(palettesOf("depth").depthPalette, 0)).toEqual([255, 244, 176]);
});

test("members of other versions are stored again", () => {
  localStorage.setItem("qlm-pal", '{"depth":"warm","later":"kept"}');
  loadPalettes();
  expect(
    paletteOffers("depth")
      .filter(({ chosen }) => chosen)
      .map(({ name }) => name),
  ).toEqual(["Warm"]);
  // Any choice writes the whole record back, including the entry that no mode uses.
  choosePalette("weed", "mono");
  expect(JSON.parse(localStorage.getItem("qlm-pal")!)).toMatchObject({
    depth: "warm",
    weed: "mono",
    later: "kept",
  });
});
