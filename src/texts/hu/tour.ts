/*
 * Holds the Hungarian steps of the guided tour, one entry for each part of the screen it explains.
 * Each entry is a pair, title first and explanation second, so swapping the two would put the long
 * text in the heading's place.
 */
import type { Texts } from "..";

/**
 * The explanations describe the interface in detail, so they age with it: colours speaks of 15
 * palettes, rail lists the icons in the side bar, and voice gives the menu path to the commands.
 * Adding a palette or renaming an icon calls for an edit here. The autopilot text also states a
 * condition, that the boat does not set off without a home point.
 */
export const tour: Texts["tour"] = {
  map: [
    "Fenéktérkép",
    "Ez a felvételekből készült mélységtérkép. Egy ujjal húzod, két ujjal nagyítod és forgatod. Koppintásra vagy hosszú nyomásra menü nyílik (Hajó küldése ide, Szonár itt, Hely mentése…).",
  ],
  sonar: [
    "Szonár",
    "Szonár a hajó alatt – jobbra a mélységskála és a flasher. Lejátszáskor a térképpel együtt mozog.",
  ],
  colours: [
    "Szonárszínek",
    "A Színek gomb a szonár értékei alatt: 15 paletta mintával. A választás azonnal érvényes, és megmarad.",
  ],
  buttons: [
    "Térképgombok",
    "Nagyítás, kicsinyítés, teljes térkép, teljes képernyő, pont koordinátából, alaptérkép (műhold / térkép) és távolságmérés.",
  ],
  rail: [
    "Ikonok az oldalon",
    "Ablakokat nyitnak: Nézetek, 3D, Szonár (beállítások), Felvételek, Térkép (beállítások), Halak, Helyek, Hang (hangvezérlés). Az ablakot a fejlécénél húzod arrébb, a ✕ bezárja.",
  ],
  voice: [
    "Hangvezérlés (béta)",
    "Koppintással kapcsolod be és ki a figyelést. A szavakat és parancsokat itt állítod be: Menü → Hangvezérlés (béta).",
  ],
  tabs: [
    "Térképnézetek és lejátszás",
    "Mélység, domborzat, törések, keménység, növényzet, etetőhelyek, aljzattípus, iszap és lejátszás. A Nézetek ikon elrejti.",
  ],
  live: [
    "Élő felmérés",
    "Megmutatja vagy elrejti az élő felmérés paneljét. Bezáráskor a felmérés fut tovább.",
  ],
  autopilot: [
    "Robotpilóta",
    "Hajóvezérlés: terület szkennelése, küldés egy pontra, behordás, otthon, tartályok, lámpák. Beállított otthon nélkül a hajó nem indul el.",
  ],
  menu: ["Menü", "Választható funkciók, Felvételek hozzáadása, nyelv, ez a bemutató és a képes Útmutató."],
  scans: ["Felvételeim", "A Veldorkán tárolt felvételek és a hajóról jött felvételek ezen az eszközön."],
};
