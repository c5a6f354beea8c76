import { countOf } from "../../base/counted";
import type { Texts } from "..";
import { places } from "./places";

export const lakes: Texts["lakes"] = {
  title: "Jezera",
  intro:
    "Loviště do 1,5 km od sebe patří k jednomu jezeru. Každé má své body, skeny, zakázané zóny a domov loďky.",
  none: "Zatím žádné jezero – vznikají z tvých relací.",
  lake: "Jezero",
  sessions: (n) => countOf(n, ["relace", "relace", "relací"]),
  away: (distance) => `${distance} odsud`,
  open: "Otevřít",
  rename: "Přejmenovat",
  close: "Zavřít",
  nameAsk: "Název jezera:",
  onMap: {
    hidden: "skrytý",
    joining: (scans) => `Spojuji ${countOf(scans, places.scans)}…`,
    tooFew: "Ke spojení jsou potřeba aspoň 2 skeny z tabletu na tomto místě.",
    tickMore: "Zaškrtni aspoň 2 skeny, které chceš spojit.",
    merge: "Spojit",
    failed: "Spojení se nezdařilo.",
    joined: "Skeny spojeny do",
    replaced: "kousky v cloudu se nahradí, až bude internet",
    title: "Skeny na mapě",
    intro:
      "Zapni nebo skryj sken. Skryté skeny zůstávají uložené v tabletu – číslo # je stejné jako v „Moje skeny“.",
    none: "Na mapě nejsou žádné skeny.",
    noneNext: "Starší najdeš v „Moje skeny“.",
    details: "Podrobnosti o skenu",
    show: "Ukázat",
    join: "Spojit skeny…",
    showAll: "Zobrazit všechny",
    hideAll: "Skrýt všechny",
    done: "Hotovo",
    joinTitle: "Spojit skeny",
    joinIntro:
      "Zaškrtni skeny, které chceš spojit do jednoho. Zůstane jeden sken s číslem nejstaršího, i se sonarem, a bude zapnutý na mapě.",
    joinTicked: "Spojit vybrané",
    back: "Zpět",
    joinAsk: (scans) =>
      `Spojit ${countOf(scans, places.scans)} do jednoho?\n\nZůstane jeden sken s číslem nejstaršího, i se sonarem. Kousky, které už jsou v cloudu, tam nahradí spojený sken.`,
    noPoints: "Sken nemá žádné použitelné body.",
    pointsOnMap: "Bodů na mapě:",
    dropped: (gps, spikes, idle) => `Vyřazené body: GPS ${gps} · výkyvy ${spikes} · stání bez sonaru ${idle}`,
    from: "Od:",
    to: "Do:",
    duration: (minutes, pauses) => `Trvání: ${minutes} min · pauzy nad 30 s: ${pauses}`,
    depth: "Hloubka:",
    position: "Poloha:",
    fromFirst: "km od prvního skenu",
    shown: "Zapnutý:",
    sonar: "sonar:",
    yes: "ano",
    no: "ne",
    key: "Klíč:",
  },
};
