/*
 * Checks the form of a word after a number by running the same five numbers through four
 * languages.
 */
import { expect, test } from "vitest";
import { useTexts } from "../texts";
import { cs } from "../texts/cs";
import { en } from "../texts/en";
import { hu } from "../texts/hu";
import { sk } from "../texts/sk";
import { countOf } from "./counted";

// 22 tells the few-form apart from the last one: in Slovak and Czech 2 takes the second form, 22
// the third.
test.each([
  [sk, ["sken", "skeny", "skenov"], ["0 skenov", "1 sken", "2 skeny", "5 skenov", "22 skenov"]],
  [cs, ["bod", "body", "bodů"], ["0 bodů", "1 bod", "2 body", "5 bodů", "22 bodů"]],
  [en, ["scan", "scans"], ["0 scans", "1 scan", "2 scans", "5 scans", "22 scans"]],
  [hu, ["pont"], ["0 pont", "1 pont", "2 pont", "5 pont", "22 pont"]],
])("a word takes the form that its language uses after the number", (table, forms, expected) => {
  useTexts(table);
  expect([0, 1, 2, 5, 22].map((n) => countOf(n, forms))).toEqual(expected);
});
