import type { Texts } from "..";

export const news: Texts["news"] = {
  title: "Čo je nové",
};
