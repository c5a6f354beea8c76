import type { Texts } from "..";

export const scan: Texts["scan"] = {
  errors: {
    bathymetry: "Soubor bathymetry.csv je prázdný nebo má jiný formát.",
    sonar: "Soubor sonar.csv je prázdný nebo má jiný formát.",
    columns:
      "V souboru chybí sloupce latitude, longitude, depth a time. Nahraj CSV scan_data (export „Scan data“).",
    fewFixes: "Soubor má na mapu příliš málo bodů GPS.",
  },
  zip: {
    damaged: "ZIP je poškozený nebo neúplný. Vyexportuj sken znovu.",
    locked: "ZIP je chráněný heslem. Rozbal ho a nahraj bathymetry.csv a sonar.csv.",
    tooLarge: "V ZIP je soubor, který je na sken příliš velký.",
    empty: "ZIP neobsahuje bathymetry.csv ani scan_data CSV.",
  },
  readingDepths: "Čtu hloubky…",
  unpackingSonar: "Rozbaluji sonar…",
  readingSonar: (megabytes) => `Zpracovávám sonar (${megabytes} MB)…`,
};
