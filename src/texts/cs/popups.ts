import type { Texts } from "..";

export const popups: Texts["popups"] = {
  outside: "mimo změřenou oblast",
  fromSwim: "od stanoviště:",
  fromTablet: "od tabletu",
  close: "Zavřít",
};
