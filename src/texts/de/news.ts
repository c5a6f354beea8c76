/*
 * Holds the German heading of the news list and the message for when loading it fails.
 */
import type { Texts } from "..";

/**
 * The settings texts carry their own copy of this title under news.title, so a new wording has to
 * be entered in both.
 */
export const news: Texts["news"] = {
  title: "Neuigkeiten",
  notLoaded: "Die Neuigkeiten konnten nicht geladen werden. Versuche es mit Internet noch einmal.",
};
