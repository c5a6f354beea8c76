import type { Texts } from "..";

export const map: Texts["map"] = {
  view: "Zobrazení",
  modes: {
    depth: "Hloubka",
    relief: "Reliéf dna",
    slope: "Hrany a zlomy",
    hard: "Tvrdost dna",
    weed: "Porost",
    feed: "Krmná místa",
    type: "Typ dna",
    mud: "Tloušťka bahna",
  },
  buttons: {
    zoomIn: "Přiblížit",
    zoomOut: "Oddálit",
    whole: "Celá mapa",
    fullScreen: "Na celou obrazovku",
    north: "Otočit na sever",
    base: "Satelit / mapa ulic",
    baseTip: "Podklad: satelit / mapa ulic (voda, cesty)",
    measure: "Měření vzdálenosti",
    measureTip: "Měření vzdálenosti (šířka zlomu, hrany…) – ťukej body na mapě, Esc = konec",
  },
  card: "Nastavení mapy",
  short: "Mapa",
  options: {
    colours: "Barvy mapy:",
    base: "Podklad",
    satellite: "Satelit",
    noBase: "Žádný",
    opacity: "Krytí mapy dna",
    contours: "Vrstevnice",
    track: "Stopa loďky",
    fish: "Ryby na mapě",
    snags: "Překážky (vázky)",
    snagsTip: "Větve, pařezy a jiné tvrdé předměty trčící ze dna – nalezené v sonaru",
    profile: "Profil hloubky při měření",
    profileTip: "Při měření pravítkem ukáže graf, jak se dno pod čarou mění",
    bands: "Barevné pásy",
    smooth: "plynule",
    interval: "Krok vrstevnic",
    smoothing: "Vyhlazení",
    exaggeration: "Zvýraznění reliéfu",
    advanced: "Pokročilé: barevné pásy, vyhlazení, zvýraznění, další karty a nástroje…",
  },
  tools: "Další mapy a nástroje",
  downloadKmz: "Stáhnout KMZ (aktuální karta)",
  deleteBase: "Smazat uložený podklad",
  features: {
    xType: {
      label: "Typ dna (karta)",
      hint: "Rozdělí dno na bahno, měkké dno, písek a štěrk nebo kámen podle odhadu ze sonaru. Přidá kartu „Typ dna“.",
    },
    xMud: {
      label: "Tloušťka bahna (karta)",
      hint: "Jak hluboko zvuk vniká do dna: odhad měkké vrstvy v cm. Přidá kartu „Tloušťka bahna“.",
    },
    xPlat: {
      label: "Plata a hrboly",
      hint: "Zeleně obkreslí, co se zvedá aspoň 15 cm nad okolí: plato (rovný vrch) a hrbol (malá kupa), s výškou a plochou.",
    },
    xChan: {
      label: "Rýhy a kanály",
      hint: "Fialově obkreslí dlouhé prohlubně aspoň 15 cm pod okolím, s hloubkou a délkou.",
    },
    xKmz: {
      label: "Export do Google Earth",
      hint: "Uloží aktuální kartu mapy jako barevný obrázek nad satelitem, s tvými místy, jako soubor KMZ pro prohlížeč glóbu.",
    },
    xLine: {
      label: "Řez od stanoviště k místu",
      hint: "Tlačítko „Řez“ u každého místa ukáže profil dna po krmné linii od tvého stanoviště, i s vázkami a porostem. Nejdřív nastav stanoviště.",
    },
    xBand: {
      label: "Zóna zdolávání",
      hint: "Pás ±5 m kolem linie od stanoviště k místu. Červené kroužky jsou vázky, zelené tečky hustý porost v pásu.",
    },
    xEdge: {
      label: "Nejbližší hrana",
      hint: "Po ťuknutí na mapu „Změřit nejbližší hranu“ najde nejbližší zlom do 30 m a změří jeho šířku, hloubku nahoře a dole a sklon.",
    },
    xEcho2: {
      label: "Druhé echo v sonaru",
      hint: "Sonar ukáže hloubku až po dvojnásobek dna a vyznačí druhé echo: zelené = silné (tvrdé dno), šedé čárkované = žádné (měkké dno).",
    },
    xFlash: {
      label: "Flasher (jeden ping)",
      hint: "Vpravo od sonaru: síla ozvěny od hladiny po dno pro jeden ping, pod kurzorem nebo u loďky.",
    },
    xOff: {
      label: "Pamatovat si podklad",
      hint: "Satelitní snímky, které jsi už viděl, se uloží a ukážou se i při slabém signálu. Dokud je internet, aplikace předem stáhne i mapu kolem tebe a tvých jezer.",
    },
    xCast: {
      label: "Hod markerem",
      hint: "Kruh kolem tvého stanoviště ve vzdálenosti hodu, s hloubkami po obvodu. Nejdřív nastav stanoviště.",
    },
    xLast: {
      label: "Pamatovat si poslední pohled",
      hint: "Při dalším startu se načtou naposledy otevřené skeny (ze služby nebo ze souboru) a obnoví se karta mapy, přiblížení i poloha v sonaru.",
    },
    xCache: {
      label: "Nechat skeny v prohlížeči",
      hint: "Stažený sken zůstane v zařízení a příště se otevře hned (velký sken má 20–50 MB). Tlačítko je smaže.",
    },
    xSync: {
      label: "Nastavení v účtu",
      hint: "Jen s účtem: barvy, přepínače a nastavení sonaru se uloží do účtu, takže každé zařízení ukazuje totéž. Zapni to na každém zařízení.",
    },
    xFishD: {
      label: "V jaké hloubce stojí ryby",
      hint: "Graf pod mapou: každá ryba ze sonaru podle hodiny a hloubky, se souhrnem pro ráno, den, večer a noc.",
    },
    xFly: {
      label: "3D přelet jako video",
      hint: "Tlačítko „Nahrát přelet“ ve 3D pohledu: kamera jednou obletí jezero asi za 30 s a video se uloží ke sdílení.",
    },
    xClip: {
      label: "Rez v 3D",
      hint: "Posuvník řezu ve 3D pohledu: model se prořízne sever–jih nebo západ–východ a na řezu je vidět profil dna.",
    },
  },
  baseOnlySeen:
    "Satelitní snímky, které jsi už viděl, se uloží a ukážou se i při slabém signálu. Jezero se nestahuje předem (podmínky poskytovatelů to nedovolují), proto si ho před výpravou jednou projdi přiblížené.",
  baseDeleted: "Uložená podkladová mapa je smazána.",
  baseNotDeleted: "Uloženou podkladovou mapu se nepodařilo smazat. Zkus to znovu.",
  measure: {
    first: "Měření: ťukni na první bod (např. horní hranu zlomu)",
    next: "ťukni na další bod",
  },
  close: "Close",
  spot: "Spot",
  mud: "silt",
  slopes: ["flat", "up to 1°", "1–2°", "2–4°", "4–8°", "drop-off 8°+"],
  difference: "difference",
  slope: "slope",
  language: "Language",
  help: {
    depth: {
      title: "Depth – how to read it",
      points: [
        "Colour is depth: from yellow (shallow) through green and blue to purple (deepest), in bands of 10 cm; “Colour bands” changes the step.",
        "Common depths get more colours, so humps and hollows of 10–20 cm show even in a flat lake; the scale gives the depth of each colour.",
        "An island of another colour on flat ground: a warmer one is a hump, a colder one a hollow.",
        "Contours join equal depths: every fourth is thicker and has a figure; close together they mean a steep slope, far apart flat ground.",
        "The dotted line is the boat's track: below it the depth was measured, between tracks it is calculated and less exact.",
      ],
      note: "What it is for: find shallows, holes, edges and channels, then check them in the other tabs.",
    },
    feed: {
      title: "Feeding spots – how to read them",
      points: [
        "The map combines three things that carp like: an edge or the foot of a slope nearby, hard bottom and no weed.",
        "Red and orange are the best spots: yellow is good, greenish average, light less suitable, grey has no sonar.",
        "Gold stars: the 5 best spots, at least 15 m apart; their GPS positions are in the list beside the map, to copy or save.",
        "Each spot has its reason: edge, hardness and weed in percent, where 100 % is the most on this map.",
      ],
      note: "This is advice from data, not a certainty, and it holds within this lake only. Check the spot in the sonar or scan it again before baiting. Shallows up to 0.5 m score lower.",
    },
  },
  baseMapNote:
    "The base map (satellite or streets) is for orientation only: the picture may be older, and 1–5 m off the sonar's GPS. “Bottom map opacity” is in the map settings.",
};
