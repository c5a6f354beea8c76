/*
 * Supplies the Czech wording for sharing a map as a picture, film or PDF, for a place received
 * from someone else, and for recording the 3D flight. It is one constant object with no logic of
 * its own. The annotation ties its nested groups to the shape that Texts gives for share, so a key
 * left out or misspelt here stops the type check.
 */
import type { Texts } from "..";

/**
 * The two errors noCapture and noType differ in scope: the first speaks of video from 3D, the
 * second of video at all. Keep that difference when rewording.
 */
export const share: Texts["share"] = {
  /** The heading on shared pictures, and the title in the share sheet. */
  map: "Mapa dna",
  deepest: "nejhlubší",
  shallowest: "nejmělčí",
  app: "QLM Diduzu Dod",
  film: "Přelet nade dnem jezera",
  noMap: "Nejdřív načti mapu nebo naskenuj novou.",
  preparing: "Připravuji…",
  recorder: {
    noCapture: "Tento prohlížeč neumí nahrát video z 3D.",
    noType: "Tento prohlížeč neumí nahrát video.",
    broken: "Video se nenahrálo správně. Zkus to znovu a během nahrávání nech aplikaci otevřenou.",
  },
  box: {
    heading: "Sdílet mapu",
    title: "Nadpis na obrázku",
    example: "např. Jezero u lesa",
    shape: "Tvar obrázku",
    formats: {
      view: "Jako na obrazovce (s podkladem)",
      pt: "Na výšku",
      sq: "Čtverec",
      ls: "Na šířku",
    },
    contours: "Vrstevnice",
    numbers: "Hloubky v číslech",
    picture: "Obrázek mapy",
    film: "Video – 3D přelet",
    print: "PDF (3D a reliéf)",
    hint: "Tvoje místa, ryby ani souřadnice na obrázku nejsou.",
  },
  place: {
    receivedTitle: "Poslané místo",
    received: "Někdo ti poslal místo.",
    save: "Uložit k mým místům",
    saved: "Místo je uložené mezi tvými místy.",
  },
  recording: "Nahrávám…",
};
