import type { Texts } from "..";

export const news: Texts["news"] = {
  title: "Co je nového",
  notLoaded: "Novinky se nepodařilo načíst. Zkus to znovu s internetem.",
};
