/*
 * Supplies the German texts for the app's frame: display modes, start screen, units, sounds,
 * one-line hints, the guided tour and the first-trip wizard. Most entries are single strings, but
 * start-screen choices, tour stops and wizard steps are arrays whose meaning depends on position.
 * The same key can mean different things in different groups: home is the start screen at the top
 * level, the boat's return in soundOf, and the home point in wizard. Likewise drop is an event in
 * soundOf but a tone in sounds, so check the group before reusing or moving a text.
 */
import type { Texts } from "..";

/**
 * In home and tour, the first array element is the heading and the second the description. The
 * rail and tabs stops have a third element, a shorter description for a reduced set of controls:
 * the second tabs text lists relief and mud, the third omits them. Swapping elements would still
 * be an array of strings, so watch the order. The trailing space in version separates it from the
 * number that follows. Many wizard texts come in pairs for a condition met or not, such as online
 * and offline; restart also tells users that the guide resumes by itself after the app is
 * reopened.
 */
export const settings: Texts["settings"] = {
  toLight: "Heller Modus (für Sonne)",
  toNight: "Roter Nachtmodus",
  toDark: "Dunkler Modus",
  mode: {
    nowSimple: "Einfacher Modus",
    nowAdv: "Erweiterter Modus",
    tip: "App-Modus: zum Ändern tippen (Einfach / Erweitert)",
    advanced: "Erweiterte Funktionen: weitere Ansichten, Export, 3D-Flug, Einstellungen…",
  },
  version: "App-Version: ",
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
  tabs: "Ansicht",
  tabsTitle: "Kartenansichten und Wiedergabe",
  more: "Mehr",
  soundOf: {
    drop: "Beim Abwurf / Tastendruck der Fernbedienung",
    home: "Wenn das Boot nach Hause kommt",
  },
  sounds: {
    old: "Altes Piepen (Abwurf)",
    oldhome: "Altes Glockenspiel (Heimkehr)",
    soft: "Sanftes Ping",
    down: "Fallender Zweiklang",
    rise: "Steigender Zweiklang",
    bell: "Glocke",
    gong: "Gong",
    drop: "Tropfen",
    ping: "Sonar-Ping",
    marimba: "Marimba",
    xylo: "Xylophon",
    harp: "Harfe",
    coin: "Münze",
    wood: "Holz",
    low: "Tiefer Ton",
    fanfare: "Fanfare",
    off: "Kein Ton",
  },
  soundsTitle: "Töne",
  steps: {
    back: "Zurück",
    next: "Weiter",
    end: "Beenden",
    done: "Fertig",
  },
  hints: {
    again: "Tipps wieder zeigen",
    scans:
      "Hier öffnest du deine Scans – aus dem Konto und vom Tablet. CSV- und ZIP-Dateien fügst du im Menü hinzu.",
    autopilot: "Autopilot und Bootssteuerung – Karte, Sonar und Knöpfe auf einem Bildschirm.",
    palette: "Unter „Farben“ wählst du die Sonarfarben nach einem Muster.",
    voice:
      "Tippe auf Stimme, um die Sprachsteuerung (Beta) einzuschalten. Die Wörter nimmst du unter Menü → Sprachsteuerung auf.",
    mode: "Hier wechselst du zwischen einfachem und erweitertem Modus.",
    sonar: "Das Sonar unter dem Boot. Mit einem Finger ziehen = Verlauf, mit zweien = Tiefe vergrößern.",
    panel: "Das ist der Autopilot: Fläche scannen, Heimkehr, Futter zum Platz bringen.",
    settings: "Sonareinstellungen: Empfindlichkeit, Farben, Töne, gefahrene km des Bootes.",
    record: "Tippe auf ▶, um einen Scan aufzunehmen. Das Sonar läuft auch ohne Aufnahme.",
    model:
      "Ein 3D-Modell des Bodens, live (nur während der Aufnahme). Der Schalter Tiefe / Härte ändert die Farben.",
    area: "Bodenkarte: Zieh die Fläche mit dem Finger an ihren Platz. Wenn du bestätigst, fährt das Boot sie in Bahnen ab.",
    stop: "STOP hält das Boot sofort an. Es bleibt, wo es ist.",
  },
  news: {
    title: "Neuigkeiten",
  },
  tour: {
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
      "Sie öffnen Fenster: Ansicht, 3D, Scans, Plätze, Stimme (Sprachsteuerung). „Mehr“ bringt die übrigen. Am Kopf verschiebst du ein Fenster, ✕ schließt es.",
    ],
    voice: [
      "Sprachsteuerung (Beta)",
      "Ein Tipp schaltet das Zuhören ein und aus. Wörter und Befehle legst du unter Menü → Sprachsteuerung (Beta) fest.",
    ],
    tabs: [
      "Kartenansichten und Wiedergabe",
      "Tiefe, Relief, Kanten, Härte, Kraut, Futterplätze, Bodenart, Schlamm und das Abspielen der Fahrt. Das Symbol „Ansicht“ blendet sie aus.",
      "Tiefe, Kanten, Härte, Kraut, Futterplätze, Bodenart und das Abspielen der Fahrt. Das Symbol „Ansicht“ blendet sie aus.",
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
  },
  wizard: {
    title: "Erste Fahrt",
    steps: ["Karten deiner Umgebung", "WLAN des Bootes und Neustart", "Boot, Home-Punkt, Scan"],
    online: "Das Internet ist an.",
    offline: "Schalte das Internet ein (WLAN oder mobile Daten) – nur damit lassen sich Karten laden.",
    position: "Die Position des Tablets (GPS) ist bekannt.",
    noPosition: "Das Tablet kennt seine Position (GPS) noch nicht – erlaube den Standort und geh ins Freie.",
    maps: "Die Karten für diesen Ort sind geladen und gehen ohne Internet.",
    downloading: "Die Karten der Umgebung und die Details des Ortes werden geladen…",
    noMaps: "Die Karten für diesen Ort sind noch nicht geladen.",
    browse:
      "Zoome auf der Karte zu deinem Gewässer, solange du Internet hast. Was du gesehen hast, geht auch ohne.",
    download: "Karten hier laden",
    next: "Weiter",
    skip: "Überspringen",
    joinBoat:
      "Schalte das Internet aus und verbinde das Tablet (oder Telefon) mit dem WLAN des Bootes. Schalte das Boot ein und lass es neben dir am Ufer.",
    restart:
      "Schließe dann die App und starte sie neu. Danach macht diese Anleitung von selbst mit dem nächsten Schritt weiter.",
    connected: "Das Boot ist verbunden.",
    notConnected: "Das Boot ist noch nicht verbunden.",
    exit: "App schließen",
    exitAsk: "App schließen? Ein laufender Scan wird gespeichert.",
    exitOk: "Beenden",
    onMission:
      "Das Boot ist unterwegs. Halte es an oder warte, bis es fertig ist, und schließe dann die App.",
    joined: "Ich bin im WLAN des Bootes",
    connect: "Verbinde das Boot (es geht von selbst, sobald das Tablet in seinem WLAN ist).",
    sonar: "Das Sonar des Bootes geht von selbst an – du siehst sein Bild sofort, auch am Ufer.",
    home: "Der Home-Punkt ist gesetzt.",
    noHome:
      "Stell das Boot neben dir ans Ufer (bis 10 m vom Tablet) – der Home-Punkt wird von selbst gesetzt. Oder setze ihn unter Autopilot → Mehr.",
    scan: "Ein Scan läuft oder ist fertig.",
    noScan:
      "Autopilot → Bodenkarte: Zieh die Fläche mit dem Finger an ihren Platz und bestätige sie unter der Karte. Danach bleibt das Boot stehen und du entscheidest, wie es weitergeht.",
    voice:
      "Sprachsteuerung (Beta): Das Symbol Stimme schaltet sie ein, die Wörter nimmst du im Menü auf. Probiere sie zuerst im Testmodus.",
    autopilot: "Autopilot öffnen",
    finish: "Anleitung beenden",
  },
};
