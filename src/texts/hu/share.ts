/*
 * Holds the Hungarian texts for sharing a map as a picture, video or PDF, and for saving a place
 * someone has sent.
 */
import type { Texts } from "..";

/**
 * The keys under box.formats pick the picture's shape: pt is upright, sq square, ls lying, and
 * view follows the screen. box.hint promises that places, fish and coordinates are left out of the
 * picture, so anything new drawn there has to keep that true.
 */
export const share: Texts["share"] = {
  /** The heading on shared pictures, and the title in the share sheet. */
  map: "Fenéktérkép",
  deepest: "legmélyebb",
  shallowest: "legsekélyebb",
  app: "QLM Diduzu Dod",
  film: "Átrepülés a tófenék felett",
  noMap: "Előbb tölts be vagy készíts egy térképet.",
  preparing: "Készül…",
  recorder: {
    noCapture: "Ez a böngésző nem tud videót készíteni a 3D nézetből.",
    noType: "Ez a böngésző nem tud videót készíteni.",
    broken: "A videó nem készült el rendesen. Próbáld újra, és hagyd nyitva az appot felvétel közben.",
  },
  box: {
    heading: "Térkép megosztása",
    title: "Felirat a képen",
    example: "pl. Tó az erdőnél",
    shape: "Kép alakja",
    formats: {
      view: "Mint a képernyőn (alaptérképpel)",
      pt: "Álló",
      sq: "Négyzet",
      ls: "Fekvő",
    },
    contours: "Szintvonalak",
    numbers: "Mélységek számokkal",
    picture: "Térképkép",
    film: "Videó – 3D átrepülés",
    print: "PDF (3D és domborzat)",
    hint: "A helyeid, a halak és a koordináták nincsenek a képen.",
  },
  place: {
    receivedTitle: "Küldött hely",
    received: "Valaki küldött neked egy helyet.",
    save: "Mentés a helyeim közé",
    saved: "A hely bekerült a helyeid közé.",
  },
  recording: "Felvétel…",
};
