/*
 * Holds the Hungarian texts for trips and places: opening one, loading its recordings, and
 * choosing which older recordings appear on the map. Functions cover the messages that need a
 * count or a name, and the rest are plain strings and small groups for the dialogs.
 */
import type { Texts } from "..";

/**
 * spots and scans have one form each, because a Hungarian noun stays singular after a number: 1
 * pont, 5 pont.
 */
export const places: Texts["places"] = {
  boat: "hajó",
  fromHere: "innen",
  spot: "Hely",
  waiting: "Várakozás a tablet helyzetére… Addig az utolsó hely látható.",
  notStored: "Nincs hely az eszközön: a változás nincs elmentve.",
  newPlace: "Új hely – a térkép üres. A felvételek és pontok ehhez a helyhez mentődnek.",
  newSession: "Új túra – a pontok és felvételek ehhez a helyhez mentődnek.",
  // Counts the older recordings that are visible, whereas olderHidden counts the ones that are
  // hidden.
  olderShown: (shown) =>
    `Új túra · látható régi felvételek: ${shown} (a többi rejtve – „Felvételek a térképen”).`,
  olderHidden: (scans) =>
    `Új túra · üres térkép. A régi felvételek (${scans}) rejtve – bekapcsolod őket itt: „Felvételek a térképen”.`,
  olderLoaded: (scans) => `Új túra · a hely régebbi felvételei is a térképen vannak (${scans})`,
  // holds is a finished phrase, such as "5 pont", because nothing is counted or worded here.
  opened: (name, holds) => `Túra betöltve: „${name}” · ${holds}`,
  sessions: "Túrák",
  nameAsk: "A túra (hely) neve:",
  // The name stands in quotes after a colon, so no article or case ending has to agree with it.
  deleteAsk: (name) =>
    `Törlöd ezt a túrát a pontjaival együtt: „${name}”? (A felvételek megmaradnak itt: „Felvételeim”.)`,
  oldPoints: "Régi pontok",
  searching: "A hely felvételeinek keresése…",
  // i is printed unchanged, so count from 1: 2 and 5 give "2/5…".
  loading: (i, n) => `A hely felvételeinek betöltése ${i}/${n}…`,
  fromAccount: "☁ Felvétel a fiókból",
  arrival: {
    label: "Felvételek a vízhez érkezéskor",
    hint: "Hely = tó 1,5 km-en belül. A régebbi felvételeket te töltöd be itt: „Felvételeim” (Betöltés / Mind betöltése).",
    last: "Csak a legutóbbi felvétel (alap)",
    list: "Mind, de csak a legutóbbi látható",
    all: "Összes betöltése és bekapcsolása",
    none: "Egy sem (üres térkép)",
  },
  spots: ["pont"],
  scans: ["felvétel"],
  dialog: {
    title: "Túrák",
    intro:
      "Koppints arra a túrára, amelyiket meg akarod nyitni. A térkép csak a megnyitott túra pontjait mutatja.",
    none: "Még nincs túra.",
    add: "Új túra",
    close: "Bezárás",
    rename: "Átnevezés",
    remove: "Túra törlése",
  },
  older: {
    heading: (scans) => `Régebbi felvételek erről a helyről (${scans})`,
    ask: "Megnézed őket a térképen? A tableten maradnak – bármikor megmutathatod vagy elrejtheted őket itt: „Felvételek a térképen”.",
    title: "Felvétel",
    scan: "felvétel",
    simulated: "szimuláció",
    showTicked: "Kijelöltek mutatása",
    showAll: "Összes mutatása",
    showNone: "Nem – üres térkép",
  },
  notShown: [
    "Néhány felvétel nem jelent meg:",
    "A részletek itt vannak: „Felvételek a térképen”, az i gomb alatt.",
  ],
};
