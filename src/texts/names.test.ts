import { expect, test } from "vitest";
import { cs } from "./cs";
import { de } from "./de";
import { en } from "./en";
import { hu } from "./hu";
import { sk } from "./sk";
import { textsIn } from "./testing";

/** Quoted texts that name no control: another program's export, a sentence's beginning, the app for the tablet. */
const OTHER = /^Scan data$|…$|^QLM /;
/** Names that no table has: a spoken word, a short form of the list's heading, a button of Android's. */
const KNOWN = ["stop", "Stopp", "Scans on map", "Install", "Inštalovať"];

test.each([sk, en, cs, hu, de])("$lang: hints call the controls by their names", (table) => {
  const all = textsIn(table);
  const quoted = all.flatMap((text) => [...text.matchAll(/[„“]([^„“”]{2,40})[“”]/g)].map(([, name]) => name));
  const unknown = quoted.filter((name) => !all.includes(name) && !KNOWN.includes(name) && !OTHER.test(name));
  expect(unknown).toEqual([]);
});
