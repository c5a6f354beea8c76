import type { Texts } from "..";

export const popups: Texts["popups"] = {
  outside: "a mért területen kívül",
  fromSwim: "a horgászhelytől:",
  fromTablet: "a tablettől",
  close: "Bezárás",
};
