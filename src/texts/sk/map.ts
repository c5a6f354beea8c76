import type { Texts } from "..";

export const map: Texts["map"] = {
  view: "Zobrazenie",
  modes: {
    depth: "Hĺbka",
    relief: "Reliéf dna",
    slope: "Hrany a zlomy",
    hard: "Tvrdosť dna",
    weed: "Porast",
    feed: "Krmné miesta",
    type: "Typ dna",
    mud: "Hrúbka bahna",
  },
  buttons: {
    zoomIn: "Priblížiť",
    zoomOut: "Oddialiť",
    whole: "Celá mapa",
    fullScreen: "Na celú obrazovku",
    north: "Otočiť na sever",
    base: "Satelit / mapa ulíc",
    baseTip: "Podklad: satelit / mapa ulíc (voda, cesty)",
    measure: "Meranie vzdialenosti",
    measureTip: "Meranie vzdialenosti (šírka zlomu, hrany…) – ťukaj body na mape, Esc = koniec",
  },
  card: "Nastavenie mapy",
  short: "Mapa",
  options: {
    colours: "Farby mapy:",
    base: "Podklad",
    satellite: "Satelit",
    noBase: "Žiadny",
    opacity: "Krytie mapy dna",
    contours: "Vrstevnice",
    track: "Stopa loďky",
    fish: "Ryby na mape",
    snags: "Prekážky (vázky)",
    snagsTip: "Konáre, pne a iné tvrdé predmety trčiace z dna – nájdené v sonare",
    profile: "Profil hĺbky pri meraní",
    profileTip: "Pri meraní pravítkom ukáže graf, ako sa dno pod čiarou mení",
    bands: "Farebné pásy",
    smooth: "plynulo",
    interval: "Krok vrstevníc",
    smoothing: "Vyhladenie",
    exaggeration: "Zvýraznenie reliéfu",
    advanced: "Pokročilé: farebné pásy, vyhladenie, zvýraznenie, ďalšie karty a nástroje…",
  },
  tools: "Ďalšie mapy a nástroje",
  downloadKmz: "Stiahnuť KMZ (aktuálna karta)",
  deleteBase: "Vymazať uložený podklad",
  features: {
    xType: {
      label: "Typ dna (karta)",
      hint: "Rozdelí dno na bahno, mäkké dno, piesok a štrk alebo kameň podľa odhadu zo sonaru. Pridá kartu „Typ dna“.",
    },
    xMud: {
      label: "Hrúbka bahna (karta)",
      hint: "Ako hlboko zvuk vniká do dna: odhad mäkkej vrstvy v cm. Pridá kartu „Hrúbka bahna“.",
    },
    xPlat: {
      label: "Plató a hrboly",
      hint: "Zelenou obkreslí, čo sa dvíha aspoň 15 cm nad okolie: plató (rovný vrch) a hrbol (malá kopa), s výškou a plochou.",
    },
    xChan: {
      label: "Ryhy a kanály",
      hint: "Fialovou obkreslí dlhé priehlbiny aspoň 15 cm pod okolím, s hĺbkou a dĺžkou.",
    },
    xKmz: {
      label: "Export do Google Earth",
      hint: "Uloží aktuálnu kartu mapy ako farebný obrázok nad satelitom, s tvojimi miestami, ako súbor KMZ pre prehliadač glóbusu.",
    },
    xLine: {
      label: "Rez od stanoviska k miestu",
      hint: "Tlačidlo „Rez“ pri každom mieste ukáže profil dna po kŕmnej línii od tvojho stanoviska, aj s vázkami a porastom. Najprv nastav stanovisko.",
    },
    xBand: {
      label: "Zóna zdolávania",
      hint: "Pás ±5 m okolo línie od stanoviska k miestu. Červené krúžky sú vázky, zelené bodky hustý porast v páse.",
    },
    xEdge: {
      label: "Najbližšia hrana",
      hint: "Po ťuknutí na mapu „Zmerať najbližšiu hranu“ nájde najbližší zlom do 30 m a zmeria jeho šírku, hĺbku hore a dole a sklon.",
    },
    xEcho2: {
      label: "Druhé echo v sonare",
      hint: "Sonar ukáže hĺbku až po dvojnásobok dna a vyznačí druhé echo: zelené = silné (tvrdé dno), sivé čiarkované = žiadne (mäkké dno).",
    },
    xFlash: {
      label: "Flasher (jeden ping)",
      hint: "Vpravo od sonaru: sila ozveny od hladiny po dno pre jeden ping, pod kurzorom alebo pri loďke.",
    },
    xOff: {
      label: "Pamätať si podklad",
      hint: "Satelitné snímky, ktoré si už videl, sa uložia a ukážu sa aj pri slabom signáli. Kým je internet, appka vopred stiahne aj mapu okolo teba a tvojich jazier.",
    },
    xCast: {
      label: "Hod markerom",
      hint: "Kruh okolo tvojho stanoviska vo vzdialenosti hodu, s hĺbkami po obvode. Najprv nastav stanovisko.",
    },
    xLast: {
      label: "Pamätať si posledný pohľad",
      hint: "Pri ďalšom štarte sa načítajú naposledy otvorené skeny (zo služby alebo zo súboru) a obnoví sa karta mapy, priblíženie aj poloha v sonare.",
    },
    xCache: {
      label: "Nechať skeny v prehliadači",
      hint: "Stiahnutý sken ostane v zariadení a nabudúce sa otvorí hneď (veľký sken má 20–50 MB). Tlačidlo ich vymaže.",
    },
    xSync: {
      label: "Nastavenia v účte",
      hint: "Len s účtom: farby, prepínače a nastavenia sonaru sa uložia do účtu, takže každé zariadenie ukazuje to isté. Zapni to na každom zariadení.",
    },
    xFishD: {
      label: "V akej hĺbke stoja ryby",
      hint: "Graf pod mapou: každá ryba zo sonaru podľa hodiny a hĺbky, so súhrnom pre ráno, deň, večer a noc.",
    },
    xFly: {
      label: "3D prelet ako video",
      hint: "Tlačidlo „Nahrať prelet“ v 3D pohľade: kamera raz obletí jazero asi za 30 s a video sa uloží na zdieľanie.",
    },
    xClip: {
      label: "Rez v 3D",
      hint: "Posuvník rezu v 3D pohľade: model sa prereže sever–juh alebo západ–východ a na reze vidno profil dna.",
    },
  },
  baseOnlySeen:
    "Satelitné snímky, ktoré si už videl, sa uložia a ukážu sa aj pri slabom signáli. Jazero sa nesťahuje vopred (podmienky poskytovateľov to nedovoľujú), preto si ho pred výpravou raz prejdi priblížené.",
  baseDeleted: "Uložená podkladová mapa je vymazaná.",
  baseNotDeleted: "Uloženú podkladovú mapu sa nepodarilo vymazať. Skús to znova.",
  measure: {
    first: "Meranie: ťukni na prvý bod (napr. hornú hranu zlomu)",
    next: "ťukni na ďalší bod",
  },
  close: "Zavrieť",
  spot: "Miesto",
  mud: "bahno",
  slopes: ["rovina", "do 1°", "1–2°", "2–4°", "4–8°", "zlom 8°+"],
  difference: "rozdiel",
  slope: "sklon",
  language: "Jazyk / Language",
  help: {
    depth: {
      title: "Hĺbka – ako čítať",
      points: [
        "Farba je hĺbka: od žltej (plytko) cez zelenú a modrú po fialovú (najhlbšie), po pásmach 10 cm; krok mení voľba farebných pásiem.",
        "Viac farieb dostanú časté hĺbky: hrboly a jamy 10–20 cm vidno aj v plochom jazere; stupnica dáva hĺbku každej farby.",
        "Ostrov inej farby na rovine: teplejší je hrbol, studenší jama.",
        "Vrstevnice spájajú rovnaké hĺbky: každá štvrtá je hrubšia a s číslom; husté znamenajú prudký svah, riedke rovinu.",
        "Bodkovaná čiara je trasa lode: pod ňou je hĺbka nameraná, medzi trasami dopočítaná a menej presná.",
      ],
      note: "Na čo to je: nájsť plytčiny, jamy, hrany a koryto a overiť ich v ďalších kartách.",
    },
    feed: {
      title: "Krmné miesta – ako čítať",
      points: [
        "Mapa spája tri veci, ktoré má kapor rád: blízkosť hrany alebo päty svahu, tvrdé dno a žiadny porast.",
        "Červená a oranžová sú najlepšie miesta: žltá dobré, zelenkavá priemer, svetlá menej vhodné, sivá bez sonaru.",
        "Zlaté hviezdy: 5 najlepších miest, aspoň 15 m od seba; ich GPS je v zozname vedľa mapy, dá sa skopírovať alebo uložiť.",
        "Pri každom mieste je dôvod: hrana, tvrdosť a porast v percentách, 100 % je najviac na tejto mape.",
      ],
      note: "Je to odporúčanie z dát, nie istota, a platí len v rámci tohto jazera. Pred kŕmením miesto over v sonare alebo ho prejdi znova. Plytčiny do 0,5 m majú nižšie skóre.",
    },
  },
  baseMapNote:
    "Podklad (satelit alebo mapa) je len na orientáciu: snímka môže byť staršia a oproti GPS sonaru posunutá o 1–5 m. Priehľadnosť mapy dna sa mení v nastaveniach mapy.",
};
