import { countOf } from "../../base/counted";
import type { Texts } from "..";
import { places } from "./places";

export const live: Texts["live"] = {
  recording: {
    continued: (num: string, points: number) =>
      `Pokračuji ve skenu #${num} (${countOf(points, places.points)}) – nové měření se přidá k němu.`,
    tooShort: "Živé měření zastaveno – na uložení je málo bodů.",
    savedDrawing: (num: string, continued: boolean) =>
      `Sken #${num}${continued ? " (pokračování)" : ""} uložen v tabletu – kreslím mapu…`,
    drawing: "Kreslím mapu…",
    saved: (points: number, opening = "") =>
      `${opening || "Sken uložen v zařízení"} (${countOf(points, places.points)})`,
    /** One of the next three texts follows `saved`. */
    uploads: (joined: boolean) =>
      `. Do cloudu se nahraje sám za 30 min${joined ? " (do té doby se k němu přidá další měření)" : ""}, až bude internet.`,
    uploadByHand: ". Do cloudu ho uložíš v „Moje skeny“ tlačítkem „Do cloudu“.",
    onDevice: " – najdeš ho v „Moje skeny“.",
    goesOn: "Až se loďka znovu ozve, nahrávání samo pokračuje, dokud nestiskneš STOP.",
    missing: (time) => `⚠️ Ve skenu chybí asi ${time} měření.`,
    cutOff: (num: number, when: string, points: number) =>
      `Poslední nahrávání se přerušilo. Je uložené jako sken #${num} z ${when} (${countOf(points, places.points)}).`,
    ask: "Ukázat ho na mapě?",
    show: "Ukázat",
  },
  upkeep: {
    survey: "Živé měření",
    joined: (scans, joined) =>
      `Skeny ze stejného dne a místa jsou spojené (${scans} → ${joined}). Body zůstaly.`,
    joining: (scans) => `Spojuji ${countOf(scans, places.scans)}…`,
  },
  panel: {
    open: "Živé měření",
    openTip: "Živé měření – otevřít / zavřít",
    title: "Živé měření – loďka",
    depth: "hloubka",
    speed: "rychlost",
    gps: "GPS",
    beam: "paprsek",
    hint: "Sonar táhni prstem = historie · podrž prst na sonaru = označ bod (zavážka, krmení, překážka…) přesně tam, kde tehdy loďka byla.",
    waiting: "Čekám na data z loďky. Živé měření funguje jen v aplikaci Sulvato připojené k Wi-Fi loďky.",
    stop: "Zastavit a uložit",
    join: {
      label: "Nové měření ve stejný den",
      new: "Nový sken (spojím ručně)",
      auto: "Přidat k poslednímu skenu dne",
      hint: "Skeny spojíš i ručně: Skeny na mapě → „Spojit skeny…“ a vyber které.",
    },
  },
  echogram: {
    picture: "Živý obraz sonaru",
    scale: "Hloubková stupnice a flasher (síla posledního echa)",
    live: "Živě",
    ago: (seconds: number) => `historie · před ${seconds} s`,
    manual: "RUČNĚ",
    tapAuto: "ťuk = auto",
    tapped: "ťuk",
    noPosition: "Tady ještě není poloha loďky.",
    marked: (label: string, depth: string) => `Bod „${label}“ uložen (dno ${depth}) – je i na mapě.`,
  },
  downscan: {
    copy: "Kopírovat surová data downscanu",
    arriving: "Data z modulu downscan přicházejí.",
    nothing: "Z modulu downscan zatím nic nepřišlo (modul není připojený nebo loďka neměří).",
    copied: "Zkopírováno. Pošli to ve zprávě autorovi aplikace.",
    copyByHand: "Označ celý text, zkopíruj ho a pošli autorovi aplikace.",
    inWater: "ve vodě",
    ashore: "mimo vodu",
    outOfWater: "Loďka není ve vodě – sonar se spustí, až v ní bude.",
  },
  simulatedSaved: (points, opening = "") =>
    `${opening || "Simulovaný sken je uložený v zařízení"} (${countOf(points, places.points)}). Najdeš ho v „Moje skeny“, označený jako simulace.`,
  notSaved: "⚠️ Sken se NEPODAŘILO uložit do tabletu (plná paměť?).",
  download: "Stáhnout sken jako soubor",
  temperature: "teplota",
  pointsLabel: "body",
  ping: { spot: "Bod v sonaru · dno" },
  columns: "sloupců",
  captured: "zachycených surových paketů",
  model: {
    depth: "Hloubka",
    hardness: "Tvrdost",
    bottomHardness: "Tvrdost dna",
    soft: "měkké",
    hard: "tvrdé",
    noHardness: "Tvrdost dna zatím není známá",
  },
};
