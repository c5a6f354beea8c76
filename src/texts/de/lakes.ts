/*
 * Holds the German wording for the list of lakes and for the dialog that shows, hides and joins
 * scans on the map. Fixed labels are strings, while texts with a number or distance are functions
 * that the caller fills. Nothing is measured or rounded here, so values must arrive ready to read.
 */
import { countOf } from "../../base/counted";
import type { Texts } from "..";

export const lakes: Texts["lakes"] = {
  title: "Seen",
  intro:
    "Orte im Umkreis von 1,5 km gehören zu einem See. Jeder hat eigene Plätze, Scans, Sperrzonen und einen eigenen Home-Punkt für das Boot.",
  none: "Noch kein See – sie entstehen aus deinen Sessions.",
  lake: "See",
  // The two forms are singular first, then plural, and are handed to countOf together with the
  // number.
  sessions: (n) => countOf(n, ["Session", "Sessions"]),
  // The distance needs its unit already, as in away("1,2 km"), which gives "1,2 km entfernt".
  away: (distance) => `${distance} entfernt`,
  open: "Öffnen",
  rename: "Umbenennen",
  close: "Schließen",
  nameAsk: "Name des Sees:",
  onMap: {
    hidden: "ausgeblendet",
    // The noun is always plural, which fits because joining asks for at least 2 scans.
    joining: (scans) => `${scans} Scans werden verbunden…`,
    tooFew: "Zum Verbinden brauchst du mindestens 2 Scans vom Tablet von diesem Ort.",
    tickMore: "Wähle mindestens 2 Scans aus, die du verbinden willst.",
    merge: "Verbinden",
    failed: "Das Verbinden ist fehlgeschlagen.",
    joined: "Scans verbunden zu",
    replaced: "Teile in der Cloud werden beim nächsten Internet ersetzt",
    title: "Scans auf der Karte",
    intro:
      "Blende Scans ein oder aus. Ausgeblendete bleiben auf dem Tablet gespeichert – die Nummer # ist dieselbe wie in „Meine Scans“.",
    none: "Auf der Karte sind keine Scans.",
    noneNext: "Ältere findest du in „Meine Scans“.",
    details: "Einzelheiten zum Scan",
    show: "Zeigen",
    join: "Scans verbinden…",
    showAll: "Alle einblenden",
    hideAll: "Alle ausblenden",
    done: "Fertig",
    joinTitle: "Scans verbinden",
    joinIntro:
      "Wähle die Scans aus, die du zu einem verbinden willst. Es bleibt ein Scan mit der Nummer des ältesten, samt Sonar, und er ist auf der Karte eingeblendet.",
    joinTicked: "Auswahl verbinden",
    back: "Zurück",
    // The blank line made by \n\n sets the question apart from its consequences.
    joinAsk: (scans) =>
      `${scans} Scans zu einem verbinden?\n\nEs bleibt ein Scan mit der Nummer des ältesten, samt Sonar. Teile, die schon in der Cloud sind, werden dort durch den verbundenen Scan ersetzt.`,
    noPoints: "Der Scan hat keine brauchbaren Punkte.",
    pointsOnMap: "Punkte auf der Karte:",
    // Arguments follow the order of the sentence: dropped(12, 3, 40) reads "GPS 12 · Ausreißer 3 ·
    // Stillstand ohne Sonar 40".
    dropped: (gps, spikes, idle) =>
      `Ausgelassene Punkte: GPS ${gps} · Ausreißer ${spikes} · Stillstand ohne Sonar ${idle}`,
    from: "Von:",
    to: "Bis:",
    // The 30 s is fixed wording, so it has to change together with the rule that counts pauses.
    duration: (minutes, pauses) => `Dauer: ${minutes} min · Pausen über 30 s: ${pauses}`,
    depth: "Tiefe:",
    position: "Position:",
    fromFirst: "km vom ersten Scan",
    shown: "Eingeblendet:",
    sonar: "Sonar:",
    yes: "ja",
    no: "nein",
    key: "Schlüssel:",
  },
};
