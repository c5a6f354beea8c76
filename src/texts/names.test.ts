import { expect, test } from "vitest";
import { cs } from "./cs";
import { de } from "./de";
import { en } from "./en";
import { hu } from "./hu";
import { sk } from "./sk";

/** Quoted, but no name of a control: another program's export, a sentence's beginning, the app for the tablet. */
const OTHER = /^Scan data$|…$|^QLM /;
/** Short for the list's heading and for the import's button; a word that is spoken. */
const KNOWN = [
  ...["stop", "Stopp"],
  ...["Scans on map", "Add scans"],
  ...["My scans", "Moje skeny", "Felvételeim", "Meine Scans"],
];

function textsIn(table: unknown): string[] {
  if (typeof table === "string") return [table];
  if (typeof table === "function") return [String(table("", "", "", ""))];
  return Object.values(table ?? {}).flatMap(textsIn);
}

test.each([sk, en, cs, hu, de])("$lang: hints call the controls by their names", (table) => {
  const all = textsIn(table);
  const quoted = all.flatMap((text) => [...text.matchAll(/[„“]([^„“”]{2,40})[“”]/g)].map(([, name]) => name));
  const unknown = quoted.filter((name) => !all.includes(name) && !KNOWN.includes(name) && !OTHER.test(name));
  expect(unknown).toEqual([]);
});
