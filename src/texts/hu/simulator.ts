/*
 * Holds the Hungarian texts for starting, running and ending a simulated boat.
 */
import type { Texts } from "..";

/**
 * recordingRuns and realBoat are separate refusals: the first asks to save a running recording,
 * the second to disconnect the real boat.
 */
export const simulator: Texts["simulator"] = {
  recordingRuns: "Még fut a valódi hajó felvétele. Előbb mentsd el.",
  speed: "sebesség",
  begin: "Hajó szimulálása",
  end: "Szimuláció leállítása",
  real: "valós körülmények",
  realTip: "GPS-zaj, és késve, adagokban érkező adatok, mint a vízen",
  loading: "A #38 referenciafelvétel betöltése…",
  realBoat: "Előbb válaszd le a valódi hajót.",
  noPosition: "Még nincs helyzet – várj a tablet GPS-ére, vagy tölts be egy felvételt.",
  ended: "A szimuláció véget ért.",
  failed: "A szimulációt nem sikerült betölteni. Próbáld újra.",
};
