/** Numbers with their words: which form a word takes after a number, each language has its own rule for. */

import { texts } from "../texts";

/** For one, for a few (Slovak, Czech) and for all other numbers; fewer where the language needs fewer. */
type WordForms = readonly string[];

let rules: Intl.PluralRules | null = null;

export function wordAfter(n: number, forms: WordForms): string {
  if (rules?.resolvedOptions().locale !== texts.lang) rules = new Intl.PluralRules(texts.lang);
  const category = rules.select(n);
  return category === "one" ? forms[0] : category === "few" ? forms[1] : forms[forms.length - 1];
}

/** "3 scans". */
export const countOf = (n: number, forms: WordForms) => `${n} ${wordAfter(n, forms)}`;
