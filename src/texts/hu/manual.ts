import type { Texts } from "..";

export const manual: Texts["manual"] = {
  notLoaded: "Az útmutatót nem sikerült betölteni. Próbáld újra internettel.",
};
