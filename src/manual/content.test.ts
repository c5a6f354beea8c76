import { expect, test } from "vitest";
import { cs as csTexts } from "../texts/cs";
import { de as deTexts } from "../texts/de";
import { en as enTexts } from "../texts/en";
import { hu as huTexts } from "../texts/hu";
import { sk as skTexts } from "../texts/sk";
import { sections as cs } from "./content/cs";
import { sections as de } from "./content/de";
import { sections as en } from "./content/en";
import { sections as hu } from "./content/hu";
import { sections as sk } from "./content/sk";
import type { ManualSection } from "./section";

const each = [
  { language: "en", sections: en, table: enTexts },
  { language: "sk", sections: sk, table: skTexts },
  { language: "cs", sections: cs, table: csTexts },
  { language: "de", sections: de, table: deTexts },
  { language: "hu", sections: hu, table: huTexts },
];

/** What all languages share of a text: its figures and how many controls it names. */
const shared = (text = "") => [text.match(/\d+/g) ?? [], text.split("<b>").length - 1];

const frame = ({ img, p, li = [], tip }: ManualSection) => ({
  img,
  points: [p, ...li].map(shared),
  tip: tip && shared(tip),
});

test.each(each)("$language: the same sections, pictures, points and figures", ({ sections }) => {
  expect(sections.map(frame)).toEqual(en.map(frame));
  expect(sections.map(({ li }) => li?.length)).toEqual([
    9, 6, 6, 7, 5, 8, 6, 10, 6, 6, 4, 5, 3, 8, 5, 5, 7, 3, 3,
  ]);
});

/** Names that stand on the controls themselves. */
const SIGNS = ["STOP", "3D"];

function wordsOf(value: unknown): string[] {
  // A long word may say where it breaks.
  if (typeof value === "string") return [value.replaceAll("\u00AD", "")];
  return value && typeof value === "object" ? Object.values(value).flatMap(wordsOf) : [];
}

test.each(each)("$language: whatever is bold is written on a control", ({ sections, table }) => {
  const words = new Set([...SIGNS, ...wordsOf(table)]);
  const named = sections.flatMap(({ p, li = [] }) =>
    [p, ...li].flatMap((text) => [...text.matchAll(/<b>(.*?)<\/b>/g)].map(([, name]) => name)),
  );
  expect(named.filter((name) => !words.has(name))).toEqual([]);
});
