import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "loďka",
  fromHere: "odtiaľto",
  spot: "Miesto",
};
