import type { Texts } from "..";

export const scan: Texts["scan"] = {
  errors: {
    bathymetry: "Súbor bathymetry.csv je prázdny alebo má iný formát.",
    sonar: "Súbor sonar.csv je prázdny alebo má iný formát.",
    columns:
      "V súbore chýbajú stĺpce latitude, longitude, depth a time. Nahraj CSV scan_data (export „Scan data“).",
    fewFixes: "Súbor má na mapu príliš málo bodov GPS.",
  },
  zip: {
    damaged: "ZIP je poškodený alebo neúplný. Vyexportuj sken znova.",
    locked: "ZIP je chránený heslom. Rozbaľ ho a nahraj bathymetry.csv a sonar.csv.",
    tooLarge: "V ZIP je súbor, ktorý je na sken príliš veľký.",
    empty: "ZIP neobsahuje bathymetry.csv ani scan_data CSV.",
  },
  readingDepths: "Čítam hĺbky…",
  unpackingSonar: "Rozbaľujem sonar…",
  readingSonar: (megabytes) => `Spracúvam sonar (${megabytes} MB)…`,
};
