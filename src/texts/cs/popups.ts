import type { Texts } from "..";

export const popups: Texts["popups"] = {
  outside: "mimo změřenou oblast",
  fromSwim: "od mého místa:",
  fromTablet: "od tabletu",
  close: "Zavřít",
};
