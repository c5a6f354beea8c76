/*
 * Contains the Czech texts of the guided tour, one entry for each part of the screen that it
 * explains. Each entry is a pair, the heading first and the explanation second, so swapping them
 * would still be two strings but show wrongly.
 */
import type { Texts } from "..";

/**
 * The explanations repeat facts from elsewhere in the app: 15 sonar palettes, the names of the
 * windows on the side rail and of the map tabs, and the path through the menu to voice control.
 * Nothing links them to those places, so a new palette or a renamed tab has to be carried over
 * here by hand.
 */
export const tour: Texts["tour"] = {
  map: [
    "Mapa dna",
    "Tady je mapa hloubek ze skenů. Posouvej ji prstem, dvěma prsty ji přiblížíš a otočíš. Ťuknutí nebo dlouhé podržení otevře nabídku (Sonar tady, Poslat loďku sem, Uložit místo…).",
  ],
  sonar: [
    "Sonar",
    "Sonar pod loďkou – vpravo stupnice hloubky a flasher. Při přehrávání jízdy se hýbe spolu s mapou.",
  ],
  colours: [
    "Barvy sonaru",
    "Tlačítko Barvy pod hodnotami sonaru: 15 palet s ukázkou. Výběr platí hned a aplikace si ho pamatuje.",
  ],
  buttons: [
    "Ovládání mapy",
    "Přiblížit, oddálit, celá mapa, celá obrazovka, bod ze souřadnic, podklad (satelit / mapa) a měření vzdálenosti.",
  ],
  rail: [
    "Ikony na boku",
    "Otevírají okna: Karty, 3D pohled, Sonar (nastavení), Skeny, Mapa (nastavení), Ryby, Místa, Hlas (hlasové ovládání). Okno přesuneš za hlavičku, ✕ ho zavře.",
  ],
  voice: [
    "Hlasové ovládání (beta)",
    "Ťuknutím zapneš a vypneš poslouchání. Slova a příkazy nastavíš v Menu → Hlasové ovládání (beta).",
  ],
  tabs: [
    "Karty mapy a přehrávání",
    "Hloubka, Reliéf, Hrany, Tvrdost, Porost, Krmná místa, Typ dna, Bahno a přehrávání jízdy. Skryješ je ikonou Karty.",
  ],
  live: ["Živé měření", "Ukáže nebo skryje panel živého měření. Zavřením se měření nezastaví."],
  autopilot: [
    "Autopilot",
    "Ovládání loďky: sken oblasti, poslání na bod, zavážky, domov, zásobníky, světla. Bez nastaveného domova loďka nevyrazí.",
  ],
  menu: ["Menu", "Volitelné funkce, Přidat skeny, jazyk, tahle prohlídka i Návod s obrázky."],
  scans: ["Moje skeny", "Skeny uložené na Veldorce a skeny z loďky v tomto zařízení."],
};
