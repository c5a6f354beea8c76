import type { Texts } from "..";

export const places: Texts["places"] = {
  boat: "loďka",
  fromHere: "odtiaľto",
  spot: "Miesto",
  waiting: "Čakám na polohu tabletu… Dovtedy vidíš posledné miesto.",
  notStored: "V zariadení nie je miesto: zmena sa neuložila.",
  newPlace: "Nové miesto – mapa je čistá. Skeny a body sa ukladajú k tomuto miestu.",
  newSession: "Nová relácia – body a skeny sa ukladajú k tomuto miestu.",
  olderShown: (shown) =>
    `Nová relácia · zobrazené staré skeny: ${shown} (ostatné sú skryté – „Skeny na mape“).`,
  olderHidden: (scans) =>
    `Nová relácia · čistá mapa. Staré skeny (${scans}) sú skryté – zapneš ich v „Skeny na mape“.`,
  olderLoaded: (scans) => `Nová relácia · na mape sú aj staršie skeny z tohto miesta (${scans})`,
  opened: (name, holds) => `Relácia „${name}“ načítaná · ${holds}`,
  sessions: "Relácie",
  nameAsk: "Názov relácie (miesta):",
  deleteAsk: (name) => `Zmazať reláciu „${name}“ aj s jej bodmi? (Skeny ostanú v „Moje scany“.)`,
  oldPoints: "Staré body",
  searching: "Hľadám skeny z tohto miesta…",
  loading: (i, n) => `Načítavam skeny z tohto miesta ${i}/${n}…`,
  fromAccount: "☁ Sken z účtu",
  arrival: {
    label: "Skeny po príchode k vode",
    hint: "Miesto = jazero do 1,5 km. Staršie skeny si načítaš sám v „Moje scany“ (Načítať / Načítať všetky).",
    last: "Len posledný sken (predvolené)",
    list: "Načítať všetky, zapnúť posledný",
    all: "Načítať a zapnúť všetky",
    none: "Žiadne (čistá mapa)",
  },
  spots: ["bod", "body", "bodov"],
  scans: ["sken", "skeny", "skenov"],
  dialog: {
    title: "Relácie",
    intro: "Ťukni na reláciu, ktorú chceš otvoriť. Body sa na mape ukazujú len z otvorenej relácie.",
    none: "Zatiaľ žiadne relácie.",
    add: "Nová relácia",
    close: "Zavrieť",
    rename: "Premenovať",
    remove: "Zmazať reláciu",
  },
  older: {
    heading: (scans) => `Na tomto mieste sú staršie skeny (${scans})`,
    ask: "Chceš si ich pozrieť na mape? Ostanú uložené v tablete – kedykoľvek ich zapneš alebo skryješ v „Skeny na mape“.",
    /** With its number. */
    title: "Sken",
    /** Without a time. */
    scan: "sken",
    simulated: "simulácia",
    showTicked: "Zobraziť vybrané",
    showAll: "Zobraziť všetky",
    showNone: "Nie – čistá mapa",
  },
  notShown: ["Niektoré skeny sa nezobrazili:", "Detaily skenu nájdeš v „Skeny na mape“ pod tlačidlom i."],
};
