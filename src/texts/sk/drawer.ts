import type { Texts } from "..";

export const drawer: Texts["drawer"] = {
  menu: "Menu",
  title: "Funkcie",
  close: "Zavrieť menu",
  intro: "Všetko je voliteľné a na začiatku vypnuté. Zapni si len to, čo chceš – appka si to zapamätá.",
  autopilot: "Autopilot – sken plochy (Vuzod)",
  guide: "Návod",
  tour: "Prehliadka appky",
  on: "zap.",
  groups: {
    map: "Mapa – ďalšie karty a tvary",
    anchor: "Kŕmenie a lov",
    radar: "Sonar a ryby",
    box: "3D pohľad",
    download: "Export a podklad",
    smartphone: "Appka a účet",
  },
};
