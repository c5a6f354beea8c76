/*
 * Holds the German texts that lead a new user through the first trip in three steps. Many entries
 * come in pairs for a condition that is met or not yet met, such as `online` and `offline` or
 * `home` and `noHome`. The maps come before the boat because they need internet, which the user is
 * told to turn off before joining the boat's Wi-Fi.
 */
import type { Texts } from "..";

/**
 * `steps` is ordered, and the texts below follow the same course: maps, then Wi-Fi and restart,
 * then boat, home point and scan. The map step has four messages, for loaded, loading, being
 * looked up and not loaded. `onMission` tells the user to wait or halt the boat, while `exitAsk`
 * is a question with `exitOk` as its answer. `noHome` states a distance of 10 m in words, so it
 * has to agree with the distance that the app really accepts.
 */
export const wizard: Texts["wizard"] = {
  title: "Erste Fahrt",
  steps: ["Karten deiner Umgebung", "WLAN des Bootes und Neustart", "Boot, Home-Punkt, Scan"],
  lookingForInternet: "Die App sieht nach, ob Internet da ist…",
  online: "Das Internet ist an.",
  offline: "Schalte das Internet ein (WLAN oder mobile Daten) – nur damit lassen sich Karten laden.",
  position: "Die Position des Tablets (GPS) ist bekannt.",
  noPosition: "Das Tablet kennt seine Position (GPS) noch nicht – erlaube den Standort und geh ins Freie.",
  maps: "Die Karten für diesen Ort sind geladen und gehen ohne Internet.",
  downloading: "Die Karten der Umgebung und die Details des Ortes werden geladen…",
  lookingForMaps: "Die Karten für diesen Ort werden gesucht…",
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
  onMission: "Das Boot ist unterwegs. Halte es an oder warte, bis es fertig ist, und schließe dann die App.",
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
};
