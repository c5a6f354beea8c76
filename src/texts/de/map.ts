import type { Texts } from "..";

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
    measureTip: "Entfernung messen (Breite der Kante …) – Punkte auf der Karte antippen, Esc = fertig",
  },
  card: "Karteneinstellungen",
  short: "Karte",
  options: {
    colours: "Kartenfarben:",
    base: "Grundkarte",
    satellite: "Satellit",
    noBase: "Keine",
    opacity: "Deckkraft der Tiefenkarte",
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
    advanced: "Erweitert: Farbstufen, Glättung, Überhöhung, weitere Karten und Werkzeuge …",
  },
  tools: "Weitere Karten und Werkzeuge",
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
      label: "Schnitt vom Angelplatz zum Spot",
      hint: "„Schnitt“ bei jedem Platz zeigt das Bodenprofil entlang der Futterlinie ab deinem Angelplatz, mit Hängern und Kraut. Setze zuerst deinen Angelplatz.",
    },
    xBand: {
      label: "Drillzone",
      hint: "Ein Streifen von ±5 m um die Linie vom Angelplatz zum Spot. Rote Kreise sind Hänger, grüne Punkte dichtes Kraut im Streifen.",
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
      hint: "Ein geladener Scan bleibt auf dem Gerät und öffnet sich beim nächsten Mal sofort (ein großer Scan hat 20–50 MB). Die Taste löscht sie.",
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
      label: "Rez v 3D",
      hint: "Ein Schieber in der 3D-Ansicht schneidet das Modell von Nord nach Süd oder West nach Ost; der Schnitt zeigt das Bodenprofil.",
    },
  },
  baseOnlySeen:
    "Satellitenbilder, die du schon gesehen hast, werden gespeichert und auch bei schwachem Empfang gezeigt. Der See wird nicht vorab geladen (die Bedingungen der Anbieter erlauben es nicht): Sieh ihn dir vor der Tour einmal vergrößert an.",
  baseDeleted: "Die gespeicherte Hintergrundkarte wurde gelöscht.",
  baseNotDeleted: "Die gespeicherte Hintergrundkarte konnte nicht gelöscht werden. Versuche es noch einmal.",
  measure: {
    first: "Messen: Tippe auf den ersten Punkt (z. B. Oberkante der Kante)",
    next: "tippe auf den nächsten Punkt",
  },
  close: "Close",
  spot: "Spot",
  mud: "silt",
  slopes: ["flat", "up to 1°", "1–2°", "2–4°", "4–8°", "drop-off 8°+"],
  difference: "difference",
  slope: "slope",
  language: "Language",
  help: {
    depth: {
      title: "Depth – how to read it",
      points: [
        "Colour is depth: from yellow (shallow) through green and blue to purple (deepest), in bands of 10 cm; “Colour bands” changes the step.",
        "Common depths get more colours, so humps and hollows of 10–20 cm show even in a flat lake; the scale gives the depth of each colour.",
        "An island of another colour on flat ground: a warmer one is a hump, a colder one a hollow.",
        "Contours join equal depths: every fourth is thicker and has a figure; close together they mean a steep slope, far apart flat ground.",
        "The dotted line is the boat's track: below it the depth was measured, between tracks it is calculated and less exact.",
      ],
      note: "What it is for: find shallows, holes, edges and channels, then check them in the other tabs.",
    },
    feed: {
      title: "Feeding spots – how to read them",
      points: [
        "The map combines three things that carp like: an edge or the foot of a slope nearby, hard bottom and no weed.",
        "Red and orange are the best spots: yellow is good, greenish average, light less suitable, grey has no sonar.",
        "Gold stars: the 5 best spots, at least 15 m apart; their GPS positions are in the list beside the map, to copy or save.",
        "Each spot has its reason: edge, hardness and weed in percent, where 100 % is the most on this map.",
      ],
      note: "This is advice from data, not a certainty, and it holds within this lake only. Check the spot in the sonar or scan it again before baiting. Shallows up to 0.5 m score lower.",
    },
  },
  baseMapNote:
    "The base map (satellite or streets) is for orientation only: the picture may be older, and 1–5 m off the sonar's GPS. “Bottom map opacity” is in the map settings.",
};
