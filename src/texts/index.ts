/** The texts of the page's language. English defines what a table holds; the page's edition sets the table at start. */

import type { en } from "./en";

export type Texts = typeof en;

/** A section of the legal texts: its title, then paragraphs. A list among them stands for bullets, `**…**` for bold. */
export type LegalSection = [string, ...(string | string[])[]];

export let texts: Texts;

export function useTexts(table: Texts): void {
  texts = table;
}
