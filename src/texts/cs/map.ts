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
      label: "Žlaby a koryta",
      hint: "Fialově obkreslí dlouhé prohlubně aspoň 15 cm pod okolím, s hloubkou a délkou.",
    },
    xKmz: {
      label: "Export do Google Earth",
      hint: "Uloží aktuální kartu mapy jako barevný obrázek nad satelitem, s tvými místy, jako soubor KMZ pro Google Earth.",
    },
    xLine: {
      label: "Řez od stanoviště k místu",
      hint: "Tlačítko „Řez“ u každého místa ukáže profil dna od tvého stanoviště k místu, i s vázkami a porostem. Nejdřív nastav stanoviště.",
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
      hint: "Při dalším startu se načtou naposledy otevřené skeny (z účtu nebo ze souboru) a obnoví se karta mapy, přiblížení i poloha v sonaru.",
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
      label: "Řez ve 3D",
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
  close: "Zavřít",
  spot: "Místo",
  mud: "bahno",
  slopes: ["rovina", "do 1°", "1–2°", "2–4°", "4–8°", "zlom 8°+"],
  difference: "rozdíl",
  slope: "sklon",
  language: "Jazyk / Language",
  help: {
    depth: {
      title: "Hloubka – jak číst",
      points: [
        "Barva je hloubka: od žluté (mělčina) přes zelenou a modrou po fialovou (nejhlubší), po pásech 10 cm; krok mění volba „Barevné pásy“.",
        "Víc barev dostanou časté hloubky: hrboly a jámy 10–20 cm vidíš i v plochém jezeře; stupnice řekne hloubku každé barvy.",
        "Ostrůvek jiné barvy na rovině: teplejší je hrbol, studenější jáma.",
        "Vrstevnice spojují stejné hloubky: každá čtvrtá je silnější a s číslem; husté znamenají prudký svah, řídké rovinu.",
        "Tečkovaná čára je stopa loďky: pod ní je hloubka změřená, mezi stopami dopočítaná a méně přesná.",
      ],
      note: "K čemu to je: najdi mělčiny, jámy, hrany a koryta a ověř je na dalších kartách.",
    },
    feed: {
      title: "Krmná místa – jak číst",
      points: [
        "Mapa spojuje tři věci, které má kapr rád: blízkou hranu nebo patu svahu, tvrdé dno a žádný porost.",
        "Červená a oranžová jsou nejlepší místa: žlutá dobrá, nazelenalá průměr, světlá méně vhodná, šedá bez sonaru.",
        "Zlaté hvězdy: 5 nejlepších míst, aspoň 15 m od sebe; jejich GPS je v seznamu vedle mapy, můžeš je zkopírovat nebo uložit.",
        "U každého místa je důvod: hrana, tvrdost a porost v procentech, 100 % je nejvíc na této mapě.",
      ],
      note: "Je to doporučení z dat, ne jistota, a platí jen v rámci tohoto jezera. Před krmením si místo ověř v sonaru nebo ho projeď znovu. Mělčiny do 0,5 m mají nižší skóre.",
    },
  },
  baseMapNote:
    "Podklad (satelit nebo mapa ulic) je jen pro orientaci: snímek může být starší a proti GPS sonaru posunutý o 1–5 m. „Krytí mapy dna“ je v nastavení mapy.",
};
