import type { Texts } from "..";

export const echo: Texts["echo"] = {
  hint: {
    none: "Táto jazda nemá sonar, preto vidíš len rez dna z hĺbky. Ryby, porast a tvrdosť dna ukáže sken nahratý so sonarom (export „Scan data“ – CSV alebo ZIP).",
    fish: "Ryby v tejto jazde:",
    where: (near: number, water: number, large: number) =>
      `(pri dne ${near}, vo vode ${water}; veľké ${large})`,
  },
  /** Over the picture. */
  pane: {
    snag: "prekážka",
    beam: "lúč",
    onBottom: "na dne",
    from: { tablet: "od tabletu", swim: "od môjho miesta", home: "od domova", start: "od štartu" },
  },
  /** The chart of the hours and depths of all fish. */
  fishDepths: {
    hint: "Bodka = ryba nájdená v sonare (žltá malá, oranžová stredná, červená veľká). Vodorovne hodina dňa, zvisle hĺbka. Počet rýb závisí od citlivosti na ryby v nastavení sonaru.",
    none: "V načítaných skenoch nie sú ryby (alebo chýba sonar).",
    periods: ["ráno", "deň", "večer"],
    summary: (n: number, depth: string, above: string) =>
      `ryby ${n} · hĺbka ${depth} m · ${above} m nad dnom`,
  },
  /** The sonar's settings. */
  controls: {
    title: "Sonar pod loďkou",
    beside: "vedľa mapy",
    besideTip: "Sonar vedľa mapy / pod mapou",
    splitter: "Potiahni – väčšia mapa / väčší sonar",
    short: "Sonar",
    gain: "Zosilnenie",
    view: "Pohľad",
    views: { live: "Detail (1 min)", m10: "10 min", trip: "Celá jazda" },
    range: "Hĺbka",
    ranges: { auto: "Auto (po dno)", lock: "Zámok na dno", full: "Celá (4 m)" },
    hardness: "Tvrdosť na dne",
    fish: "Ryby",
    colours: "Farby",
    coloursTip: "Farby sonaru",
    beam: "Lúč",
    beams: { 47: "široký 47°", 20: "stredný 20°", 7: "úzky 7°" },
    tones: { pow: "Normálna", atan: "Arctan (slabé odrazy)" },
    noise: "Filter šumu",
    smoothTime: "Vyhladenie v čase",
    smoothDepth: "Vyhladenie v hĺbke",
    sharpen: "Doostrenie",
    sensitivity: "Citlivosť na ryby",
    sensitivityTip: "Vyššia citlivosť = nájde aj slabšie odrazy, ale aj viac falošných (porast, bubliny).",
    advanced: "Pokročilé nastavenia sonaru: šum, vyhladenie, doostrenie, citlivosť na ryby…",
    more: "Sonar – ďalšie farby",
    moreHint: "(rovnaké dáta aj nastavenia ako hore, mení sa len paleta)",
  },
  palettes: {
    raymarine: "Štandard",
    downvision: "Hĺbka",
    undervision: "Pod loďkou",
    classic: "Klasická",
    blue: "Modrá",
    spektrum: "Spektrum",
    mono: "Čiernobiela",
    jantar: "Jantár",
    lad: "Ľad",
    ziara: "Žiara",
    sumrak: "Súmrak",
    fosfor: "Fosfor",
    ziarab: "Žiara na bielej",
    duha: "Dúha na bielej",
    polarna: "Polárna žiara",
  },
  /** A spot that was saved from the picture. */
  spot: {
    note: (time: string) => `zo sonaru ${time}`,
    target: (depth: string, above: string) => ` · cieľ v ${depth} m (${above} m nad dnom)`,
    saved: (number: number, note: string) => `Miesto ${number} uložené zo sonaru (${note}).`,
  },
};
