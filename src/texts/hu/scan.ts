import type { Texts } from "..";

export const scan: Texts["scan"] = {
  addScans: "Szkennelések hozzáadása (CSV / ZIP)",
  card: "Szkennelések a térképen",
  short: "Szkennek",
  none: "Még nincs szkennelés.",
  stats: "A térkép adatai",
  feeding: "Legjobb etetőhelyek",
  feedingShort: "Etetés",
  feedingHint:
    "Pontszám szerint: közel a töréshez vagy a lejtő lábához, kemény aljzat, nincs növényzet. Etetés előtt nézd meg a helyet a szonáron.",
  loading: "Térkép betöltése",
  replay: {
    play: "Lejátszás",
    run: "Menet",
    speed: "Lejátszás sebessége",
    position: "Hely a menetben",
    noRuns: "Nincs lejátszható menet.",
  },
  errors: {
    bathymetry: "A bathymetry.csv üres vagy más formátumú.",
    sonar: "A sonar.csv üres vagy más formátumú.",
    columns:
      "A fájlból hiányoznak a latitude, longitude, depth és time oszlopok. Tölts fel egy scan_data CSV-t (a „Scan data” exportot).",
    fewFixes: "A fájlban túl kevés GPS-pont van egy térképhez.",
  },
  tripGap: {
    label: "Menetek összevonása",
    hint: "Ha a szkennelés sok menetre esett szét (megálltál, elment a jel), vond össze őket egybe. Az adatok nem változnak.",
    after30s: "30 mp szünet után (alapértelmezett)",
    after2min: "2 perc szünet után",
    after10min: "10 perc szünet után",
    never: "Az egész szkennelés egy menet",
  },
};
