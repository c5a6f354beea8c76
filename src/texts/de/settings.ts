import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Heller / dunkler Modus",
  toLight: "Heller Modus (für Sonne)",
  toNight: "Roter Nachtmodus",
  toDark: "Dunkler Modus",
  typeLimits: "Grenzen der Bodenarten",
  typeFixed: "fest (zweites Echo)",
  typeByMap: "nach dieser Karte",
};
