import type { Texts } from "..";

export const news: Texts["news"] = {
  title: "Čo je nové",
  notLoaded: "Novinky sa nepodarilo načítať. Skús to znova s internetom.",
};
