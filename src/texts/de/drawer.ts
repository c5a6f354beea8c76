/*
 * Names the entries of the German side menu and the headings of its groups of functions.
 */
import type { Texts } from "..";

/**
 * Go by the values in groups, not the keys: anchor heads feeding and fishing, box the 3D view.
 */
export const drawer: Texts["drawer"] = {
  menu: "Menü",
  title: "Funktionen",
  close: "Menü schließen",
  intro: "Alles ist optional und anfangs aus. Schalte nur ein, was du willst – die App merkt es sich.",
  autopilot: "Autopilot – Fläche scannen (Vuzod)",
  guide: "Anleitung",
  tour: "App-Rundgang",
  on: "an",
  groups: {
    map: "Karte – mehr Ansichten und Formen",
    anchor: "Füttern und Angeln",
    radar: "Sonar und Fische",
    box: "3D-Ansicht",
    download: "Export und Grundkarte",
    smartphone: "App und Konto",
  },
};
