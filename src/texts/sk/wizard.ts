/*
 * Slovak wording for the guide to the first trip, from downloading maps to the first scan. Many
 * entries come in pairs for a condition that is met or not, such as `online` and `offline` or
 * `home` and `noHome`; the unmet one tells the user what to do. The maps have four states: stored,
 * downloading, being looked for and not yet downloaded.
 */
import type { Texts } from "..";

/**
 * `steps` holds the three headings in the order of the trip, and that order has a reason: maps
 * need the internet, which the second step switches off to join the boat's Wi-Fi. `restart`
 * promises that the guide comes back at the next step by itself, so the wording relies on progress
 * outlasting a restart. The 10 m in `noHome` and the menu paths are plain text and must match what
 * the app does.
 */
export const wizard: Texts["wizard"] = {
  title: "Sprievodca prvou jazdou",
  steps: ["Mapy podľa polohy", "Wi-Fi loďky a nový štart", "Loďka, domov, sken"],
  lookingForInternet: "Zisťujem, či je internet…",
  online: "Internet je zapnutý.",
  offline: "Zapni internet (Wi-Fi s internetom alebo mobilné dáta) – mapy sa dajú stiahnuť len s ním.",
  position: "Poloha tabletu (GPS) je známa.",
  noPosition: "Čakám na polohu tabletu (GPS) – povoľ polohu a choď na otvorené miesto.",
  maps: "Mapy tohto miesta sú stiahnuté a fungujú bez internetu.",
  downloading: "Sťahujem mapy okolia a detail miesta…",
  lookingForMaps: "Hľadám mapy tohto miesta…",
  noMaps: "Mapy tohto miesta ešte nie sú stiahnuté.",
  browse: "Kým máš internet, priblíž si na mape svoju vodu. Čo si videl, funguje aj bez neho.",
  download: "Stiahnuť mapy podľa polohy",
  next: "Ďalej",
  skip: "Preskočiť",
  joinBoat:
    "Vypni internet a pripoj tablet (alebo telefón) na Wi-Fi loďky. Loďku zapni a nechaj ju na brehu vedľa seba.",
  restart: "Potom appku zavri a spusti znova. Po spustení sa sprievodca sám vráti na ďalší krok.",
  connected: "Loďka je pripojená.",
  notConnected: "Loďka ešte nie je pripojená.",
  exit: "Zavrieť appku",
  exitAsk: "Zavrieť appku? Bežiaci sken sa uloží.",
  exitOk: "Vypnúť",
  onMission: "Loďka je na misii. Zastav ju alebo počkaj, kým skončí, a potom appku zavri.",
  joined: "Som na Wi-Fi loďky",
  connect: "Pripoj loďku (pripojí sa sama, keď je tablet na jej Wi-Fi).",
  sonar: "Sonar loďky sa zapne sám – obraz vidíš hneď, aj keď je loďka na brehu.",
  home: "Domov je nastavený.",
  noHome:
    "Polož loďku na breh vedľa seba (do 10 m od tabletu) – domov sa nastaví sám. Alebo ho nastav v Autopilot → Viac.",
  scan: "Sken beží alebo je hotový.",
  noScan:
    "Autopilot → Mapa dna: potiahni oblasť prstom na miesto a potvrď ju pod mapou. Po skene loďka ostane stáť a ty rozhodneš, čo ďalej.",
  voice:
    "Hlasové ovládanie (beta): zapneš ho ikonou Hlas, slová nahráš v Menu. Najprv ho skús v skúšobnom režime.",
  autopilot: "Otvoriť autopilota",
  finish: "Ukončiť sprievodcu",
};
