/*
 * Labels the 3D view of the lake bed in Czech, with its switches, the cut through the bottom, the
 * mouse and touch hint and the live model during a recording.
 */
import type { Texts } from "..";

/**
 * The names westEast and northSouth are the two directions offered for the cut.
 */
export const view3d: Texts["view3d"] = {
  tip: "3D pohled na dno v barvách zvolené karty",
  loading: "Načítám 3D…",
  missing: "Tento prohlížeč neumí kreslit ve 3D.",
  exaggeration: "Převýšení",
  water: "Hladina",
  marks: "Značky",
  follow: "Sledovat loďku",
  reset: "Původní pohled",
  fly: "Nahrát přelet",
  cut: "Řez",
  westEast: "západ–východ",
  northSouth: "sever–jih",
  hint: "táhni = otáčet · pravé tlačítko / 2 prsty = posun · kolečko = zoom",
  depth: "hloubka",
  /** The live model of the running recording. */
  live: {
    waiting: "Čekám na data ze skenu…",
    tip: "Přepnout mezi 3D mapou dna a sonarem",
    colourTip: "Barva dna: hloubka nebo tvrdost",
  },
};
