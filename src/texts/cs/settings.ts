import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Světlý / tmavý režim",
  toLight: "Světlý režim (na slunce)",
  toNight: "Červený noční režim",
  toDark: "Tmavý režim",
  typeLimits: "Hranice typů dna",
  typeFixed: "pevné (druhé echo)",
  typeByMap: "podle této mapy",
  mode: {
    title: "Režim aplikace",
    autopilot: "Režim autopilota",
    simple: "Jednoduchý",
    adv: "Pokročilý",
    nowSimple: "Jednoduchý režim",
    nowAdv: "Pokročilý režim",
    tip: "Režim aplikace: ťuknutím změníš (Jednoduchý / Pokročilý)",
    advanced: "Pokročilé funkce: další karty, export, 3D průlet, nastavení…",
  },
  version: "Verze aplikace: ",
  mapControls: "Karty mapy a přehrávání",
  home: {
    ask: "Co chceš dělat?",
    map: ["Mapa dna", "Tvoje skeny, hloubky, tvrdost dna a krmná místa"],
    auto: ["Autopilot", "Sken oblasti a ovládání loďky"],
    live: ["Živý pohled", "Sonar a hloubka živě z loďky"],
    boat: "Kterou loďku připojit?",
    skip: "Příště nezobrazovat",
    button: "Úvodní obrazovka",
  },
  units: {
    length: "Hloubka a vzdálenost",
    temperature: "Teplota",
  },
  guides: "Návody a pomoc",
};
