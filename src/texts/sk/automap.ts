/*
 * Holds the Slovak texts of the map around the boat: its layer buttons with their tips, the menu
 * of a point, and the download of the map for use offline. The offline texts run from preparing
 * and saving to a result, with separate messages for no internet, no room and no position.
 */
import type { Texts } from "..";

/**
 * `menu.deleteAsk` begins with "Zmazať", one of the first words by which `slovak.app.danger` knows
 * a question that deletes; keep such a word in front when rewording it.
 */
export const automap: Texts["automap"] = {
  waiting: "Čakám na polohu – pripoj loďku",
  centre: "Loďka",
  centreTip: "Vycentrovať na loďku",
  northTip: "Otočiť mapu na sever",
  map: "Mapa",
  mapTip: "Podklad: satelit / mapa (ulice, voda)",
  depths: "Hĺbky",
  hardness: "Tvrdosť",
  lines: "Čiary",
  depthsTip: "Farebná mapa hĺbok zo skenov – zap / vyp",
  hardnessTip: "Farebná mapa tvrdosti dna zo skenov – zap / vyp",
  linesTip: "Čiary trasy a stopy loďky – ukázať / skryť",
  linkTip:
    "Denník jazdy: kde bolo slabé spojenie alebo GPS (zelená dobré, oranžová slabšie, červená zlé, fialová výpadok)",
  emptyLog: "Denník jazdy je zatiaľ prázdny – zapisuje sa, kým je loďka pripojená.",
  menu: {
    send: "Poslať loďku sem",
    openMap: "Otvoriť v mape",
    changeIcon: "Zmeniť ikonku",
    delete: "Zmazať bod",
    deleteAsk: "Zmazať tento bod?",
    // The type of `kind` comes from the English table through `Texts`, so it isn't written here.
    saved: (kind) => `Bod „${kind}“ je uložený v tvojich miestach.`,
  },
  offline: {
    save: "Uložiť mapu okolia (offline)",
    missing:
      "Nie je internet a podrobná mapa tohto miesta nie je stiahnutá. Kým máš internet (mobilné dáta), stiahni ju: Autopilot → „Uložiť mapu okolia (offline)“.",
    missingUnseen:
      "Nie je internet a podrobná mapa tohto miesta nie je uložená. Nabudúce si ju raz prejdi priblíženú, kým máš internet.",
    areas: { ov: "Mapa okolia 10 km", here: "Detail 3 km okolo teba", lake: "Detail jazera" },
    begins: "sťahujem do tabletu…",
    stopped: "Sťahovanie mapy je zastavené. Bude pokračovať po ďalšom spustení appky.",
    incomplete: "Časť mapy sa nepodarilo stiahnuť. Appka to skúsi znova, keď bude internet.",
    cannotStore: "Tento prehliadač nevie uložiť mapu offline.",
    noRoom: "V zariadení nie je na mapu miesto. Niečo v ňom zmaž a skús to znova.",
    noPosition: "Mapa ešte nemá polohu – počkaj na GPS tabletu alebo pripoj loďku.",
    preparing: "Pripravujem uloženie mapy…",
    saving: "Ukladám mapu okolia do tabletu:",
    failed: "nepodarilo sa",
    noInternet: "Mapa sa neuložila – nie je internet. Pripoj sa na bežnú Wi-Fi alebo mobilné dáta.",
    // The radius of 1,5 km is fixed in the words and isn't one of the `areas` above; only the
    // number of tiles varies.
    saved: (tiles: number) =>
      `✓ Mapa okolia je uložená v tablete (okruh 1,5 km, ${tiles} dlaždíc) – ukáže sa aj bez internetu.`,
    // A whole sentence that can follow `saved`: 4 gives "Nepodarilo sa: 4." It fits only counts
    // above zero.
    someFailed: (tiles: number) => `Nepodarilo sa: ${tiles}.`,
  },
  north: "Sever",
  link: "Spojenie",
  mark: "Označiť bod",
  changeIcon: "Zmeniť ikonku",
  hide: "Skryť",
  stopDownload: "Zastaviť sťahovanie mapy",
};
