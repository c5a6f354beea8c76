// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { cs as csTexts } from "../texts/cs";
import { de as deTexts } from "../texts/de";
import { en as enTexts } from "../texts/en";
import { hu as huTexts } from "../texts/hu";
import { sk as skTexts } from "../texts/sk";
import { news as cs } from "./news/cs";
import { news as de } from "./news/de";
import { news as en } from "./news/en";
import { news as hu } from "./news/hu";
import { news as sk } from "./news/sk";
import { newsReleases } from "./news-releases";
import { WhatsNew } from "./whats-new";

const each = [
  { language: "en", news: en, table: enTexts },
  { language: "sk", news: sk, table: skTexts },
  { language: "cs", news: cs, table: csTexts },
  { language: "de", news: de, table: deTexts },
  { language: "hu", news: hu, table: huTexts },
];

function wordsOf(value: unknown): string[] {
  if (typeof value === "string") return [value];
  return value && typeof value === "object" ? Object.values(value).flatMap(wordsOf) : [];
}

test.each(each)("$language: a text for each icon, and ways through menus that exist", ({ news, table }) => {
  expect(news.map(({ length }) => length)).toEqual(newsReleases.map(({ icons }) => icons.length));
  const words = new Set([...wordsOf(table)]);
  const ways = news.flat().flatMap((text) => /[^.?!]+ → .+$/.exec(text)?.[0].trim().split(" → ") ?? []);
  expect(ways.filter((name) => !words.has(name))).toEqual([]);
});

beforeEach(() => localStorage.clear());

test.each([
  ["nothing yet", null, 1],
  ["a release that is no longer told of", "2026-01-01", 1],
  ["the newest", newsReleases[0].id, 3],
  ["the one before it", newsReleases[1].id, 1],
  ["the fourth", newsReleases[3].id, 3],
  ["the sixth", newsReleases[5].id, 4],
])("a user who has seen %s is shown the right releases", (_, stored, count) => {
  if (stored) localStorage.setItem("qlm-news-seen", stored);
  expect(WhatsNew.list()).toEqual(newsReleases.slice(0, count));
});
