import type { Texts } from "..";

export const manual: Texts["manual"] = {
  notLoaded: "Die Anleitung konnte nicht geladen werden. Versuche es mit Internet noch einmal.",
};
