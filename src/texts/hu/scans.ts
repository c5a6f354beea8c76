/*
 * Holds the Hungarian texts for recordings on the map: empty states, results of adding a file,
 * statistics, cursor readings, feeding spots and saving to the account. Three functions build the
 * lines with numbers in them.
 */
import type { Texts } from "..";

/**
 * Many strings here stand word for word in survey as well, and the zip group repeats the one in
 * scan. They are separate copies, so an edit here does not reach the others.
 */
export const scans: Texts["scans"] = {
  boat: "Hajó",
  noScans: "Nincs felvétel",
  remove: "Eltávolítás",
  pause: "Szünet",
  run: "Menet",
  loaded: "Térkép betöltve",
  noScan: "Még nincs felvétel – a környék térképe, a helyzeted és a pontok.",
  allHidden: "Tiszta térkép – a felvételek rejtve vannak (kapcsold be a „Felvételek a térképen” listában).",
  noPosition: "A környék térképe megjelenik, amint a tablet megtudja a helyzetét.",
  newLake: "A felvétel másik tóról van, új térképet kezdtem.",
  sonarAdded: "A felvétel már a térképen volt, hozzáadtam a szonárját.",
  noPoints: "A fájlban nincs térképhez használható mélység.",
  renameTitle: "Felvétel átnevezése",
  renameText: "Írj be egy nevet (pl. a tó vagy a hely). Üres = nincs név.",
  unpacking: "Szonár kicsomagolása, várj…",
  unknownFormat: "Ismeretlen fájlformátum.",
  foreignSonar:
    "A sonar.csv egyik feltöltött felvételhez sem tartozik. Töltsd fel a bathymetry.csv fájllal együtt.",
  drawing: "Térkép rajzolása…",
  saving: "Felvétel mentése a fiókodba…",
  notSaved: "A felvétel látható, de nem került a fiókodba:",
  timeout: "nincs internet (időtúllépés)",
  stats: {
    // Takes strings, so rounding and digit grouping are done by the caller: "120", "4000" and "3"
    // give "120 / 4000 mérés (3 %)".
    filtered: (drop: string, total: string, share: string) =>
      `Kiszűrt hamis visszhangok: ${drop} / ${total} mérés (${share} %).`,
    shallowest: "legsekélyebb",
    deepest: "legmélyebb",
    area: "feltérképezett terület",
    track: "nyomvonal hossza",
    water: "vízhőmérséklet",
  },
  cursor: {
    time: "idő",
    depth: "mélység",
    speed: "sebesség",
    fromStart: "a rajttól",
  },
  zip: {
    damaged: "A ZIP sérült vagy hiányos. Exportáld újra a felvételt.",
    locked: "A ZIP jelszóval védett. Csomagold ki, és töltsd fel a bathymetry.csv és sonar.csv fájlt.",
    tooLarge: "A ZIP-ben felvételhez túl nagy fájl van.",
    empty: "A ZIP-ben nincs sem bathymetry.csv, sem scan_data CSV.",
  },
  feed: {
    none: "A térképen nem található megfelelő hely.",
    score: "pontszám",
    hard: "kemény",
    show: "Mutasd",
    copy: "Másolás",
    copied: "Másolva",
    select: "Jelöld ki a szöveget",
    save: "Mentés",
    saved: "Mentve",
    notSaved: "Nincs mentve",
  },
  // size is text already converted to megabytes; only the unit is added here.
  processing: (name: string, i: number, n: number, size: string) =>
    `${name} feldolgozása (${i}/${n}, ${size} MB)…`,
  // The inner template drops the number for a single recording: 1 gives "Felvétel mentve a
  // felhőbe", 3 gives "3 felvétel mentve a felhőbe". The noun keeps its singular form in both.
  uploaded: (n: number) =>
    `${n > 1 ? `${n} felvétel mentve` : "Felvétel mentve"} a felhőbe (Veldorka – „Felvételeim”, másik eszközön is megnyithatod).`,
};
