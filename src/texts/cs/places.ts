import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "loďka",
  fromHere: "odsud",
  spot: "Místo",
};
