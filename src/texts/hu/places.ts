import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "hajó",
  fromHere: "innen",
  spot: "Hely",
  waiting: "Várakozás a tablet helyzetére… Nélküle fél perc múlva az utolsó hely nyílik meg.",
  notStored: "Nincs hely az eszközön: a változás nincs elmentve.",
  newPlace: "Új hely – a térkép üres. A felvételek és pontok ehhez a helyhez mentődnek.",
  newSession: "Új túra – a pontok és felvételek ehhez a helyhez mentődnek.",
  olderShown: (shown) =>
    `Új túra · látható régi felvételek: ${shown} (a többi rejtve – „Felvételek a térképen”).`,
  olderHidden: (scans) =>
    `Új túra · üres térkép. A régi felvételek (${scans}) rejtve – bekapcsolod őket itt: „Felvételek a térképen”.`,
  olderLoaded: (scans) => `Új túra · a hely régebbi felvételei is a térképen vannak (${scans})`,
  opened: (name, holds) => `„${name}” túra betöltve · ${holds}`,
  sessions: "Túrák",
  nameAsk: "A túra (hely) neve:",
  deleteAsk: (name) =>
    `Törlöd a(z) „${name}” túrát a pontjaival együtt? (A felvételek megmaradnak itt: „Felvételeim”.)`,
  oldPoints: "Régi pontok",
  searching: "A hely felvételeinek keresése…",
  loading: (i, n) => `A hely felvételeinek betöltése ${i}/${n}…`,
  fromAccount: "☁ Felvétel a fiókból",
  arrival: {
    label: "Felvételek a vízhez érkezéskor",
    hint: "Hely = tó 1,5 km-en belül. A régebbi felvételeket te töltöd be itt: „Felvételeim” (Betöltés / Mind betöltése).",
    last: "Csak a legutóbbi felvétel (alap)",
    list: "Összes betöltése, csak a legutóbbi látható",
    all: "Összes betöltése és bekapcsolása",
    none: "Egy sem (üres térkép)",
  },
};
