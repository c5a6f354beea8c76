import { countOf } from "../../base/counted";
import type { Texts } from "..";

export const echo: Texts["echo"] = {
  hint: {
    none: "Tato jízda nemá sonar, proto vidíš jen řez dna z hloubky. Ryby, porost a tvrdost dna ukáže sken nahraný se sonarem (export „Scan data“ – CSV nebo ZIP).",
    fish: "Ryby v této jízdě:",
    where: (near: number, water: number, large: number) =>
      `(u dna ${near}, ve vodě ${water}; velké ${large})`,
  },
  /** Over the picture. */
  pane: {
    snag: "překážka",
    beam: "paprsek",
    onBottom: "na dně",
    from: { tablet: "od tabletu", swim: "od stanoviště", home: "od domova", start: "od startu" },
  },
  /** The chart of the hours and depths of all fish. */
  fishDepths: {
    hint: "Tečka = ryba nalezená v sonaru (žlutá malá, oranžová střední, červená velká). Vodorovně hodina dne, svisle hloubka. Počet ryb závisí na citlivosti na ryby v nastavení sonaru.",
    none: "V načtených skenech nejsou ryby (nebo chybí sonar).",
    periods: ["ráno", "den", "večer"],
    summary: (n: number, depth: string, above: string) =>
      `${countOf(n, ["ryba", "ryby", "ryb"])} · hloubka ${depth} · ${above} nade dnem`,
  },
  /** The sonar's settings. */
  controls: {
    title: "Sonar pod loďkou",
    beside: "vedle mapy",
    besideTip: "Sonar vedle mapy / pod mapou",
    splitter: "Táhni – větší mapa / větší sonar",
    short: "Sonar",
    gain: "Zesílení",
    view: "Pohled",
    views: { live: "Detail (1 min)", m10: "10 min", trip: "Celá jízda" },
    range: "Hloubka",
    ranges: { auto: "Auto (po dno)", lock: "Zámek na dno", full: "Celá (4 m)" },
    hardness: "Tvrdost na dně",
    fish: "Ryby",
    colours: "Barvy",
    coloursTip: "Barvy sonaru",
    beam: "Paprsek",
    beams: { 47: "široký 47°", 20: "střední 20°", 7: "úzký 7°" },
    tones: { pow: "Normální", atan: "Arctan (slabé odrazy)" },
    noise: "Filtr šumu",
    smoothTime: "Vyhlazení v čase",
    smoothDepth: "Vyhlazení v hloubce",
    sharpen: "Doostření",
    sensitivity: "Citlivost na ryby",
    sensitivityTip: "Vyšší citlivost = najde i slabší odrazy, ale i více falešných (porost, bubliny).",
    advanced: "Pokročilá nastavení sonaru: šum, vyhlazení, doostření, citlivost na ryby…",
    more: "Sonar – další barvy",
    moreHint: "(stejná data i nastavení jako nahoře, mění se jen paleta)",
  },
  palettes: {
    raymarine: "Standard",
    downvision: "Hloubka",
    undervision: "Pod loďkou",
    classic: "Klasická",
    blue: "Modrá",
    spektrum: "Spektrum",
    mono: "Černobílá",
    jantar: "Jantar",
    lad: "Led",
    ziara: "Záře",
    sumrak: "Soumrak",
    fosfor: "Fosfor",
    ziarab: "Záře na bílé",
    duha: "Duha na bílé",
    polarna: "Polární záře",
  },
  /** A spot that was saved from the picture. */
  spot: {
    note: (time: string) => `ze sonaru ${time}`,
    target: (depth: string, above: string) => ` · cíl v ${depth} (${above} nade dnem)`,
    saved: (number: number, note: string) => `Místo ${number} uloženo ze sonaru (${note}).`,
  },
  computed: [
    "Při tomto skenu se sonar nenahrával",
    "obraz je dopočítaný z hloubky (dno a jeho tvar). Ryby, porost a tvrdost dna ukáže jen sken nahraný se sonarem (nové skeny z loďky ho už mají).",
  ],
  lost: "Sonar tohoto skenu už nejde přečíst, jeho obraz je proto dopočítaný z hloubky. Načti sken znovu a sonar se vrátí.",
  bottom: "dno",
  secondEcho: "2. echo",
  flasher: "flasher",
  night: "noc",
  settings: "Nastavení sonaru",
  compression: "Komprese",
  colours: "Barvy",
  sonarColours: "Barvy sonaru",
};
