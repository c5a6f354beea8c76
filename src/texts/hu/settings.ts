/*
 * Holds the Hungarian labels for settings: colour themes, simple and advanced mode, units,
 * bottom-type limits and the home screen.
 */
import type { Texts } from "..";

/**
 * version ends in a space so that the number can follow it directly. In home, the entries map,
 * auto and live are pairs of title and description, so their order matters, while the others there
 * are single strings. mode.tip repeats the words of simple and adv and has to change with them.
 */
export const settings: Texts["settings"] = {
  themeButton: "Világos / sötét mód",
  toLight: "Világos mód (napsütéshez)",
  toNight: "Vörös éjszakai mód",
  toDark: "Sötét mód",
  typeLimits: "Aljzattípusok határai",
  typeFixed: "rögzített (második visszhang)",
  typeByMap: "e térkép szerint",
  mode: {
    title: "Alkalmazás módja",
    autopilot: "Robotpilóta módja",
    simple: "Egyszerű",
    adv: "Haladó",
    nowSimple: "Egyszerű mód",
    nowAdv: "Haladó mód",
    tip: "Alkalmazás módja: koppints a váltáshoz (Egyszerű / Haladó)",
    advanced: "Haladó funkciók: további kártyák, exportálás, 3D berepülés, beállítások…",
  },
  version: "Az alkalmazás verziója: ",
  mapControls: "Térképnézetek és lejátszás",
  home: {
    ask: "Mit szeretnél csinálni?",
    map: ["Fenéktérkép", "Felvételeid, mélységek, az aljzat keménysége és etetőhelyek"],
    auto: ["Robotpilóta", "Terület szkennelése és a hajó irányítása"],
    live: ["Élő nézet", "Szonár és mélység élőben a hajóról"],
    boat: "Melyik hajót csatlakoztassuk?",
    skip: "Legközelebb ne jelenjen meg",
    button: "Kezdőképernyő",
  },
  units: {
    length: "Mélység és távolság",
    temperature: "Hőmérséklet",
  },
  guides: "Útmutatók és súgó",
};
