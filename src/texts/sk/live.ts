import { countOf } from "../../base/counted";
import type { Texts } from "..";
import { places } from "./places";

/** Part of every message about a recording. */
const pointsOf = (points: number) => countOf(points, places.points);

export const live: Texts["live"] = {
  recording: {
    continued: (num: string, points: number) =>
      `Pokračujem v skene #${num} (${pointsOf(points)}) – nové meranie sa pridá k nemu.`,
    tooShort: "Živé meranie zastavené – na uloženie je málo bodov.",
    savedDrawing: (num: string, continued: boolean) =>
      `Sken #${num}${continued ? " (pokračovanie)" : ""} uložený v tablete – kreslím mapu…`,
    drawing: "Kreslím mapu…",
    saved: (points: number, opening = "") => `${opening || "Sken uložený v zariadení"} (${pointsOf(points)})`,
    /** One of the next three texts follows `saved`. */
    uploads: (joined: boolean) =>
      `. Na cloud sa nahrá sám o 30 min${joined ? " (dovtedy sa k nemu pridá ďalšie meranie)" : ""}, keď bude internet.`,
    uploadByHand: ". Na cloud ho uložíš v „Moje scany“ tlačidlom „Na cloud“.",
    onDevice: " – nájdeš ho v „Moje scany“.",
    goesOn: "Keď sa loďka znova ozve, nahrávanie bude samo pokračovať, kým nestlačíš STOP.",
    missing: (time) => `⚠️ V skene chýba asi ${time} merania.`,
    cutOff: (num: number, when: string, points: number) =>
      `Posledné nahrávanie sa prerušilo. Je uložené ako sken #${num} z ${when} (${pointsOf(points)}).`,
    ask: "Ukázať ho na mape?",
    show: "Ukázať",
  },
  upkeep: {
    survey: "Živé meranie",
    joined: (scans, joined) =>
      `Skeny z rovnakého dňa a miesta sú spojené (${scans} → ${joined}). Body ostali.`,
    joining: (scans) => `Spájam ${countOf(scans, ["sken", "skeny", "skenov"])}…`,
  },
  panel: {
    open: "Živé meranie",
    openTip: "Živé meranie – otvoriť / zavrieť",
    title: "Živé meranie – loďka",
    depth: "hĺbka",
    speed: "rýchlosť",
    gps: "GPS",
    beam: "lúč",
    hint: "Sonar potiahni prstom = história · podrž prst na sonare = označ bod (zavážka, kŕmenie, prekážka…) presne tam, kde vtedy loďka bola.",
    waiting: "Čakám na dáta z loďky. Živé meranie funguje len v appke Sulvato pripojenej na Wi-Fi loďky.",
    stop: "Zastaviť a uložiť",
    join: {
      label: "Nové meranie v ten istý deň",
      new: "Nový sken (spojím ručne)",
      auto: "Pridať k poslednému skenu dňa",
      hint: "Skeny spojíš aj ručne: Skeny na mape → „Spojiť skeny…“ a vyber ktoré.",
    },
  },
  echogram: {
    picture: "Živý obraz sonaru",
    scale: "Hĺbková stupnica a flasher (sila posledného echa)",
    live: "Naživo",
    ago: (seconds: number) => `história · pred ${seconds} s`,
    manual: "RUČNE",
    tapAuto: "ťuk = auto",
    tapped: "ťuk",
    noPosition: "Tu ešte nie je poloha loďky.",
    marked: (label: string, depth: string) => `Bod „${label}“ uložený (dno ${depth}) – je aj na mape.`,
  },
  downscan: {
    copy: "Kopírovať surové dáta downscanu",
    arriving: "Dáta z modulu downscan prichádzajú.",
    nothing: "Z modulu downscan zatiaľ nič neprišlo (modul nie je pripojený alebo loďka nemeria).",
    copied: "Skopírované. Pošli to v správe autorovi appky.",
    copyByHand: "Označ celý text, skopíruj ho a pošli autorovi appky.",
    inWater: "vo vode",
    ashore: "mimo vody",
    outOfWater: "Loďka nie je vo vode – sonar sa spustí, keď v nej bude.",
  },
  simulatedSaved: (points, opening = "") =>
    `${opening || "Simulovaný sken uložený v zariadení"} (${pointsOf(points)}) – nájdeš ho v „Moje scany“ (označený simulácia).`,
  notSaved: "⚠️ Sken sa NEPODARILO uložiť do tabletu (plná pamäť?).",
  download: "Stiahnuť sken ako súbor",
  temperature: "teplota",
  pointsLabel: "bodov",
  ping: { spot: "Bod v sonare · dno" },
  columns: "stĺpcov",
  captured: "zachytených surových paketov",
  model: {
    depth: "Hĺbka",
    hardness: "Tvrdosť",
    bottomHardness: "Tvrdosť dna",
    soft: "mäkké",
    hard: "tvrdé",
    noHardness: "Tvrdosť dna zatiaľ nie je známa",
  },
};
