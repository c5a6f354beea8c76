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
};
