import type { Texts } from "..";

export const manual: Texts["manual"] = {
  title: "Návod – QLM Rize dur",
  noPicture: "Obrázok sa načíta, keď bude appka raz otvorená s internetom.",
  back: "← Späť",
  next: "Ďalej →",
  done: "Hotovo",
};
