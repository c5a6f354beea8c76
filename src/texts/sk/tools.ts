/*
 * Slovak wording for the feeding diary, the lake card, the weather and the trips to saved spots.
 * Besides whole sentences it holds fragments such as "naposledy pred" or "hPa za 24 h,", which
 * only make sense next to a value that the caller supplies. The parameters of the two functions
 * get their types from `Texts["tools"]`.
 */
import type { Texts } from "..";

/**
 * In `weather.moons` the position carries the meaning, as the entries have no keys: they follow
 * the cycle from the new moon at index 0 through the first quarter at 2 and the full moon at 4 to
 * the last quarter at 6. Reordering them would name the wrong phase without a type error.
 */
export const tools: Texts["tools"] = {
  buttons: {
    feeding: "Denník krmenia",
    weather: "Počasie",
    lake: "Karta jazera",
  },
  releases: {
    L: "ľavý",
    R: "pravý",
    H: "háčiky",
    hopper: "zásobník",
  },
  diary: {
    blind: "voľná vyvážka",
    delivery: "vyvážka na bod",
    clearAsk: "Vymazať celý denník krmenia?",
    removeAsk: "Vymazať tento záznam krmenia?",
  },
  lake: {
    deepest: "najväčšia hĺbka",
    average: "priemerná hĺbka",
    shallowest: "najplytšie",
  },
  weather: {
    moons: [
      "nov",
      "dorastá (kosáčik)",
      "prvá štvrť",
      "dorastá",
      "spln",
      "cúva",
      "posledná štvrť",
      "cúva (kosáčik)",
    ],
    trends: {
      sharplyUp: "prudko stúpa",
      up: "stúpa",
      sharplyDown: "prudko klesá",
      down: "klesá",
      steady: "stály",
    },
    downloading: "Sťahujem…",
    failures: {
      noPosition: "Appka ešte nevie, kde si. Povoľ tabletu polohu a choď na otvorené miesto.",
      noInternet: "Predpoveď sa nepodarilo stiahnuť. Skús to znova, keď bude internet.",
      noForecast: "Služba s počasím teraz nemá predpoveď. Skús to neskôr.",
    },
    now: "teraz",
    in24: "hPa za 24 h,",
    wind: "Vietor",
    gusts: "nárazy",
    towards: "fúka k",
    arrow: "šípka je aj na mape loďky.",
    air: "Teplota vzduchu",
    clouds: "oblačnosť",
  },
  trips: {
    // The two line breaks set the question apart from its consequences: the history of drops at
    // the spot goes, and so do the trip's settings.
    deleteAsk: (spot) =>
      `Zmazať vyvážky na mieste „${spot}“?\n\nZmaže sa história vysypaní na tomto mieste (aj „naposledy…“) a nastavenie vyvážky.`,
    // Worded for a moment when the trips are already deleted: cancelling here keeps the point on
    // the map but doesn't bring them back.
    deletePinAsk: (spot) => `Zmazať aj bod „${spot}“ z mapy?\n\nZrušiť = bod ostane, zmazali sa len vyvážky.`,
    title: "Vyvážky na miesta",
    intro:
      "Naposledy použité miesta sú hore. Ťukni na miesto alebo „Ukázať“ – zvýrazní sa na mape. „Vyviezť“ pošle loďku s tým, čo si tam sypal naposledy (po potvrdení), „Upraviť“ otvorí nastavenie vyvážky.",
    recent: "Posledné dve vyvážky",
    others: "Ostatné miesta",
    none: "Nemáš žiadne uložené miesta.",
    noneHint: "Ulož miesto na mape (podrž prst) alebo tlačidlom ovládača.",
    notSet: "zatiaľ nenastavené",
    noDrop: "bez vysypania",
    lastTime: "naposledy pred",
    show: "Ukázať",
    edit: "Upraviť",
    go: "Vyviezť",
    close: "Zavrieť",
  },
};
