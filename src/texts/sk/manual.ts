import type { Texts } from "..";

export const manual: Texts["manual"] = {
  notLoaded: "Návod sa nepodarilo načítať. Skús to znova s internetom.",
};
