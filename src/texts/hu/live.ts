/*
 * Supplies the Hungarian wording for a live survey: saving and resuming a recording, the panel,
 * the moving sonar picture, the downscan module and the depth model. The messages about a finished
 * recording are put together from parts, where a saved text is followed by one that tells what
 * happens next. Numbers and labels come in through functions, which leave formatting to the
 * caller.
 */
import type { Texts } from "..";

/**
 * Three follow-ups supply the punctuation that recording.saved leaves out: uploads and
 * uploadByHand start with a full stop, and onDevice with a dash. Adding a full stop to saved would
 * double it, and removing theirs would run two sentences together.
 */
export const live: Texts["live"] = {
  recording: {
    // Shows how many points the recording already has: "12" and 340 give "#12 felvétel folytatása
    // (340 pont)", followed by a note that new data joins it.
    continued: (num: string, points: number) =>
      `#${num} felvétel folytatása (${points} pont) – az új mérés ehhez kerül.`,
    tooShort: "Az élő felmérés leállt – túl kevés a pont a mentéshez.",
    // The flag adds only the bracketed word for a continuation: "12" with true starts "#12
    // felvétel (folytatás) elmentve", and with false "#12 felvétel elmentve".
    savedDrawing: (num: string, continued: boolean) =>
      `#${num} felvétel${continued ? " (folytatás)" : ""} elmentve a tableten – a térkép rajzolása…`,
    drawing: "A térkép rajzolása…",
    // An omitted or empty opening falls back to the standard words, because the check is for an
    // empty value and not just a missing one. So 340 alone gives "A felvétel elmentve az eszközön
    // (340 pont)", with no full stop yet.
    saved: (points: number, opening = "") =>
      `${opening || "A felvétel elmentve az eszközön"} (${points} pont)`,
    /** One of the next three texts follows `saved`. */
    uploads: (joined: boolean) =>
      `. 30 perc múlva magától felkerül a felhőbe${joined ? " (addig a következő mérés is hozzáadódik)" : ""}, ha lesz internet.`,
    uploadByHand: ". A felhőbe a „Felvételeim” ablakban a „Felhőbe” gombbal mentheted.",
    onDevice: " – a „Felvételeim” ablakban találod.",
    goesOn: "Amint a hajó újra válaszol, a felvétel magától folytatódik, amíg meg nem nyomod a STOP gombot.",
    // The time must be text with its unit, such as "2 perc", since the sentence adds just the word
    // for "about".
    missing: (time) => `⚠️ A felvételből kb. ${time} hiányzik.`,
    // Told about a recording that broke off but was kept: 7, "14:20" and 95 give "#7 számmal van
    // elmentve (14:20, 95 pont)."
    cutOff: (num: number, when: string, points: number) =>
      `Az utolsó felvétel megszakadt. #${num} számmal van elmentve (${when}, ${points} pont).`,
    ask: "Megmutassam a térképen?",
    show: "Mutasd",
  },
  upkeep: {
    survey: "Élő felmérés",
    // The first number is the count before merging and the second the count after it, so 5 and 2
    // show "5 → 2". Swapping them would seem to say that recordings were added.
    joined: (scans, joined) =>
      `Egyesítettem az azonos napon és helyen készült felvételeket (${scans} → ${joined}). A pontok megmaradtak.`,
    // Shown while merging is under way, with the number of recordings going in.
    joining: (scans) => `${scans} felvétel egyesítése…`,
  },
  panel: {
    open: "Élő felmérés",
    openTip: "Élő felmérés – megnyitás / bezárás",
    title: "Élő felmérés – hajó",
    depth: "mélység",
    speed: "sebesség",
    gps: "GPS",
    beam: "sugár",
    hint: "Húzd a szonárt ujjal = előzmény · tartsd rajta az ujjad = jelölj pontot (behordás, etetés, akadó…) pontosan ott, ahol a hajó akkor volt.",
    waiting:
      "Várakozás a hajó adataira. Az élő felmérés csak a hajó Wi-Fi-jére csatlakozó Sulvato appban működik.",
    stop: "Befejezés és mentés",
    join: {
      label: "Új mérés ugyanazon a napon",
      new: "Új felvétel (kézzel egyesítem)",
      auto: "A nap utolsó felvételéhez adja",
      hint: "Kézzel is egyesítheted őket: Felvételek a térképen → „Felvételek egyesítése…”, és válaszd ki, melyeket.",
    },
  },
  echogram: {
    picture: "Élő szonárkép",
    scale: "Mélységskála és flasher (az utolsó visszhang erőssége)",
    live: "Élő",
    // The ending "-cel" belongs to the fixed abbreviation for seconds, so it suits every number:
    // 45 gives "45 mp-cel ezelőtt". The value is printed as it is, so fractions have to be rounded
    // first.
    ago: (seconds: number) => `előzmény · ${seconds} mp-cel ezelőtt`,
    manual: "KÉZI",
    tapAuto: "érintés = auto",
    tapped: "érintés",
    noPosition: "Itt még nincs meg a hajó helyzete.",
    // The depth is the bottom's at the marked place and must carry its unit, as in "„akadó” (fenék
    // 2,4 m)".
    marked: (label: string, depth: string) => `Elmentve: „${label}” (fenék ${depth}) – a térképen is látod.`,
  },
  downscan: {
    copy: "Nyers downscan-adatok másolása",
    arriving: "A downscan modul küldi az adatokat.",
    nothing: "A downscan modulból még nem jött adat (nincs csatlakoztatva, vagy a hajó nem mér).",
    copied: "Kimásolva. Küldd el üzenetben az app szerzőjének.",
    copyByHand: "Jelöld ki és másold ki a teljes szöveget, majd küldd el az app szerzőjének.",
    inWater: "vízben",
    ashore: "vízen kívül",
    outOfWater: "A hajó nincs vízben – a szonár a vízben indul el.",
  },
  // Falls back to the standard opening like recording.saved, but closes its own sentence and goes
  // on to say where to find the recording. None of the follow-up texts should be added after it.
  simulatedSaved: (points, opening = "") =>
    `${opening || "Szimulált felvétel elmentve ezen az eszközön"} (${points} pont). A „Felvételeim” ablakban találod, „szimuláció” jelzéssel.`,
  notSaved: "⚠️ A felvételt NEM sikerült elmenteni a tabletre (megtelt a tárhely?).",
  download: "Felvétel letöltése fájlként",
  temperature: "hőmérséklet",
  pointsLabel: "pont",
  ping: { spot: "Pont a szonáron · fenék" },
  columns: "oszlop",
  captured: "elkapott nyers csomagok",
  model: {
    depth: "Mélység",
    hardness: "Keménység",
    bottomHardness: "Aljzatkeménység",
    soft: "puha",
    hard: "kemény",
    noHardness: "Az aljzatkeménység még nem ismert",
  },
};
