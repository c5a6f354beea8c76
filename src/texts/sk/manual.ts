import type { Texts } from "..";

export const manual: Texts["manual"] = {
  title: "Návod – QLM Rize dur",
  close: "Zavrieť",
  noPicture: "Obrázok sa načíta, keď bude appka raz otvorená s internetom.",
  back: "← Späť",
  next: "Ďalej →",
  done: "Hotovo",
};
