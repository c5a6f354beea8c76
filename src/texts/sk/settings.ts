import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Svetlý / tmavý režim",
  toLight: "Svetlý režim (na slnko)",
  toNight: "Červený nočný režim",
  toDark: "Tmavý režim",
  typeLimits: "Hranice typov dna",
  typeFixed: "pevné (druhé echo)",
  typeByMap: "podľa tejto mapy",
  mode: {
    title: "Režim aplikácie",
    autopilot: "Režim autopilota",
    simple: "Jednoduchý",
    adv: "Pokročilý",
    nowSimple: "Jednoduchý režim",
    nowAdv: "Pokročilý režim",
    tip: "Režim aplikácie: ťuknutím zmeníš (Jednoduchý / Pokročilý)",
    advanced: "Pokročilé funkcie: ďalšie karty, export, 3D prelet, nastavenia…",
  },
  version: "Verzia aplikácie: ",
  mapControls: "Karty mapy a prehrávanie",
  home: {
    ask: "Čo chceš robiť?",
    map: ["Mapa dna", "Tvoje skeny, hĺbky, tvrdosť dna a krmné miesta"],
    auto: ["Autopilot", "Sken oblasti a ovládanie loďky"],
    live: ["Živý pohľad", "Sonar a hĺbka naživo z loďky"],
    boat: "Ktorú loďku pripojiť?",
    skip: "Nabudúce nezobrazovať",
    button: "Úvodná obrazovka",
  },
  units: {
    length: "Hĺbka a vzdialenosť",
    temperature: "Teplota",
  },
  guides: "Návody a pomoc",
};
