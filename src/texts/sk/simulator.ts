import type { Texts } from "..";

export const simulator: Texts["simulator"] = {
  recordingRuns: "Ešte beží nahrávanie skutočnej loďky. Najprv ho ulož.",
  speed: "rýchlosť",
  begin: "Simulácia loďky",
  end: "Ukončiť simuláciu",
  real: "reálne podmienky",
  realTip: "GPS šum a dáta v dávkach s oneskorením – ako na vode",
  loading: "Načítavam referenčný sken #38…",
  realBoat: "Najprv odpoj skutočnú loďku.",
  noPosition: "Mapa ešte nemá polohu – počkaj na GPS tabletu alebo načítaj sken.",
  ended: "Simulácia ukončená.",
  failed: "Simuláciu sa nepodarilo načítať. Skús znova.",
};
