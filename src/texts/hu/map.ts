import type { Texts } from "..";

export const map: Texts["map"] = {
  view: "Nézet",
  modes: {
    depth: "Mélység",
    relief: "Domborzat",
    slope: "Törések és lejtők",
    hard: "Aljzat\u00ADkeménység",
    weed: "Növényzet",
    feed: "Etetőhelyek",
    type: "Aljzattípus",
    mud: "Iszapvastagság",
  },
  buttons: {
    zoomIn: "Nagyítás",
    zoomOut: "Kicsinyítés",
    whole: "Teljes térkép",
    fullScreen: "Teljes képernyő",
    north: "Északra forgatás",
    base: "Műhold / utcatérkép",
    baseTip: "Alaptérkép: műhold / utcatérkép (víz, utak)",
    measure: "Távolságmérés",
    measureTip: "Távolságmérés (törés szélessége, élek…) – koppints pontokat a térképen, Esc = vége",
  },
  card: "Térképbeállítások",
  short: "Térkép",
  options: {
    colours: "Térkép színei:",
    base: "Alaptérkép",
    satellite: "Műhold",
    noBase: "Nincs",
    opacity: "Fenéktérkép fedése",
    contours: "Szintvonalak",
    track: "Csónak nyomvonala",
    fish: "Halak a térképen",
    snags: "Akadók",
    snagsTip: "Ágak, tuskók és más kemény tárgyak, amelyek kiállnak az aljzatból – a szonár alapján",
    profile: "Mélységprofil méréskor",
    profileTip: "Vonalzós méréskor grafikonon mutatja, hogyan változik a meder a vonal alatt",
    bands: "Színsávok",
    smooth: "folyamatos",
    interval: "Szintvonalak köze",
    smoothing: "Simítás",
    exaggeration: "Domborzat kiemelése",
    advanced: "Haladó: színsávok, simítás, kiemelés, további kártyák és eszközök…",
  },
  tools: "További térképek és eszközök",
  downloadKmz: "KMZ letöltése (aktuális nézet)",
  deleteBase: "Tárolt alaptérkép törlése",
  features: {
    xType: {
      label: "Aljzattípus (nézet)",
      hint: "Iszapra, puha aljzatra, homokra és kavicsra vagy kőre osztja a medret a szonár becslése alapján. Új nézet: „Aljzattípus”.",
    },
    xMud: {
      label: "Iszapvastagság (nézet)",
      hint: "Milyen mélyen hatol a hang az aljzatba: a puha réteg becslése cm-ben. Új nézet: „Iszapvastagság”.",
    },
    xPlat: {
      label: "Platók és púpok",
      hint: "Zölddel körberajzolja, ami legalább 15 cm-rel a környezete fölé emelkedik: plató (lapos tető) és púp (kis halom), magassággal és területtel.",
    },
    xChan: {
      label: "Vájatok és csatornák",
      hint: "Lilával körberajzolja a környezetüknél legalább 15 cm-rel mélyebb, hosszú mélyedéseket, mélységgel és hosszal.",
    },
    xKmz: {
      label: "Export a Google Earthbe",
      hint: "Az aktuális térképnézetet színes képként menti a műholdkép fölé, a helyeiddel együtt, KMZ-fájlba.",
    },
    xLine: {
      label: "Metszet az állástól a helyig",
      hint: "A „Metszet” gomb minden helynél megmutatja a meder profilját az állásodtól húzott etetővonalon, akadókkal és növényzettel. Előbb add meg az állásodat.",
    },
    xBand: {
      label: "Fárasztási sáv",
      hint: "±5 m-es sáv az állástól a helyig húzott vonal körül. Piros kör = akadó, zöld pont = sűrű növényzet a sávban.",
    },
    xEdge: {
      label: "Legközelebbi törés",
      hint: "A térképre koppintva a „Legközelebbi törés mérése” 30 m-en belül megkeresi a törést, és megméri a szélességét, a felső és alsó mélységét és a lejtését.",
    },
    xEcho2: {
      label: "Második visszhang a szonáron",
      hint: "A szonár a mederfenék kétszereséig mutatja a mélységet, és jelöli a második visszhangot: zöld = erős (kemény aljzat), szürke szaggatott = nincs (puha aljzat).",
    },
    xFlash: {
      label: "Flasher (egy ping)",
      hint: "A szonártól jobbra: egy ping visszhangjának ereje a felszíntől a fenékig, a kurzor alatt vagy a hajónál.",
    },
    xOff: {
      label: "Alaptérkép megjegyzése",
      hint: "A már látott műholdképek tárolódnak, és gyenge jelnél is látszanak. Amíg van internet, az app előre letölti a környéked és a tavaid térképét is.",
    },
    xCast: {
      label: "Markeres dobás",
      hint: "Kör az állásod körül a dobótávolságban, a mélységekkel a körön. Előbb add meg az állásodat.",
    },
    xLast: {
      label: "Utolsó nézet megjegyzése",
      hint: "A következő indításkor betöltődnek az utoljára nyitott felvételek (a szolgáltatásból vagy fájlból), és visszaáll a térképnézet, a nagyítás és a szonár helye.",
    },
    xCache: {
      label: "Felvételek a böngészőben",
      hint: "A letöltött felvétel az eszközön marad, és legközelebb rögtön megnyílik (egy nagy 20–50 MB). A gomb törli őket.",
    },
    xSync: {
      label: "Beállítások a fiókban",
      hint: "Csak fiókkal: a színek, kapcsolók és szonárbeállítások a fiókba kerülnek, így minden eszköz ugyanazt mutatja. Minden eszközön kapcsold be.",
    },
    xFishD: {
      label: "Milyen mélyen állnak a halak",
      hint: "Grafikon a térkép alatt: a szonár minden hala óra és mélység szerint, összegzéssel reggelre, napra, estére és éjszakára.",
    },
    xFly: {
      label: "3D átrepülés videóként",
      hint: "„Átrepülés felvétele” gomb a 3D nézetben: a kamera kb. 30 s alatt megkerüli a tavat, és a videó megosztásra mentődik.",
    },
    xClip: {
      label: "Rez v 3D",
      hint: "Metszetcsúszka a 3D nézetben: a modell észak–dél vagy nyugat–kelet irányban elvágható, és a vágáson látszik a meder profilja.",
    },
  },
  baseOnlySeen:
    "A már látott műholdképek tárolódnak, és gyenge jelnél is látszanak. A tó nem töltődik le előre (a szolgáltatók feltételei nem engedik), ezért az út előtt egyszer nézd végig közelről.",
  baseDeleted: "A tárolt háttértérkép törölve.",
  baseNotDeleted: "A tárolt háttértérképet nem sikerült törölni. Próbáld újra.",
  measure: {
    first: "Mérés: koppints az első pontra (pl. a törés felső élére)",
    next: "koppints a következő pontra",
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
