/*
 * Holds the German texts of the guided tour through the screen. Each entry is a pair, with the
 * heading first and the explanation second, so swapping the two would still be a pair of strings
 * but show the wrong way round. The keys name the part of the screen that is explained.
 */
import type { Texts } from "..";

/**
 * The explanations repeat facts and labels from elsewhere: the 15 palettes, the "Farben" button,
 * the names of the windows and map views, and the path through the menu. When one of those
 * changes, the sentence here has to follow, as the compiler sees only strings.
 */
export const tour: Texts["tour"] = {
  map: [
    "Bodenkarte",
    "Hier ist die Tiefenkarte aus den Scans. Mit einem Finger verschiebst du sie, mit zweien zoomst und drehst du. Tippen oder langes Halten öffnet ein Menü (Sonar hier, Platz speichern…).",
  ],
  sonar: [
    "Sonar",
    "Das Sonar unter dem Boot – rechts die Tiefenskala und der Flasher. Beim Abspielen einer Fahrt läuft es mit der Karte mit.",
  ],
  colours: [
    "Sonarfarben",
    "Der Knopf „Farben“ unter den Sonarwerten: 15 Farbpaletten mit Muster. Die Wahl gilt sofort und bleibt gespeichert.",
  ],
  buttons: [
    "Kartenknöpfe",
    "Vergrößern, verkleinern, ganze Karte, Vollbild, Platz aus Koordinaten, Grundkarte (Satellit / Karte) und Entfernung messen.",
  ],
  rail: [
    "Symbole am Rand",
    "Sie öffnen Fenster: Ansicht, 3D, Sonar (Einstellungen), Scans, Karte (Einstellungen), Fische, Plätze, Stimme (Sprachsteuerung). Am Kopf verschiebst du ein Fenster, ✕ schließt es.",
  ],
  voice: [
    "Sprachsteuerung (Beta)",
    "Ein Tipp schaltet das Zuhören ein und aus. Wörter und Befehle legst du unter Menü → Sprachsteuerung (Beta) fest.",
  ],
  tabs: [
    "Kartenansichten und Wiedergabe",
    "Tiefe, Relief, Kanten, Härte, Kraut, Futterplätze, Bodenart, Schlamm und das Abspielen der Fahrt. Das Symbol „Ansicht“ blendet sie aus.",
  ],
  live: [
    "Live-Vermessung",
    "Zeigt oder verbirgt die Live-Vermessung. Sie läuft weiter, wenn du das Fenster schließt.",
  ],
  autopilot: [
    "Autopilot",
    "Bootssteuerung: Fläche scannen, zu einem Punkt schicken, Futterfahrten, Home-Punkt, Klappen, Lichter. Ohne Home-Punkt fährt das Boot nicht los.",
  ],
  menu: [
    "Menü",
    "Zusätzliche Funktionen, Scans hinzufügen, Sprache, dieser Rundgang und die Anleitung mit Bildern.",
  ],
  scans: ["Meine Scans", "Scans, die auf Veldorka gespeichert sind, und Scans vom Boot auf diesem Gerät."],
};
