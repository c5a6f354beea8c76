import { countOf } from "../../base/counted";
import type { Texts } from "..";

export const automap: Texts["automap"] = {
  waiting: "Čekám na polohu – připoj loďku",
  centre: "Loďka",
  centreTip: "Vystředit na loďku",
  northTip: "Otočit mapu na sever",
  depths: "Hloubky",
  hardness: "Tvrdost",
  lines: "Čáry",
  depthsTip: "Barevná mapa hloubek ze skenů – zap / vyp",
  hardnessTip: "Barevná mapa tvrdosti dna ze skenů – zap / vyp",
  linesTip: "Čáry trasy a stopy loďky – ukázat / skrýt",
  linkTip:
    "Deník jízdy: kde bylo slabé spojení nebo GPS (zelená dobré, oranžová slabší, červená špatné, fialová výpadek)",
  emptyLog: "Deník jízdy je zatím prázdný – zapisuje se, dokud je loďka připojená.",
  menu: {
    send: "Poslat loďku sem",
    openMap: "Otevřít v mapě",
    changeIcon: "Změnit ikonku",
    delete: "Smazat bod",
    deleteAsk: "Smazat tento bod?",
    saved: (kind) => `Bod „${kind}“ je uložen mezi tvými místy.`,
    shareHere: "Poslat toto místo",
  },
  offline: {
    save: "Uložit mapu okolí (offline)",
    missing:
      "Není internet a podrobná mapa tohoto místa není stažená. Dokud máš internet (mobilní data), stáhni ji: Autopilot → „Uložit mapu okolí (offline)“.",
    missingUnseen:
      "Není internet a podrobná mapa tohoto místa není uložená. Příště si ji jednou projdi přiblíženou, dokud máš internet.",
    areas: { ov: "Mapa okolí 10 km", here: "Detail 3 km kolem tebe", lake: "Detail jezera" },
    begins: "stahuji…",
    stopped: "Stahování mapy je zastavené. Bude pokračovat po dalším spuštění aplikace.",
    incomplete: "Část mapy se nepodařilo stáhnout. Aplikace to zkusí znovu, až bude internet.",
    cannotStore: "Tento prohlížeč neumí uložit mapu offline.",
    noRoom: "V zařízení není na mapu místo. Něco v něm smaž a zkus to znovu.",
    noPosition: "Mapa ještě nemá polohu – počkej na GPS tabletu nebo připoj loďku.",
    preparing: "Připravuji uložení mapy…",
    saving: "Ukládám mapu okolí do tabletu:",
    failed: "nepodařilo se",
    noInternet: "Mapa se neuložila – není internet. Připoj se na běžnou Wi-Fi nebo mobilní data.",
    saved: (tiles: number) =>
      `✓ Mapa okolí je uložená v tabletu (okruh 1,5 km, ${countOf(tiles, ["dlaždice", "dlaždice", "dlaždic"])}) – ukáže se i bez internetu.`,
    someFailed: (tiles: number) => `Nepodařilo se: ${tiles}.`,
  },
  north: "Sever",
  link: "Spojení",
  mark: "Označit bod",
  changeIcon: "Změnit ikonku",
  hide: "Skrýt",
  stopDownload: "Zastavit stahování mapy",
  place: {
    boat: "Loďka",
    noFix: "Loďka je připojená, ale ještě nemá GPS (poloha 0/0). Počkej pod otevřeným nebem.",
    waiting: "Loďka připojená – čekám na polohu…",
    tablet: "Oranžová tečka = tablet. Připoj loďku, aby byla vidět její poloha.",
    none: "Připoj loďku – mapa se vystředí na její polohu.",
  },
  telemetry: "telemetrie",
};
