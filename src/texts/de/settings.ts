import type { Texts } from "..";

export const settings: Texts["settings"] = {
  themeButton: "Heller / dunkler Modus",
  toLight: "Heller Modus (für Sonne)",
  toNight: "Roter Nachtmodus",
  toDark: "Dunkler Modus",
  typeLimits: "Grenzen der Bodenarten",
  typeFixed: "fest (zweites Echo)",
  typeByMap: "nach dieser Karte",
  mode: {
    title: "App-Modus",
    autopilot: "Autopilot-Modus",
    simple: "Einfach",
    adv: "Erweitert",
    nowSimple: "Einfacher Modus",
    nowAdv: "Erweiterter Modus",
    tip: "App-Modus: zum Ändern tippen (Einfach / Erweitert)",
    advanced: "Erweiterte Funktionen: weitere Karten, Export, 3D-Flug, Einstellungen…",
  },
  version: "App-Version: ",
  mapControls: "Kartenansichten und Wiedergabe",
  home: {
    ask: "Was möchtest du tun?",
    map: ["Bodenkarte", "Deine Scans, Tiefen, Bodenhärte und Futterplätze"],
    auto: ["Autopilot", "Fläche scannen und Boot steuern"],
    live: ["Live-Ansicht", "Sonar und Tiefe live vom Boot"],
    boat: "Welches Boot verbinden?",
    skip: "Nächstes Mal nicht anzeigen",
    button: "Startbildschirm",
  },
  units: {
    length: "Tiefe und Entfernung",
    temperature: "Temperatur",
  },
  guides: "Anleitungen und Hilfe",
};
