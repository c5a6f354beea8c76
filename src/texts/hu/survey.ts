/*
 * Holds the Hungarian texts for the list of recordings on the map, the messages after adding
 * files, and the map's statistics. Three functions fill in a user, the filtered counts or a pair
 * of recordings.
 */
import type { Texts } from "..";

/**
 * The quoted „Felvételek a térképen” in allHidden is the card entry, and texts in places quote it
 * too.
 */
export const survey: Texts["survey"] = {
  signedIn: (user) => `Bejelentkezve: ${user} · felvételeid: „Felvételeim”`,
  addScans: "Felvételek hozzáadása (CSV / ZIP)",
  card: "Felvételek a térképen",
  short: "Felvételek",
  none: "Még nincs felvétel.",
  figures: "A térkép adatai",
  boat: "Hajó",
  noScans: "Nincs felvétel",
  remove: "Eltávolítás",
  noScan: "Még nincs felvétel – csak a környék térképe, a helyzeted és a helyeid.",
  allHidden: "Üres térkép – a felvételek rejtve vannak (kapcsold be a „Felvételek a térképen” listában).",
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
  stats: {
    // Expects finished strings; the percent sign is added here, so share must come without one.
    filtered: (drop: string, total: string, share: string) =>
      `Kiszűrt hamis visszhangok: ${drop} / ${total} mérés (${share} %).`,
    shallowest: "legsekélyebb",
    deepest: "legmélyebb",
    area: "felmért terület",
    track: "nyomvonal hossza",
    water: "vízhőfok",
  },
  // The order matters: scan is the recording being described, other the one made at the same time.
  shownAlready: (scan, other) => `${scan} – ugyanakkor készült, mint ez a felvétel: ${other}`,
  mapAfterApproval: "A fenéktérképet csak a fiókod jóváhagyása után nyithatod meg",
};
