/*
 * Holds the heading and the load-failure message for the news.
 */
import type { Texts } from "..";

export const news: Texts["news"] = {
  title: "Újdonságok",
  notLoaded: "Az újdonságokat nem sikerült betölteni. Próbáld újra internettel.",
};
