import type { Texts } from "..";

export const news: Texts["news"] = {
  title: "Co je nového",
};
