import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Svetlý / tmavý režim",
  toLight: "Svetlý režim (na slnko)",
  toNight: "Červený nočný režim",
  toDark: "Tmavý režim",
  typeLimits: "Hranice typov dna",
  typeFixed: "pevné (druhé echo)",
  typeByMap: "podľa tejto mapy",
};
