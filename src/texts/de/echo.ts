/*
 * Provides the German wording of the sonar: the labels on its picture, its settings and palettes,
 * the chart of fish depths and the notes for places saved from it. Fixed labels are plain strings,
 * and sentences with figures are functions that receive depths and times as finished text. Unlike
 * the type import, countOf is needed at run time, for the number of fish in the summary.
 */
import { countOf } from "../../base/counted";
import type { Texts } from "..";

/**
 * The keys of controls.beams are numbers, which JavaScript lists in rising order whatever the
 * order written here, so Object.keys gives 7, 20, 47. The keys of palettes are identifiers and
 * differ from the names shown: raymarine appears as "Standard" and lad as "Eis". Translate the
 * values only. The two strings of computed form a heading and its explanation, which starts in
 * lower case.
 */
export const echo: Texts["echo"] = {
  hint: {
    none: "Diese Fahrt hat kein Sonar, darum siehst du nur das Bodenprofil. Fische, Kraut und Bodenhärte zeigt ein Scan mit Sonar (Export „Scan data“ – CSV oder ZIP).",
    fish: "Fische in dieser Fahrt:",
    // The semicolon parts two ways of counting: near and water say where the fish are, large how
    // many are big. With 3, 5 and 2 it gives "(am Grund 3, im Wasser 5; groß 2)".
    where: (near: number, water: number, large: number) =>
      `(am Grund ${near}, im Wasser ${water}; groß ${large})`,
  },
  /** Over the picture. */
  pane: {
    snag: "Hindernis",
    beam: "Kegel",
    onBottom: "am Grund",
    from: { tablet: "vom Tablet", swim: "vom Angelplatz", home: "vom Home-Punkt", start: "vom Start" },
  },
  /** The chart of the hours and depths of all fish. */
  fishDepths: {
    hint: "Punkt = im Sonar gefundener Fisch (gelb klein, orange mittel, rot groß). Waagrecht die Uhrzeit, senkrecht die Tiefe. Die Zahl der Fische hängt von der Fischempfindlichkeit in den Sonareinstellungen ab.",
    none: "In den geladenen Scans sind keine Fische (oder das Sonar fehlt).",
    periods: ["Morgen", "Tag", "Abend"],
    // Hands countOf the singular and the plural along with n, in that order. Both depth and above
    // need their unit already, as in "3,2 m", since none is added here.
    summary: (n: number, depth: string, above: string) =>
      `${countOf(n, ["Fisch", "Fische"])} · Tiefe ${depth} · ${above} über Grund`,
  },
  /** The sonar's settings. */
  controls: {
    title: "Sonar unter dem Boot",
    beside: "neben die Karte",
    besideTip: "Sonar neben der Karte / unter der Karte",
    splitter: "Ziehen – größere Karte / größeres Sonar",
    short: "Sonar",
    gain: "Verstärkung",
    view: "Ansicht",
    views: { live: "Detail (1 min)", m10: "10 min", trip: "Ganze Fahrt" },
    range: "Tiefe",
    ranges: { auto: "Auto (bis zum Grund)", lock: "Am Grund", full: "Ganz (4 m)" },
    hardness: "Härte am Grund",
    fish: "Fische",
    colours: "Farben",
    coloursTip: "Sonarfarben",
    beam: "Kegel",
    beams: { 47: "breit 47°", 20: "mittel 20°", 7: "schmal 7°" },
    tones: { pow: "Normal", atan: "Arctan (schwache Echos)" },
    noise: "Rauschfilter",
    smoothTime: "Glättung in der Zeit",
    smoothDepth: "Glättung in der Tiefe",
    sharpen: "Schärfe",
    sensitivity: "Fischempfindlichkeit",
    sensitivityTip:
      "Höhere Empfindlichkeit = findet auch schwächere Echos, aber auch mehr falsche (Kraut, Blasen).",
    advanced: "Erweiterte Sonareinstellungen: Rauschen, Glättung, Schärfe, Fischempfindlichkeit…",
    more: "Sonar – weitere Farben",
    moreHint: "(gleiche Daten und Einstellungen wie oben, nur die Palette ist anders)",
  },
  palettes: {
    raymarine: "Standard",
    downvision: "Tief",
    undervision: "Unter dem Boot",
    classic: "Klassisch",
    blue: "Blau",
    spektrum: "Spektrum",
    mono: "Schwarzweiß",
    jantar: "Bernstein",
    lad: "Eis",
    ziara: "Glut",
    sumrak: "Dämmerung",
    fosfor: "Phosphor",
    ziarab: "Glut auf Weiß",
    duha: "Regenbogen auf Weiß",
    polarna: "Polarlicht",
  },
  /** A spot that was saved from the picture. */
  spot: {
    // Can stand alone or be continued by target.
    note: (time: string) => `aus dem Sonar ${time}`,
    // Begins with a space and a dot because it is made to follow note: "14:05", "3,2 m" and "0,4
    // m" together give "aus dem Sonar 14:05 · Ziel in 3,2 m (0,4 m über Grund)".
    target: (depth: string, above: string) => ` · Ziel in ${depth} (${above} über Grund)`,
    // The parameter note is a finished text that goes into the brackets, not the function of the
    // same name above.
    saved: (number: number, note: string) => `Platz ${number} aus dem Sonar gespeichert (${note}).`,
  },
  computed: [
    "Bei diesem Scan wurde kein Sonar aufgenommen",
    "das Bild ist aus den Tiefen berechnet (der Grund und seine Form). Fische, Kraut und Bodenhärte zeigt nur ein Scan mit Sonar (neue Scans vom Boot haben es).",
  ],
  lost: "Das Sonar dieses Scans lässt sich nicht mehr lesen, sein Bild ist deshalb aus den Tiefen berechnet. Lade den Scan noch einmal, dann ist es wieder da.",
  bottom: "Grund",
  secondEcho: "2. Echo",
  flasher: "Flasher",
  night: "Nacht",
  settings: "Sonareinstellungen",
  compression: "Kompression",
  colours: "Farben",
  sonarColours: "Sonarfarben",
};
