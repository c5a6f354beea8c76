/*
 * Provides the German wording for the map: its views, buttons, settings, optional features and the
 * help that explains how to read a view. It is pure data without functions, so measured values are
 * put next to these labels by the caller. Labels and explanations are tied together by wording: a
 * feature's hint names the view or button it brings, and the help names settings by their labels.
 * Whoever renames a label such as options.bands or options.opacity therefore has to change the
 * sentences that quote it as well.
 */
import type { Texts } from "..";

/**
 * slopes is read by position, from level ground to a drop: a slope of 3° belongs to "2–4°", which
 * is index 3, so entries must not be reordered. Figures in the hints, such as 15 cm for plateaus
 * or 30 m for the nearest edge, are plain text and must be updated along with the calculation they
 * describe. baseOnlySeen opens like the hint of xOff but says the lake is not loaded ahead, so the
 * two exclude each other for one base map. In help, points is an ordered list and note closes it.
 */
export const map: Texts["map"] = {
  view: "Ansicht",
  modes: {
    depth: "Tiefe",
    relief: "Bodenrelief",
    slope: "Kanten und Abbrüche",
    hard: "Bodenhärte",
    weed: "Kraut",
    feed: "Futterplätze",
    type: "Bodenart",
    mud: "Schlammdicke",
  },
  buttons: {
    zoomIn: "Vergrößern",
    zoomOut: "Verkleinern",
    whole: "Ganze Karte",
    fullScreen: "Vollbild",
    north: "Nach Norden drehen",
    base: "Satellit / Straßenkarte",
    baseTip: "Grundkarte: Satellit / Straßenkarte (Wasser, Wege)",
    measure: "Entfernung messen",
    measureTip: "Entfernung messen (Breite der Kante…) – Punkte auf der Karte antippen, Esc = fertig",
  },
  card: "Karteneinstellungen",
  short: "Karte",
  options: {
    colours: "Kartenfarben:",
    base: "Grundkarte",
    satellite: "Satellit",
    noBase: "Keine",
    opacity: "Deckkraft der Bodenkarte",
    contours: "Tiefenlinien",
    track: "Spur des Bootes",
    fish: "Fische auf der Karte",
    snags: "Hindernisse (Hänger)",
    snagsTip: "Äste, Baumstümpfe und andere harte Dinge, die aus dem Boden ragen – im Sonar gefunden",
    profile: "Tiefenprofil beim Messen",
    profileTip: "Zeigt beim Messen mit dem Lineal, wie sich der Boden unter der Linie ändert",
    bands: "Farbstufen",
    smooth: "fließend",
    interval: "Abstand der Tiefenlinien",
    smoothing: "Glättung",
    exaggeration: "Reliefüberhöhung",
    advanced: "Erweitert: Farbstufen, Glättung, Überhöhung, weitere Ansichten und Werkzeuge…",
  },
  tools: "Weitere Ansichten und Werkzeuge",
  downloadKmz: "KMZ laden (aktuelle Ansicht)",
  deleteBase: "Gespeicherte Grundkarte löschen",
  features: {
    xType: {
      label: "Bodenart (Ansicht)",
      hint: "Teilt den Boden in Schlamm, weichen Boden, Sand und Kies oder Stein, geschätzt aus dem Sonar. Bringt die Ansicht „Bodenart“.",
    },
    xMud: {
      label: "Schlammdicke (Ansicht)",
      hint: "Wie tief der Schall in den Boden dringt: eine Schätzung der weichen Schicht in cm. Bringt die Ansicht „Schlammdicke“.",
    },
    xPlat: {
      label: "Plateaus und Hügel",
      hint: "Umrandet grün, was mindestens 15 cm über der Umgebung liegt: Plateau (flache Kuppe) und Hügel (kleine Erhebung), mit Höhe und Fläche.",
    },
    xChan: {
      label: "Rinnen und Gräben",
      hint: "Umrandet violett lange Senken, die mindestens 15 cm unter der Umgebung liegen, mit Tiefe und Länge.",
    },
    xKmz: {
      label: "Export nach Google Earth",
      hint: "Speichert die aktuelle Kartenansicht als farbiges Bild über dem Satellitenbild, mit deinen Plätzen, als KMZ-Datei für einen Globus-Betrachter.",
    },
    xLine: {
      label: "Schnitt vom Angelplatz zum Platz",
      hint: "„Schnitt“ bei jedem Platz zeigt das Bodenprofil entlang der Futterlinie ab deinem Angelplatz, mit Hängern und Kraut. Setze zuerst deinen Angelplatz.",
    },
    xBand: {
      label: "Drillzone",
      hint: "Ein Streifen von ±5 m um die Linie vom Angelplatz zum Platz. Rote Kreise sind Hänger, grüne Punkte dichtes Kraut im Streifen.",
    },
    xEdge: {
      label: "Nächste Kante",
      hint: "Nach einem Tipp auf die Karte findet „Nächste Kante messen“ den nächsten Abbruch im Umkreis von 30 m und misst Breite, Tiefe oben und unten und Neigung.",
    },
    xEcho2: {
      label: "Zweites Echo im Sonar",
      hint: "Das Sonar zeigt die Tiefe bis zum Doppelten des Bodens und markiert das zweite Echo: grün = stark (harter Boden), grau gestrichelt = keines (weicher Boden).",
    },
    xFlash: {
      label: "Flasher (einzelner Ping)",
      hint: "Rechts vom Sonar: die Echostärke von der Oberfläche bis zum Boden für einen Ping, unter dem Cursor oder beim Boot.",
    },
    xOff: {
      label: "Grundkarte merken",
      hint: "Satellitenbilder, die du schon gesehen hast, werden gespeichert und auch bei schwachem Empfang gezeigt. Solange es Internet gibt, lädt die App auch die Karte um dich herum und die deiner Seen vorab.",
    },
    xCast: {
      label: "Markerwurf",
      hint: "Ein Kreis um deinen Angelplatz in der Wurfweite, mit den Tiefen darauf. Setze zuerst deinen Angelplatz.",
    },
    xLast: {
      label: "Letzte Ansicht merken",
      hint: "Der nächste Start lädt die zuletzt offenen Scans (vom Dienst oder aus einer Datei) und stellt Kartenansicht, Zoom und Stelle im Sonar wieder her.",
    },
    xCache: {
      label: "Scans im Browser behalten",
      hint: "Ein geladener Scan bleibt auf dem Gerät und öffnet sich beim nächsten Mal sofort (ein großer Scan hat 20–50 MB). Der Knopf löscht sie.",
    },
    xSync: {
      label: "Einstellungen im Konto",
      hint: "Nur mit Konto: Farben, Schalter und Sonareinstellungen werden dort gespeichert, damit jedes Gerät dasselbe zeigt. Schalte es auf jedem Gerät ein.",
    },
    xFishD: {
      label: "In welcher Tiefe Fische stehen",
      hint: "Ein Diagramm unter der Karte: jeder Fisch aus dem Sonar nach Uhrzeit und Tiefe, zusammengefasst für Morgen, Tag, Abend und Nacht.",
    },
    xFly: {
      label: "3D-Überflug als Video",
      hint: "„Überflug aufnehmen“ in der 3D-Ansicht: Die Kamera umkreist den See einmal in etwa 30 s, das Video wird zum Teilen gespeichert.",
    },
    xClip: {
      label: "Schnitt in 3D",
      hint: "Ein Schieber in der 3D-Ansicht schneidet das Modell von Nord nach Süd oder West nach Ost; der Schnitt zeigt das Bodenprofil.",
    },
  },
  baseOnlySeen:
    "Satellitenbilder, die du schon gesehen hast, werden gespeichert und auch bei schwachem Empfang gezeigt. Der See wird nicht vorab geladen (die Bedingungen der Anbieter erlauben es nicht): Sieh ihn dir vor der Tour einmal vergrößert an.",
  baseDeleted: "Die gespeicherte Grundkarte wurde gelöscht.",
  baseNotDeleted: "Die gespeicherte Grundkarte konnte nicht gelöscht werden. Versuch es noch einmal.",
  measure: {
    first: "Messen: Tippe auf den ersten Punkt (z. B. Oberkante der Kante)",
    next: "tippe auf den nächsten Punkt",
  },
  close: "Schließen",
  spot: "Platz",
  mud: "Schlamm",
  slopes: ["eben", "bis 1°", "1–2°", "2–4°", "4–8°", "Abbruch 8°+"],
  difference: "Unterschied",
  slope: "Neigung",
  language: "Sprache / Language",
  help: {
    depth: {
      title: "Tiefe – so liest man sie",
      points: [
        "Die Farbe ist die Tiefe: von Gelb (flach) über Grün und Blau bis Violett (am tiefsten), in Stufen von 10 cm; „Farbstufen“ ändert den Schritt.",
        "Häufige Tiefen bekommen mehr Farben: So sieht man Hügel und Löcher von 10–20 cm auch in einem flachen See; die Skala nennt die Tiefe jeder Farbe.",
        "Eine Insel in anderer Farbe auf ebenem Grund: Eine wärmere ist ein Hügel, eine kältere ein Loch.",
        "Tiefenlinien verbinden gleiche Tiefen: Jede vierte ist dicker und hat eine Zahl; dicht beieinander heißen sie steiler Hang, weit auseinander ebener Grund.",
        "Die gepunktete Linie ist die Spur des Bootes: Unter ihr ist die Tiefe gemessen, zwischen den Spuren berechnet und weniger genau.",
      ],
      note: "Wozu das gut ist: Finde flache Stellen, Löcher, Kanten und Rinnen und prüfe sie dann in den anderen Ansichten.",
    },
    feed: {
      title: "Futterplätze – so liest man sie",
      points: [
        "Die Karte verbindet drei Dinge, die Karpfen mögen: eine Kante oder einen Hangfuß in der Nähe, harten Boden und kein Kraut.",
        "Rot und Orange sind die besten Plätze: Gelb ist gut, Grünlich mittel, Hell weniger geeignet, Grau hat kein Sonar.",
        "Goldene Sterne: die 5 besten Plätze, mindestens 15 m auseinander; ihre GPS-Positionen stehen in der Liste neben der Karte, zum Kopieren oder Speichern.",
        "Bei jedem Platz steht, warum: Kante, Härte und Kraut in Prozent; 100 % ist das meiste auf dieser Karte.",
      ],
      note: "Das ist ein Rat aus Daten, keine Gewissheit, und er gilt nur innerhalb dieses Sees. Prüfe den Platz vor dem Füttern im Sonar oder scanne ihn noch einmal. Flaches Wasser bis 0,5 m wird niedriger gewertet.",
    },
  },
  baseMapNote:
    "Die Grundkarte (Satellit oder Straßen) dient nur zur Orientierung: Das Bild kann älter sein und gegenüber dem GPS des Sonars 1–5 m daneben liegen. „Deckkraft der Bodenkarte“ findest du in den Karteneinstellungen.",
};
