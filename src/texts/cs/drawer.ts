import type { Texts } from "..";

export const drawer: Texts["drawer"] = {
  menu: "Menu",
  title: "Funkce",
  close: "Zavřít menu",
  intro: "Všechno je volitelné a zpočátku vypnuté. Zapni si jen to, co chceš – aplikace si to zapamatuje.",
  autopilot: "Autopilot – sken oblasti (Vuzod)",
  guide: "Návod",
  tour: "Prohlídka aplikace",
  on: "zap.",
  groups: {
    map: "Mapa – další karty a tvary",
    anchor: "Krmení a lov",
    radar: "Sonar a ryby",
    box: "3D pohled",
    download: "Export a podklad",
    smartphone: "Aplikace a účet",
  },
};
