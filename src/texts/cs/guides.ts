import type { Texts } from "..";

export const guides: Texts["guides"] = {
  back: "Zpět",
  next: "Další",
  end: "Konec",
  done: "Hotovo",
};
