import type { Texts } from "..";

export const manual: Texts["manual"] = {
  title: "Návod – QLM Rize dur",
  noPicture: "Obrázek se načte, až aplikaci jednou otevřeš s internetem.",
  back: "← Zpět",
  next: "Další →",
  done: "Hotovo",
};
