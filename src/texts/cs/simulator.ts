/*
 * Holds the Czech labels and messages of the simulated boat: its switches, its loading notice and
 * the reasons why it cannot begin yet. All values are fixed strings, so nothing is filled in at
 * run time.
 */
import type { Texts } from "..";

/**
 * The scan number 38 is typed into the loading text and does not follow the scan that is really
 * loaded.
 */
export const simulator: Texts["simulator"] = {
  recordingRuns: "Ještě běží nahrávání skutečné loďky. Nejdřív ho ulož.",
  speed: "rychlost",
  begin: "Simulace loďky",
  end: "Ukončit simulaci",
  real: "reálné podmínky",
  realTip: "Nepřesná GPS a data v dávkách a se zpožděním – jako na vodě",
  loading: "Načítám referenční sken #38…",
  realBoat: "Nejdřív odpoj skutečnou loďku.",
  noPosition: "Ještě není známá poloha – počkej na GPS tabletu nebo načti sken.",
  ended: "Simulace ukončena.",
  failed: "Simulaci se nepodařilo načíst. Zkus to znovu.",
};
