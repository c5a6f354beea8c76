/*
 * Slovak labels for the 3D view of the bottom and, under `live`, for the model of a running
 * recording. `depth` is lower case and has no colon or space, because `BottomView` adds a space
 * and the measured value after it.
 */
import type { Texts } from "..";

export const view3d: Texts["view3d"] = {
  tip: "3D pohľad na dno vo farbách zvolenej karty",
  loading: "Načítavam 3D…",
  missing: "Tento prehliadač nevie kresliť v 3D.",
  exaggeration: "Prevýšenie",
  water: "Hladina",
  marks: "Značky",
  follow: "Sledovať loďku",
  reset: "Pôvodný pohľad",
  fly: "Nahrať prelet",
  cut: "Rez",
  westEast: "západ–východ",
  northSouth: "sever–juh",
  hint: "ťahaj = otáčať · pravé tlačidlo / 2 prsty = posun · koliesko = zoom",
  depth: "hĺbka",
  /** The live model of the running recording. */
  live: {
    waiting: "Čakám na dáta zo skenu…",
    tip: "Prepnúť medzi 3D mapou dna a sonarom",
    colourTip: "Farba dna: hĺbka alebo tvrdosť",
  },
};
