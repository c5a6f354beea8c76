/*
 * Holds the German wording for the tools around the map: feeding diary, weather, lake figures and
 * trips to spots. Labels, questions and short fragments are grouped by tool. Fragments such as
 * "weht nach", "zuletzt vor" and "hPa in 24 h," are parts of a longer line and carry no outer
 * spaces, so whoever joins them adds the spaces.
 */
import type { Texts } from "..";

/**
 * `moons` is a list, so the position carries the meaning: index 0 is the new moon, 4 the full
 * moon, 7 the last crescent. In `trips`, the intro quotes the labels of `show`, `go` and `edit`,
 * and they have to change together.
 */
export const tools: Texts["tools"] = {
  buttons: {
    feeding: "Futter\u00ADtagebuch",
    weather: "Wetter",
    lake: "See-Info",
  },
  releases: {
    L: "links",
    R: "rechts",
    H: "Haken",
    hopper: "Klappe",
  },
  diary: {
    blind: "freier Abwurf",
    delivery: "Futterfahrt zu einem Platz",
    clearAsk: "Das ganze Futtertagebuch löschen?",
    removeAsk: "Diesen Futtereintrag löschen?",
  },
  lake: {
    deepest: "größte Tiefe",
    average: "mittlere Tiefe",
    shallowest: "flachste Stelle",
  },
  weather: {
    moons: [
      "Neumond",
      "zunehmend (Sichel)",
      "erstes Viertel",
      "zunehmend",
      "Vollmond",
      "abnehmend",
      "letztes Viertel",
      "abnehmend (Sichel)",
    ],
    trends: {
      sharplyUp: "stark steigend",
      up: "steigend",
      sharplyDown: "stark fallend",
      down: "fallend",
      steady: "gleichbleibend",
    },
    downloading: "Wird geladen…",
    failures: {
      noPosition: "Die App weiß noch nicht, wo du bist. Erlaube dem Tablet den Standort und geh ins Freie.",
      noInternet: "Die Vorhersage ließ sich nicht laden. Versuch es wieder, sobald du Internet hast.",
      noForecast: "Der Wetterdienst hat gerade keine Vorhersage. Versuch es später noch einmal.",
    },
    now: "jetzt",
    in24: "hPa in 24 h,",
    wind: "Wind",
    gusts: "Böen",
    towards: "weht nach",
    arrow: "der Pfeil ist auch auf der Bootskarte.",
    air: "Lufttemperatur",
    clouds: "Bewölkung",
  },
  trips: {
    // The blank line from `\n\n` parts the question from what will be lost. It names both the
    // drops and the trip settings, because the answer covers both.
    deleteAsk: (spot) =>
      `Fahrten zum Platz „${spot}“ löschen?\n\nDie Abwürfe an diesem Platz (auch „zuletzt…“) und seine Fahrteinstellungen werden gelöscht.`,
    // Worded as a second question after `deleteAsk`: it says that the trips are already deleted,
    // so cancelling here keeps only the spot.
    deletePinAsk: (spot) =>
      `Auch den Platz „${spot}“ von der Karte löschen?\n\nAbbrechen = der Platz bleibt, nur die Fahrten wurden gelöscht.`,
    title: "Fahrten zu Plätzen",
    intro:
      "Zuletzt benutzte Plätze stehen oben. Tippe auf einen Platz oder „Zeigen“ – er wird auf der Karte hervorgehoben. „Los“ schickt das Boot nach Bestätigung mit dem, was du dort zuletzt abgeworfen hast, „Bearbeiten“ öffnet die Fahrteinstellungen.",
    recent: "Letzte zwei Abwürfe",
    others: "Weitere Plätze",
    none: "Du hast keine gespeicherten Plätze.",
    noneHint: "Speichere einen Platz auf der Karte (Finger halten) oder mit einer Taste der Fernbedienung.",
    notSet: "noch nicht eingestellt",
    noDrop: "kein Abwurf",
    lastTime: "zuletzt vor",
    show: "Zeigen",
    edit: "Bearbeiten",
    go: "Los",
    close: "Schließen",
  },
};
