import type { Texts } from "..";

export const live: Texts["live"] = {
  recording: {
    continued: (num: string, points: number) =>
      `Pokračuji ve skenu #${num} (${points} bodů) – nové měření se přidá k němu.`,
    tooShort: "Živé měření zastaveno – na uložení je málo bodů.",
    savedDrawing: (num: string, continued: boolean) =>
      `Sken #${num}${continued ? " (pokračování)" : ""} uložen v tabletu – kreslím mapu…`,
    drawing: "Kreslím mapu…",
    saved: (points: number) => `Sken uložen v zařízení (${points} bodů)`,
    /** One of these follows. */
    uploads: (joined: boolean) =>
      `. Do cloudu se nahraje sám za 30 min${joined ? " (do té doby se k němu přidá další měření)" : ""}, až bude internet.`,
    uploadByHand: ". Na cloud ho uložíš v „Moje skeny“ tlačítkem ☁.",
    onDevice: " – najdeš ho v „Moje skeny“.",
    goesOn: "Až se loďka znovu ozve, nahrávání bude samo pokračovat, dokud nestiskneš STOP.",
    missing: (time) => `⚠️ Ve skenu chybí asi ${time} měření.`,
    cutOff: (num: number, when: string, points: number) =>
      `Poslední nahrávání se přerušilo. Je uložené jako sken #${num} z ${when} (${points} bodů).`,
    ask: "Ukázat ho na mapě?",
    show: "Ukázat",
  },
  upkeep: {
    survey: "Živé měření",
    joined: (scans, joined) =>
      `Spojil jsem skeny ze stejného dne a místa (${scans} → ${joined}). Body zůstaly.`,
  },
  panel: {
    open: "Živé měření",
    openTip: "Živé měření – otevřít / zavřít",
    title: "Živé měření – loďka",
    close: "Zavřít",
    depth: "hloubka",
    speed: "rychlost",
    gps: "GPS",
    beam: "paprsek",
    hint: "Sonar táhni prstem = historie · podrž prst na sonaru = označ bod (vývoz, krmení, překážka…) přesně tam, kde tehdy loďka byla.",
    waiting: "Čekám na data z loďky. Živé měření funguje jen v appce Sulvato připojené k Wi-Fi loďky.",
    stop: "Zastavit a uložit",
    join: {
      label: "Nové měření ve stejný den",
      new: "Nový sken (spojím ručně)",
      auto: "Přidat k poslednímu skenu dne",
      hint: "Skeny spojíš i ručně: Skeny na mapě → „Spojiť skeny…“ a vyber které.",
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
    copied: "Zkopírováno. Pošli to ve zprávě autorovi appky.",
    copyByHand: "Označ celý text, zkopíruj ho a pošli autorovi appky.",
    close: "Zavřít",
    inWater: "ve vodě",
    ashore: "mimo vodu",
    outOfWater: "Loďka není ve vodě – sonar se spustí, až v ní bude.",
  },
  simulatedSaved: (points) =>
    `Simulated scan saved on this device (points: ${points}). You find it in “My scans”, marked as a simulation.`,
  notSaved: "⚠️ The scan could NOT be saved on this tablet (memory full?).",
  download: "Download the scan as a file",
  temperature: "temperature",
  pointsLabel: "points",
  ping: { spot: "Spot in the sonar · bottom", ago: (span) => `${span} ago` },
  columns: "columns",
  captured: "raw packets captured",
};
