/*
 * Provides the Hungarian wording for the depth map: its views, buttons, display options, optional
 * features, measuring and reading help. The entries are fixed strings or lists of strings, so
 * nothing is filled in here. Each optional feature pairs a short label with a hint that explains
 * what switching it on does. The help texts, given for the depth and feeding-place views, have a
 * title, a list of points and a closing note.
 */
import type { Texts } from "..";

/**
 * In modes.hard the escape is a soft hyphen: unseen until the word breaks there, yet it makes the
 * string differ from the same word typed plainly. The slopes list runs from flat to steepest and
 * is read by position, so its order must stay. Figures in the hints, such as 15 cm, 30 m or ±5 m,
 * are plain words that do not follow a changed calculation. Labels are quoted too: baseMapNote
 * names options.opacity, help.depth names options.bands, and the hints of xType and xMud name
 * their views, so rename them together.
 */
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
    track: "A hajó nyomvonala",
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
    advanced: "Haladó: színsávok, simítás, kiemelés, további nézetek és eszközök…",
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
      hint: "A következő indításkor betöltődnek az utoljára nyitott felvételek (a Veldorkáról vagy fájlból), és visszaáll a térképnézet, a nagyítás és a hely a szonáron.",
    },
    xCache: {
      label: "Felvételek megőrzése a böngészőben",
      hint: "A letöltött felvétel az eszközön marad, és legközelebb rögtön megnyílik (egy nagy 20–50 MB). A gomb törli őket.",
    },
    xSync: {
      label: "Beállítások a fiókban",
      hint: "Csak fiókkal: a színek, kapcsolók és szonárbeállítások a fiókba kerülnek, így minden eszköz ugyanazt mutatja. Minden eszközön kapcsold be.",
    },
    xFishD: {
      label: "Milyen mélyen állnak a halak",
      hint: "Grafikon a térkép alatt: a szonár minden hala óra és mélység szerint, összegzéssel reggelre, nappalra, estére és éjszakára.",
    },
    xFly: {
      label: "3D átrepülés videóként",
      hint: "„Átrepülés felvétele” gomb a 3D nézetben: a kamera kb. 30 mp alatt megkerüli a tavat, és a videó megosztásra mentődik.",
    },
    xClip: {
      label: "Metszet 3D-ben",
      hint: "Metszetcsúszka a 3D nézetben: a modell észak–dél vagy nyugat–kelet irányban elvágható, és a vágáson látszik a meder profilja.",
    },
  },
  baseOnlySeen:
    "A már látott műholdképek tárolódnak, és gyenge jelnél is látszanak. A tó nem töltődik le előre (a szolgáltatók feltételei nem engedik), ezért az út előtt egyszer nézd végig közelről.",
  baseDeleted: "A tárolt alaptérkép törölve.",
  baseNotDeleted: "A tárolt alaptérképet nem sikerült törölni. Próbáld újra.",
  measure: {
    first: "Mérés: koppints az első pontra (pl. a törés felső élére)",
    next: "koppints a következő pontra",
  },
  close: "Bezárás",
  spot: "Hely",
  mud: "iszap",
  slopes: ["sík", "1°-ig", "1–2°", "2–4°", "4–8°", "törés 8°+"],
  difference: "különbség",
  slope: "lejtés",
  language: "Nyelv / Language",
  help: {
    depth: {
      title: "Mélység – így olvasd",
      points: [
        "A szín a mélység: a sárgától (sekély) a zöldön és a kéken át a liláig (legmélyebb), 10 cm-es sávokban; a lépést a „Színsávok” változtatja.",
        "A gyakori mélységek több színt kapnak, ezért a 10–20 cm-es púpok és gödrök lapos tóban is látszanak; a színskála megadja minden szín mélységét.",
        "Más színű sziget a síkon: a melegebb szín púp, a hidegebb gödör.",
        "A szintvonalak az egyforma mélységeket kötik össze: minden negyedik vastagabb, és szám van rajta; ha sűrűn futnak, meredek a lejtő, ha ritkán, sík a fenék.",
        "A pontozott vonal a hajó nyomvonala: alatta mért a mélység, a nyomvonalak között számított, és kevésbé pontos.",
      ],
      note: "Mire jó: keresd meg a sekélyeket, gödröket, töréseket és vájatokat, aztán ellenőrizd őket a többi nézetben.",
    },
    feed: {
      title: "Etetőhelyek – így olvasd",
      points: [
        "A térkép három dolgot vet össze, amit a ponty szeret: törés vagy a lejtő lába a közelben, kemény aljzat, nincs növényzet.",
        "A piros és a narancs a legjobb hely: a sárga jó, a zöldes közepes, a világos kevésbé jó, a szürkénél nincs szonár.",
        "Arany csillagok: az 5 legjobb hely, legalább 15 m-re egymástól; a GPS-helyzetük a térkép melletti listában van, másolhatod vagy elmentheted.",
        "Minden helynél ott az indok: törés, keménység és növényzet százalékban, ahol a 100 % a legtöbb ezen a térképen.",
      ],
      note: "Ez adatokból számított tanács, nem bizonyosság, és csak ezen a tavon belül érvényes. Etetés előtt nézd meg a helyet a szonáron, vagy menj át rajta újra. A 0,5 m-nél sekélyebb helyek kevesebb pontot kapnak.",
    },
  },
  baseMapNote:
    "Az alaptérkép (műhold vagy utcák) csak tájékozódásra való: a kép régebbi lehet, és 1–5 m-rel eltérhet a szonár GPS-étől. A fenéktérkép átlátszóságát a térképbeállításokban változtatod: „Fenéktérkép fedése”.",
};
