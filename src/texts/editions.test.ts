import { expect, test } from "vitest";
import { sections as csGuide } from "../manual/content/cs";
import { sections as deGuide } from "../manual/content/de";
import { sections as enGuide } from "../manual/content/en";
import { sections as huGuide } from "../manual/content/hu";
import { sections as skGuide } from "../manual/content/sk";
import type { ManualSection } from "../manual/section";
import { news as csNews } from "../settings/news/cs";
import { news as deNews } from "../settings/news/de";
import { news as enNews } from "../settings/news/en";
import { news as huNews } from "../settings/news/hu";
import { news as skNews } from "../settings/news/sk";
import { type Texts, useTexts } from ".";
import { cs } from "./cs";
import { de } from "./de";
import { en } from "./en";
import { hu } from "./hu";
import { loginTexts } from "./login";
import { sk } from "./sk";
import { textsIn } from "./testing";

/** Texts that are the same in several languages: names, and words that they have all taken over. */
const EVERYWHERE = ["Detail (1 min)", "Standard", "Standard (80 %)", "Normal", "online", "Vyšší"];

/** With the letters that the language has beside a to z. Ø is the sign for a diameter. */
const editions = [
  edition(sk, skGuide, skNews, loginTexts.sk, "áäčďéíĺľňóôŕšťúýž"),
  edition(en, enGuide, enNews, loginTexts.en, ""),
  edition(cs, csGuide, csNews, loginTexts.cs, "áčďéěíňóřšťúůýž"),
  edition(hu, huGuide, huNews, loginTexts.hu, "áéíóöőúüű"),
  edition(de, deGuide, deNews, loginTexts.de, "äöüß"),
];

function edition(table: Texts, guide: ManualSection[], news: string[][], login: object, letters: string) {
  useTexts(table);
  const { lang, ...rest } = table;
  const said = textsIn([rest, guide.map(({ t, p, li, tip }) => [t, p, li, tip]), news, login]);
  return { lang, letters, texts: new Set(said.filter((text) => !EVERYWHERE.includes(text))) };
}

const wordsOf = (text: string) => text.toLowerCase().match(/\p{L}{2,}/gu) ?? [];

/** The words of the first edition's texts that the second doesn't have. */
const ownWords = (texts: Set<string>, others: Set<string>) =>
  new Set([...texts].filter((text) => !others.has(text)).flatMap(wordsOf));

test.each(editions)("$lang: written with the letters of its language", ({ letters, texts }) => {
  const foreign = new RegExp(`(?![a-zø${letters}])\\p{Script=Latin}`, "iu");
  expect([...texts].filter((text) => foreign.test(text))).toEqual([]);
});

/**
 * Czech and Slovak share whole sentences, and all editions share names. A shared text is in the wrong language when it
 * has a word that only the other edition uses elsewhere.
 */
test.each(editions)("$lang: no text of another edition", ({ lang, texts }) => {
  const strays = editions.flatMap((other) => {
    if (other.lang === lang) return [];
    const own = ownWords(texts, other.texts);
    const foreign = ownWords(other.texts, texts);
    const isStray = (text: string) => wordsOf(text).some((word) => foreign.has(word) && !own.has(word));
    return [...texts].filter((text) => other.texts.has(text) && isStray(text));
  });
  expect(strays).toEqual([]);
});
