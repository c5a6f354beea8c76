import type { Texts } from "..";

export const popups: Texts["popups"] = {
  outside: "mimo zmeranej oblasti",
  fromSwim: "od stanoviska:",
  fromTablet: "od tabletu",
  close: "Zavrieť",
};
