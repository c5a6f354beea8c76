/*
 * Supplies the German messages for opening, naming, loading and deleting sessions at a place, and
 * for choosing which older scans appear on arrival. The functions insert counts and names exactly
 * as they receive them, and none of them handles singular and plural or a missing name.
 */
import type { Texts } from "..";

/**
 * The 1.5 km in arrival.hint is only wording; the radius that decides what counts as the same lake
 * has to be kept equal to it by hand.
 */
export const places: Texts["places"] = {
  boat: "Boot",
  fromHere: "von hier",
  spot: "Platz",
  waiting:
    "Warte auf die Position des Tablets… Ohne sie öffnet sich in einer halben Minute der letzte Platz.",
  notStored: "Auf dem Gerät ist kein Platz: Die Änderung wurde nicht gespeichert.",
  newPlace: "Neuer Platz – die Karte ist leer. Scans und Punkte werden zu diesem Platz gespeichert.",
  newSession: "Neue Session – Punkte und Scans werden zu diesem Platz gespeichert.",
  // For the case where some old scans are visible and the rest hidden. The value stands alone
  // after a colon, so a count or a name both read correctly.
  olderShown: (shown) =>
    `Neue Session · alte Scans sichtbar: ${shown} (die anderen sind ausgeblendet – „Scans auf der Karte“).`,
  // The counterpart for an empty map: the number in brackets counts hidden scans, as in "Alte
  // Scans (4) sind ausgeblendet".
  olderHidden: (scans) =>
    `Neue Session · leere Karte. Alte Scans (${scans}) sind ausgeblendet – einschalten unter „Scans auf der Karte“.`,
  // Here the bracketed value refers to older scans that are on the map, the opposite of the
  // message for hidden ones.
  olderLoaded: (scans) => `Neue Session · auch ältere Scans von diesem Platz sind auf der Karte (${scans})`,
  // The second value is a finished phrase describing the contents. If it is empty, the sentence
  // ends in a dangling "· ".
  opened: (name, holds) => `Session „${name}“ geladen · ${holds}`,
  sessions: "Sessions",
  nameAsk: "Name der Session (des Platzes):",
  // The question tells the user that points are deleted with the session but scans stay, so the
  // deletion must keep to exactly that.
  deleteAsk: (name) => `Session „${name}“ samt ihren Punkten löschen? (Scans bleiben in „Meine Scans“.)`,
  oldPoints: "Alte Punkte",
  searching: "Suche Scans von diesem Platz…",
  // Count from 1: loading(2, 5) shows "2/5", and the last scan then reads "5/5".
  loading: (i, n) => `Lade Scans von diesem Platz ${i}/${n}…`,
  fromAccount: "☁ Scan aus dem Konto",
  arrival: {
    label: "Scans bei der Ankunft am Wasser",
    hint: "Platz = See im Umkreis von 1,5 km. Ältere Scans lädst du selbst unter „Meine Scans“ (Laden / Alle laden).",
    last: "Nur der neueste Scan (Standard)",
    list: "Alle laden, nur der neueste an",
    all: "Alle laden und einschalten",
    none: "Keine (leere Karte)",
  },
};
