/*
 * Holds the Hungarian words that lead a new user through the first trip. The texts follow the
 * order of the three `steps`: internet and maps first, then the boat's Wi-Fi and a restart, then
 * boat, home and scan. Maps have to come first because `joinBoat` tells the user to switch the
 * internet off. Most checks have a pair of texts, one for done and one for still waiting, such as
 * `connected` and `notConnected`.
 */
import type { Texts } from "..";

/**
 * Paths such as "Robotpilóta → Több" stand without quotation marks, so the pattern in
 * names.test.ts, which picks out quoted names, doesn't see them: when a control is renamed, change
 * them here by hand. The 10 m in `noHome` is plain text too and has to follow the distance that
 * the app uses.
 */
export const wizard: Texts["wizard"] = {
  title: "Az első út",
  steps: ["Térképek a helyed szerint", "A hajó Wi-Fi-je és újraindítás", "Hajó, otthon, szkennelés"],
  lookingForInternet: "Nézem, van-e internet…",
  online: "Van internet.",
  offline: "Kapcsold be az internetet (Wi-Fi vagy mobilnet) – térképet csak azzal lehet letölteni.",
  position: "A tablet helyzete (GPS) ismert.",
  noPosition: "Várom a tablet helyzetét (GPS) – engedélyezd a helymeghatározást, és menj nyílt helyre.",
  maps: "Ennek a helynek a térképei le vannak töltve, internet nélkül is működnek.",
  downloading: "Letöltöm a környék térképeit és a hely részleteit…",
  lookingForMaps: "Keresem ennek a helynek a térképeit…",
  noMaps: "Ennek a helynek a térképei még nincsenek letöltve.",
  browse: "Amíg van internet, nagyíts rá a vizedre a térképen. Amit láttál, internet nélkül is működik.",
  download: "Térképek letöltése ide",
  next: "Tovább",
  skip: "Kihagyom",
  joinBoat:
    "Kapcsold ki az internetet, és csatlakoztasd a tabletet (vagy telefont) a hajó Wi-Fi-jéhez. Kapcsold be a hajót, és hagyd magad mellett a parton.",
  restart:
    "Aztán zárd be az appot, és indítsd el újra. Indulás után az útmutató magától a következő lépéssel folytatja.",
  connected: "A hajó csatlakozott.",
  notConnected: "A hajó még nem csatlakozott.",
  exit: "App bezárása",
  exitAsk: "Bezárod az appot? A most készülő felvételt elmentjük.",
  exitOk: "Kilépés",
  onMission: "A hajó úton van. Állítsd meg, vagy várd meg, amíg végez, és csak utána zárd be az appot.",
  joined: "A hajó Wi-Fi-jén vagyok",
  connect: "Csatlakoztasd a hajót (magától csatlakozik, ha a tablet a Wi-Fi-jén van).",
  sonar: "A hajó szonárja magától bekapcsol – a képét rögtön látod, a parton is.",
  home: "Az otthon be van állítva.",
  noHome:
    "Tedd a hajót magad mellé a partra (10 m-en belül a tablettől) – az otthon magától beáll. Vagy állítsd be itt: Robotpilóta → Több.",
  scan: "A szkennelés fut vagy elkészült.",
  noScan:
    "Robotpilóta → Fenéktérkép: húzd a területet ujjal a helyére, és erősítsd meg a térkép alatt. Utána a hajó állva marad, és te döntöd el, hogyan tovább.",
  voice:
    "Hangvezérlés (béta): a Hang ikonnal kapcsolod be, a szavakat a Menüben veszed fel. Előbb próbáld ki teszt módban.",
  autopilot: "Robotpilóta megnyitása",
  finish: "Útmutató befejezése",
};
