/** Numbers with their words. Each language has its own rule for the form of a word after a number. */

import { texts } from "../texts";

/** The forms after one, after a few (Slovak, Czech) and after all other numbers; some languages need only one or two. */
type WordForms = readonly string[];

let rules: Intl.PluralRules | null = null;

export function wordAfter(n: number, forms: WordForms): string {
  if (rules?.resolvedOptions().locale !== texts.lang) rules = new Intl.PluralRules(texts.lang);
  const category = rules.select(n);
  return category === "one" ? forms[0] : category === "few" ? forms[1] : forms[forms.length - 1];
}

/** "3 scans". */
export const countOf = (n: number, forms: WordForms) => `${n} ${wordAfter(n, forms)}`;
