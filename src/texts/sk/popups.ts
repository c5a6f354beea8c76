import type { Texts } from "..";

export const popups: Texts["popups"] = {
  outside: "mimo zmeranej oblasti",
  fromSwim: "od môjho miesta:",
  fromTablet: "od tabletu",
  close: "Zavrieť",
};
