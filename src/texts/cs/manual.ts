import type { Texts } from "..";

export const manual: Texts["manual"] = {
  notLoaded: "Návod se nepodařilo načíst. Zkus to znovu s internetem.",
};
