import type { Texts } from "..";

export const share: Texts["share"] = {
  /** The heading on shared pictures, and the title in the share sheet. */
  map: "Mapa dna",
  deepest: "najhlbšie",
  shallowest: "najplytšie",
  app: "QLM Diduzu Dod",
  film: "Prelet nad dnom jazera",
  noMap: "Najprv načítaj mapu alebo naskenuj novú.",
  preparing: "Pripravujem…",
  recorder: {
    noCapture: "Tento prehliadač nevie nahrať video z 3D.",
    noType: "Tento prehliadač nevie nahrať video.",
    broken: "Video sa nenahralo správne. Skús to znova a počas nahrávania nechaj appku otvorenú.",
  },
  box: {
    heading: "Zdieľať mapu",
    title: "Nadpis na obrázku",
    example: "napr. Jazero pri lese",
    shape: "Tvar obrázka",
    formats: {
      view: "Ako na obrazovke (s podkladom)",
      pt: "Na výšku",
      sq: "Štvorec",
      ls: "Na šírku",
    },
    contours: "Vrstevnice",
    numbers: "Hĺbky v číslach",
    picture: "Obrázok mapy",
    film: "Video – 3D prelet",
    print: "PDF (3D a reliéf)",
    hint: "Tvoje miesta, ryby ani súradnice na obrázku nie sú.",
  },
  place: {
    receivedTitle: "Poslané miesto",
    received: "Niekto ti poslal miesto.",
    save: "Uložiť k mojim miestam",
    saved: "Miesto je uložené medzi tvojimi miestami.",
  },
  recording: "Nahrávam…",
};
