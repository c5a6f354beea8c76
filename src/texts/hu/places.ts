import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "hajó",
  fromHere: "innen",
  spot: "Hely",
};
