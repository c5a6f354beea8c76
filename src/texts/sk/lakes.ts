import { countOf } from "../../base/counted";
import type { Texts } from "..";

export const lakes: Texts["lakes"] = {
  title: "Jazerá",
  intro:
    "Loviská do 1,5 km od seba patria k jednému jazeru. Každé má svoje body, skeny, zakázané zóny a domov loďky.",
  none: "Zatiaľ žiadne jazero – vznikajú z tvojich relácií.",
  lake: "Jazero",
  sessions: (n) => countOf(n, ["relácia", "relácie", "relácií"]),
  away: (distance) => `${distance} odtiaľto`,
  open: "Otvoriť",
  rename: "Premenovať",
  close: "Zavrieť",
  nameAsk: "Názov jazera:",
  onMap: {
    hidden: "skrytý",
    joining: (scans) => `Spájam ${countOf(scans, ["sken", "skeny", "skenov"])}…`,
    tooFew: "Na spojenie treba aspoň 2 skeny z tabletu na tomto mieste.",
    tickMore: "Zaškrtni aspoň 2 skeny, ktoré chceš spojiť.",
    merge: "Spojiť",
    failed: "Spojenie sa nepodarilo.",
    joined: "Skeny spojené do",
    replaced: "kúsky na cloude sa nahradia pri najbližšom internete",
    title: "Skeny na mape",
    intro:
      "Zapni alebo skry sken. Skryté skeny ostávajú uložené v tablete – číslo # je rovnaké ako v „Moje scany“.",
    none: "Na mape nie sú žiadne skeny.",
    noneNext: "Staršie nájdeš v „Moje scany“.",
    details: "Podrobnosti o skene",
    show: "Ukáž",
    join: "Spojiť skeny…",
    showAll: "Zobraziť všetky",
    hideAll: "Skryť všetky",
    done: "Hotovo",
    joinTitle: "Spojiť skeny",
    joinIntro:
      "Zaškrtni skeny, ktoré chceš spojiť do jedného. Ostane jeden sken s číslom najstaršieho, aj so sonarom, a bude zapnutý na mape.",
    joinTicked: "Spojiť vybrané",
    back: "Späť",
    joinAsk: (scans) =>
      `Spojiť ${countOf(scans, ["sken", "skeny", "skenov"])} do jedného?\n\nOstane jeden sken s číslom najstaršieho, aj so sonarom. Kúsky, ktoré už sú na cloude, sa tam nahradia spojeným skenom.`,
    noPoints: "Sken nemá žiadne použiteľné body.",
    pointsOnMap: "Bodov na mape:",
    dropped: (gps, spikes, idle) =>
      `Vyradené body: GPS ${gps} · výkyvy ${spikes} · státie bez sonaru ${idle}`,
    from: "Od:",
    to: "Do:",
    duration: (minutes, pauses) => `Trvanie: ${minutes} min · prestávky nad 30 s: ${pauses}`,
    depth: "Hĺbka:",
    position: "Poloha:",
    fromFirst: "km od prvého skenu",
    shown: "Zapnutý:",
    sonar: "sonar:",
    yes: "áno",
    no: "nie",
    key: "Kľúč:",
  },
};
