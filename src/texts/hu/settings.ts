import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Világos / sötét mód",
  toLight: "Világos mód (napsütéshez)",
  toNight: "Vörös éjszakai mód",
  toDark: "Sötét mód",
  typeLimits: "Aljzattípusok határai",
  typeFixed: "rögzített (második visszhang)",
  typeByMap: "e térkép szerint",
};
