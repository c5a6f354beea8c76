/*
 * Supplies the Hungarian wording for the list of lakes and for merging recordings made at one
 * place. The counts and distances are set in by small functions.
 */
import type { Texts } from "..";

export const lakes: Texts["lakes"] = {
  title: "Tavak",
  intro:
    "Az 1,5 km-en belüli horgászhelyek egy tóhoz tartoznak. Mindegyiknek saját pontjai, felvételei, tiltott zónái és hajóotthona van.",
  none: "Még nincs tó – a túráidból jönnek létre.",
  lake: "Tó",
  // No plural form is needed after a number: 1 gives "1 túra" and 5 gives "5 túra".
  sessions: (n) => `${n} túra`,
  // The distance must already carry its unit, as in "3 km innen".
  away: (distance) => `${distance} innen`,
  open: "Megnyitás",
  rename: "Átnevezés",
  close: "Bezárás",
  nameAsk: "A tó neve:",
  onMap: {
    hidden: "rejtve",
    joining: (scans) => `${scans} felvétel egyesítése…`,
    tooFew: "Az egyesítéshez legalább 2, ezen a helyen a tablettel készült felvétel kell.",
    tickMore: "Jelölj ki legalább 2 egyesítendő felvételt.",
    merge: "Egyesítés",
    failed: "Az egyesítés nem sikerült.",
    joined: "Egyesített felvétel:",
    replaced: "a felhőben lévő darabokat a következő internetkapcsolatkor cseréljük",
  },
};
