import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "Boot",
  fromHere: "von hier",
  spot: "Platz",
};
