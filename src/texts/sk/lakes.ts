import type { Texts } from "..";

export const lakes: Texts["lakes"] = {
  title: "Jazerá",
  intro:
    "Loviská do 1,5 km od seba patria k jednému jazeru. Každé má svoje body, skeny, zakázané zóny a domov loďky.",
  none: "Zatiaľ žiadne jazero – vznikajú z tvojich relácií.",
  lake: "Jazero",
  sessions: (n) => `${n} ${n === 1 ? "relácia" : n >= 2 && n <= 4 ? "relácie" : "relácií"}`,
  away: (distance) => `${distance} odtiaľto`,
  open: "Otvoriť",
  rename: "Premenovať",
  close: "Zavrieť",
  nameAsk: "Názov jazera:",
  onMap: {
    hidden: "skrytý",
    joining: (scans) => `Spájam ${scans} skeny…`,
    tooFew: "Na spojenie treba aspoň 2 skeny z tabletu na tomto mieste.",
    tickMore: "Zaškrtni aspoň 2 skeny, ktoré chceš spojiť.",
    merge: "Spojiť",
    failed: "Spojenie sa nepodarilo.",
    joined: "Skeny spojené do",
    replaced: "kúsky na cloude sa nahradia pri najbližšom internete",
  },
};
