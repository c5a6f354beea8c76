import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "loďka",
  fromHere: "odsud",
  spot: "Místo",
  waiting: "Čekám na polohu tabletu… Bez ní se za půl minuty otevře poslední místo.",
  notStored: "V zařízení není místo: změna se neuložila.",
  newPlace: "Nové místo – mapa je čistá. Skeny a body se ukládají k tomuto místu.",
  newSession: "Nová relace – body a skeny se ukládají k tomuto místu.",
  olderShown: (shown) =>
    `Nová relace · zobrazené staré skeny: ${shown} (ostatní jsou skryté – „Skeny na mapě“).`,
  olderHidden: (scans) =>
    `Nová relace · čistá mapa. Staré skeny (${scans}) jsou skryté – zapneš je v „Skeny na mapě“.`,
  olderLoaded: (scans) => `Nová relace · na mapě jsou i starší skeny z tohoto místa (${scans})`,
  opened: (name, holds) => `Relace „${name}“ načtena · ${holds}`,
  sessions: "Relace",
  nameAsk: "Název relace (místa):",
  deleteAsk: (name) => `Smazat relaci „${name}“ i s jejími body? (Skeny zůstanou v „Moje skeny“.)`,
  oldPoints: "Staré body",
  searching: "Hledám skeny z tohoto místa…",
  loading: (i, n) => `Načítám skeny z tohoto místa ${i}/${n}…`,
  fromAccount: "☁ Sken z účtu",
  arrival: {
    label: "Skeny po příjezdu k vodě",
    hint: "Místo = jezero do 1,5 km. Starší skeny si načteš sám v „Moje skeny“ (Načíst / Načíst všechny).",
    last: "Jen poslední sken (výchozí)",
    list: "Načíst všechny, zapnutý jen poslední",
    all: "Načíst a zapnout všechny",
    none: "Žádné (čistá mapa)",
  },
};
