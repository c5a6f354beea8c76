import type { Texts } from "..";

export const guides: Texts["guides"] = {
  back: "Späť",
  next: "Ďalej",
  end: "Koniec",
  done: "Hotovo",
};
