/*
 * Carries the Czech wording of the guide for the first trip, which leads from downloading maps
 * through joining the boat's Wi-Fi to the first scan. The array steps gives the three headings in
 * that order. Many checks have two texts, one for done and one for what is still to do, such as
 * home and noHome.
 */
import type { Texts } from "..";

/**
 * The order of the steps has a reason that the texts rely on: maps need the internet, and joinBoat
 * then asks the user to switch it off. The text restart promises that the guide comes back at the
 * next step by itself, so progress has to outlive closing the app. The 10 m in noHome is typed
 * into the sentence and must match the real limit.
 */
export const wizard: Texts["wizard"] = {
  title: "Průvodce první jízdou",
  steps: ["Mapy podle polohy", "Wi-Fi loďky a nový start", "Loďka, domov, sken"],
  lookingForInternet: "Zjišťuji, jestli je internet…",
  online: "Internet je zapnutý.",
  offline: "Zapni internet (Wi-Fi s internetem nebo mobilní data) – mapy se dají stáhnout jen s ním.",
  position: "Poloha tabletu (GPS) je známá.",
  noPosition: "Čekám na polohu tabletu (GPS) – povol polohu a jdi na otevřené místo.",
  maps: "Mapy tohoto místa jsou stažené a fungují bez internetu.",
  downloading: "Stahuji mapy okolí a detail místa…",
  lookingForMaps: "Hledám mapy tohoto místa…",
  noMaps: "Mapy tohoto místa ještě nejsou stažené.",
  browse: "Dokud máš internet, přibliž si na mapě svou vodu. Co jsi viděl, funguje i bez něj.",
  download: "Stáhnout mapy podle polohy",
  next: "Další",
  skip: "Přeskočit",
  joinBoat:
    "Vypni internet a připoj tablet (nebo telefon) k Wi-Fi loďky. Loďku zapni a nech ji na břehu vedle sebe.",
  restart: "Potom aplikaci zavři a spusť znovu. Po spuštění se průvodce sám vrátí na další krok.",
  connected: "Loďka je připojená.",
  notConnected: "Loďka ještě není připojená.",
  exit: "Zavřít aplikaci",
  exitAsk: "Zavřít aplikaci? Běžící sken se uloží.",
  exitOk: "Zavřít",
  onMission: "Loďka je na misi. Zastav ji nebo počkej, až skončí, a pak aplikaci zavři.",
  joined: "Jsem na Wi-Fi loďky",
  connect: "Připoj loďku (připojí se sama, když je tablet na její Wi-Fi).",
  sonar: "Sonar loďky se zapne sám – obraz vidíš hned, i když je loďka na břehu.",
  home: "Domov je nastavený.",
  noHome:
    "Polož loďku na břeh vedle sebe (do 10 m od tabletu) – domov se nastaví sám. Nebo ho nastav v Autopilot → Více.",
  scan: "Sken běží nebo je hotový.",
  noScan:
    "Autopilot → Mapa dna: přetáhni oblast prstem na místo a potvrď ji pod mapou. Po skenu loďka zůstane stát a ty rozhodneš, co dál.",
  voice:
    "Hlasové ovládání (beta): zapneš ho ikonou Hlas, slova nahraješ v Menu. Nejdřív ho zkus ve zkušebním režimu.",
  autopilot: "Otevřít autopilota",
  finish: "Ukončit průvodce",
};
