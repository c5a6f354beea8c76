/*
 * Provides the Hungarian wording for the sonar picture: its settings, colour palettes, fish
 * summary, labels over the picture and the notes of spots saved from it. Fixed strings stand
 * beside small functions that set numbers and ready-formatted text into a sentence. Those
 * functions do no rounding or unit conversion, so depths and times must arrive as they should be
 * read.
 */
import type { Texts } from "..";

/**
 * The keys of controls.beams are numbers, and JavaScript lists such keys in ascending order, so
 * looping over them gives 7, 20, 47 and not the order written here. The entries of
 * fishDepths.periods are found by position, so morning, day and evening must stay in that order.
 * In computed, the second text starts in lower case because it carries on from the first.
 */
export const echo: Texts["echo"] = {
  hint: {
    none: "Ehhez a menethez nincs szonár, ezért csak a mélységből rajzolt fenékmetszet látszik. Halakat, növényzetet és aljzatkeménységet szonárral rögzített felvétel mutat („Scan data” export – CSV vagy ZIP).",
    fish: "Halak ebben a menetben:",
    // Counts near the bottom and in the water are parted by a comma, and the large fish follow a
    // semicolon as a separate tally. For 2, 3 and 1 the result is "(fenék közelében 2, vízben 3;
    // nagy 1)".
    where: (near: number, water: number, large: number) =>
      `(fenék közelében ${near}, vízben ${water}; nagy ${large})`,
  },
  /** Over the picture. */
  pane: {
    snag: "akadó",
    beam: "sugár",
    onBottom: "a fenéken",
    from: { tablet: "a tablettől", swim: "az állástól", home: "az otthontól", start: "az indulástól" },
  },
  /** The chart of the hours and depths of all fish. */
  fishDepths: {
    hint: "Pont = a szonárban talált hal (sárga kicsi, narancs közepes, piros nagy). Vízszintesen a napszak órája, függőlegesen a mélység. A halak száma a szonár beállításaiban a halérzékenységtől függ.",
    none: "A betöltött felvételeken nincs hal (vagy hiányzik a szonár).",
    periods: ["reggel", "nappal", "este"],
    // Depth and height come as text with their units, since none is added here: 12, "2,4 m" and
    // "0,5 m" give "12 hal · mélység 2,4 m · 0,5 m a fenék fölött".
    summary: (n: number, depth: string, above: string) =>
      `${n} hal · mélység ${depth} · ${above} a fenék fölött`,
  },
  /** The sonar's settings. */
  controls: {
    title: "Szonár a hajó alatt",
    beside: "a térkép mellé",
    besideTip: "Szonár a térkép mellett / alatt",
    splitter: "Húzd – nagyobb térkép / nagyobb szonár",
    short: "Szonár",
    gain: "Erősítés",
    view: "Nézet",
    views: { live: "Részlet (1 perc)", m10: "10 perc", trip: "Teljes menet" },
    range: "Mélység",
    ranges: { auto: "Auto (fenékig)", lock: "Fenékhez kötve", full: "Teljes (4 m)" },
    hardness: "Keménység a fenéken",
    fish: "Halak",
    colours: "Színek",
    coloursTip: "Szonárszínek",
    beam: "Sugár",
    beams: { 47: "széles 47°", 20: "közepes 20°", 7: "keskeny 7°" },
    tones: { pow: "Normál", atan: "Arctan (gyenge visszhangok)" },
    noise: "Zajszűrés",
    smoothTime: "Simítás időben",
    smoothDepth: "Simítás mélységben",
    sharpen: "Élesítés",
    sensitivity: "Halérzékenység",
    sensitivityTip:
      "Nagyobb érzékenység = a gyengébb visszhangokat is megtalálja, de több a téves is (növényzet, buborék).",
    advanced: "Haladó szonárbeállítások: zaj, simítás, élesítés, halérzékenység…",
    more: "Szonár – további színek",
    moreHint: "(ugyanaz az adat és beállítás, mint fent, csak a paletta más)",
  },
  palettes: {
    raymarine: "Standard",
    downvision: "Mély",
    undervision: "Hajó alatt",
    classic: "Klasszikus",
    blue: "Kék",
    spektrum: "Spektrum",
    mono: "Fekete-fehér",
    jantar: "Borostyán",
    lad: "Jég",
    ziara: "Izzás",
    sumrak: "Alkony",
    fosfor: "Foszfor",
    ziarab: "Izzás fehéren",
    duha: "Szivárvány fehéren",
    polarna: "Sarki fény",
  },
  /** A spot that was saved from the picture. */
  spot: {
    // Returns a fragment without a full stop, so that it can stand inside the brackets of saved or
    // have target added after it.
    note: (time: string) => `szonárból, ${time}`,
    // Starts with a space and a dot separator because it is meant to follow other text. The ending
    // "-rel" is fixed and agrees with a height in metres or centimetres, as in "0,5 m-rel"; a
    // height without its unit would read wrongly.
    target: (depth: string, above: string) => ` · cél ${depth} mélyen (${above}-rel a fenék fölött)`,
    // The full stop after the number makes it an ordinal in Hungarian: 3 with the note "szonárból,
    // 14:20" gives "3. hely elmentve (szonárból, 14:20)."
    saved: (number: number, note: string) => `${number}. hely elmentve (${note}).`,
  },
  computed: [
    "Ehhez a felvételhez nem készült szonárkép",
    "ezt a képet a mélységekből számoltuk (a fenék és az alakja). Halakat, növényzetet és aljzatkeménységet csak szonárral készült felvétel mutat (a hajó új felvételei már ilyenek).",
  ],
  lost: "Ennek a felvételnek a szonárja már nem olvasható, ezért a képét a mélységekből számoltuk. Töltsd be újra a felvételt, és a szonár visszatér.",
  bottom: "fenék",
  secondEcho: "2. visszhang",
  flasher: "flasher",
  night: "éjjel",
  settings: "Szonárbeállítások",
  compression: "Kompresszió",
  colours: "Színek",
  sonarColours: "Szonárszínek",
};
