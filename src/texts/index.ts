/** The texts of the page's language. English defines what a table holds; the page's edition sets the table at start. */

import type { en } from "./en";

export type Texts = typeof en;

export let texts: Texts;

export function useTexts(table: Texts): void {
  texts = table;
}
