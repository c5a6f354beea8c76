/*
 * Holds the Czech wording of the side tools: the feeding diary, the lake card, the weather and the
 * list of bait trips to saved places. Labels are grouped by tool, and two questions about deleting
 * are functions because they name the place. Some weather entries are only pieces of a sentence,
 * such as "hPa za 24 h," and "fouká k", and make sense only beside a value.
 */
import type { Texts } from "..";

/**
 * The moons array is read by position: it starts at new moon and goes once round the cycle, so
 * index 0 is "nov", 2 the first quarter, 4 "spln" and 6 the last quarter. Moving an entry would
 * name the wrong phase without a type error. The intro of trips quotes the buttons show, go and
 * edit, so renaming one means changing the intro too.
 */
export const tools: Texts["tools"] = {
  buttons: {
    feeding: "Deník krmení",
    weather: "Počasí",
    lake: "Karta jezera",
  },
  releases: {
    L: "levý",
    R: "pravý",
    H: "háčky",
    hopper: "zásobník",
  },
  diary: {
    blind: "volná zavážka",
    delivery: "zavážka na bod",
    clearAsk: "Smazat celý deník krmení?",
    removeAsk: "Smazat tento záznam krmení?",
  },
  lake: {
    deepest: "největší hloubka",
    average: "průměrná hloubka",
    shallowest: "nejmělčí",
  },
  weather: {
    moons: [
      "nov",
      "dorůstá (srpek)",
      "první čtvrť",
      "dorůstá",
      "spln",
      "couvá",
      "poslední čtvrť",
      "couvá (srpek)",
    ],
    trends: {
      sharplyUp: "prudce stoupá",
      up: "stoupá",
      sharplyDown: "prudce klesá",
      down: "klesá",
      steady: "stálý",
    },
    downloading: "Stahuji…",
    failures: {
      noPosition: "Aplikace ještě neví, kde jsi. Povol tabletu polohu a jdi na otevřené místo.",
      noInternet: "Předpověď se nepodařilo stáhnout. Zkus to znovu, až bude internet.",
      noForecast: "Služba s počasím teď nemá předpověď. Zkus to později.",
    },
    now: "teď",
    in24: "hPa za 24 h,",
    wind: "Vítr",
    gusts: "nárazy",
    towards: "fouká k",
    arrow: "šipka je i na mapě loďky.",
    air: "Teplota vzduchu",
    clouds: "oblačnost",
  },
  trips: {
    // The two \n make an empty line between the question and what will be lost.
    deleteAsk: (spot) =>
      `Smazat zavážky na místě „${spot}“?\n\nSmaže se historie vysypání na tomto místě (i „naposledy…“) a nastavení zavážky.`,
    // Explains what cancelling means, since by then the trips are already deleted and only the pin
    // is left to decide.
    deletePinAsk: (spot) => `Smazat i bod „${spot}“ z mapy?\n\nZrušit = bod zůstane, smazaly se jen zavážky.`,
    title: "Zavážky na místa",
    intro:
      "Naposledy použitá místa jsou nahoře. Ťukni na místo nebo „Ukázat“ – zvýrazní se na mapě. „Zavézt“ pošle loďku s tím, co jsi tam sypal naposledy (po potvrzení), „Upravit“ otevře nastavení zavážky.",
    recent: "Poslední dvě zavážky",
    others: "Ostatní místa",
    none: "Nemáš žádná uložená místa.",
    noneHint: "Ulož místo na mapě (podrž prst) nebo tlačítkem ovladače.",
    notSet: "zatím nenastaveno",
    noDrop: "bez vysypání",
    lastTime: "naposledy před",
    show: "Ukázat",
    edit: "Upravit",
    go: "Zavézt",
    close: "Zavřít",
  },
};
