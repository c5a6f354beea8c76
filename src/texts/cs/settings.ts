import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Světlý / tmavý režim",
  toLight: "Světlý režim (na slunce)",
  toNight: "Červený noční režim",
  toDark: "Tmavý režim",
  typeLimits: "Hranice typů dna",
  typeFixed: "pevné (druhé echo)",
  typeByMap: "podle této mapy",
};
