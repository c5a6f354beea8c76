/*
 * Holds the Hungarian texts for the feeding diary, the weather, the lake card and the list of
 * trips to saved places. Apart from two questions that insert a place's name, the entries are
 * fixed strings, some of them fragments that need a value beside them.
 */
import type { Texts } from "..";

/**
 * moons runs through one cycle from new moon, so position carries the meaning: index 0 is new, 4
 * full, 6 the last quarter. in24 begins with its unit and so needs the pressure change in front of
 * it. trips.intro quotes the labels show, go and edit.
 */
export const tools: Texts["tools"] = {
  buttons: {
    feeding: "Etetési napló",
    weather: "Időjárás",
    lake: "Tókártya",
  },
  releases: {
    L: "bal",
    R: "jobb",
    H: "horgok",
    hopper: "tartály",
  },
  diary: {
    blind: "szabad etetés",
    delivery: "behordás egy pontra",
    clearAsk: "Törlöd a teljes etetési naplót?",
    removeAsk: "Törlöd ezt az etetési bejegyzést?",
  },
  lake: {
    deepest: "legnagyobb mélység",
    average: "átlagos mélység",
    shallowest: "legsekélyebb",
  },
  weather: {
    moons: [
      "újhold",
      "növekvő sarló",
      "első negyed",
      "növekvő",
      "telihold",
      "fogyó",
      "utolsó negyed",
      "fogyó sarló",
    ],
    trends: {
      sharplyUp: "gyorsan emelkedik",
      up: "emelkedik",
      sharplyDown: "gyorsan csökken",
      down: "csökken",
      steady: "állandó",
    },
    downloading: "Letöltés…",
    failures: {
      noPosition:
        "Az app még nem tudja, hol vagy. Engedélyezd a tablet helymeghatározását, és menj nyílt helyre.",
      noInternet: "Az előrejelzést nem sikerült letölteni. Próbáld újra, ha van internet.",
      noForecast: "Az időjárás-szolgáltatás most nem ad előrejelzést. Próbáld meg később.",
    },
    now: "most",
    in24: "hPa 24 óra alatt,",
    wind: "Szél",
    gusts: "széllökés",
    towards: "erre fúj:",
    arrow: "a nyíl a hajó térképén is látható.",
    air: "Léghőmérséklet",
    clouds: "felhőzet",
  },
  trips: {
    // The first of two questions: it covers the trips, their history and settings, but not the
    // point itself.
    deleteAsk: (spot) =>
      `Törlöd az ide tett utakat: „${spot}”?\n\nTörlődik a hely ürítéseinek előzménye (a „legutóbb…” is) és az út beállítása.`,
    // Belongs after the trips are gone, because it says that cancelling keeps the point and that
    // just the trips were deleted.
    deletePinAsk: (spot) =>
      `A pontot is törlöd a térképről: „${spot}”?\n\nMégse = a pont marad, csak az utak törlődtek.`,
    title: "Utak a helyekre",
    intro:
      "A legutóbb használt helyek vannak felül. Koppints egy helyre vagy a „Mutasd” gombra, és kiemeljük a térképen. Az „Indulás” megerősítés után azzal küldi a hajót, amit legutóbb ott kiszórtál, a „Szerkesztés” az út beállításait nyitja meg.",
    recent: "Utolsó két behordás",
    others: "További helyek",
    none: "Nincs mentett helyed.",
    noneHint: "Ments el egy helyet a térképen (tartsd rajta az ujjad) vagy a távirányító gombjával.",
    notSet: "még nincs beállítva",
    noDrop: "nincs ürítés",
    lastTime: "legutóbb ennyi ideje:",
    show: "Mutasd",
    edit: "Szerkesztés",
    go: "Indulás",
    close: "Bezárás",
  },
};
