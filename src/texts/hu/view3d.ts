/*
 * Gives the Hungarian wording for the 3D view of the bottom: its loading and failure messages, its
 * controls and the mouse and touch hint, with the texts for a running recording kept apart under
 * `live`.
 */
import type { Texts } from "..";

export const view3d: Texts["view3d"] = {
  tip: "A fenék 3D-ben, a kiválasztott nézet színeivel",
  loading: "3D betöltése…",
  missing: "Ez a böngésző nem tud 3D-ben rajzolni.",
  exaggeration: "Túlmagasítás",
  water: "Vízfelszín",
  marks: "Jelölők",
  follow: "A hajó követése",
  reset: "Eredeti nézet",
  fly: "Átrepülés felvétele",
  cut: "Metszet",
  westEast: "nyugat–kelet",
  northSouth: "észak–dél",
  hint: "húzás = forgatás · jobb gomb / 2 ujj = eltolás · görgő = nagyítás",
  depth: "mélység",
  /** The live model of the running recording. */
  live: {
    waiting: "Várom a felvétel adatait…",
    tip: "Váltás a 3D-s mederkép és a szonár között",
    colourTip: "A fenék színe: mélység vagy keménység",
  },
};
