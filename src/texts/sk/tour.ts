/*
 * Slovak wording for a guided tour of the screen. Each key stands for one stop and holds two
 * strings, the heading first and the explanation second. The explanations describe controls,
 * gestures and menu paths in prose, so they have to change along with the controls.
 */
import type { Texts } from "..";

/**
 * Both halves of a stop are strings, so swapping them may pass type checking and show only on
 * screen. Facts written into the sentences aren't computed either: the 15 palettes under `colours`
 * and the list of windows under `rail` stay as typed here when the app gains another one.
 */
export const tour: Texts["tour"] = {
  map: [
    "Mapa dna",
    "Tu je mapa hĺbok zo skenov. Posúvaj ju prstom, dvoma prstami ju priblížiš a otočíš. Ťuknutie alebo dlhé podržanie otvorí ponuku (Sonar tu, Poslať loďku sem, Uložiť miesto…).",
  ],
  sonar: [
    "Sonar",
    "Sonar pod loďkou – vpravo stupnica hĺbky a flasher. Pri prehrávaní jazdy sa hýbe spolu s mapou.",
  ],
  colours: [
    "Farby sonaru",
    "Tlačidlo Farby pod hodnotami sonaru: 15 paliet s ukážkou. Výber platí hneď a appka si ho pamätá.",
  ],
  buttons: [
    "Ovládanie mapy",
    "Priblížiť, oddialiť, celá mapa, celá obrazovka, bod zo súradníc, podklad (satelit / mapa) a meranie vzdialenosti.",
  ],
  rail: [
    "Ikony na boku",
    "Otvárajú okná: Karty, 3D pohľad, Sonar (nastavenie), Skeny, Mapa (nastavenie), Ryby, Miesta, Hlas (hlasové ovládanie). Okno presunieš za hlavičku, ✕ ho zavrie.",
  ],
  voice: [
    "Hlasové ovládanie (beta)",
    "Ťuknutím zapneš a vypneš počúvanie. Slová a príkazy nastavíš v Menu → Hlasové ovládanie (beta).",
  ],
  tabs: [
    "Karty mapy a prehrávanie",
    "Hĺbka, Reliéf, Hrany, Tvrdosť, Porast, Krmné miesta, Typ dna, Bahno a prehrávanie jazdy. Skryješ ich ikonou Karty.",
  ],
  live: ["Živé meranie", "Ukáže alebo skryje panel živého merania. Zavretím sa meranie nezastaví."],
  autopilot: [
    "Autopilot",
    "Ovládanie loďky: sken oblasti, poslanie na bod, vyvážky, domov, zásobníky, svetlá. Bez nastaveného domova loďka nevyrazí.",
  ],
  menu: ["Menu", "Voliteľné funkcie, Pridať scany, jazyk, táto prehliadka aj Návod s obrázkami."],
  scans: ["Moje scany", "Skeny uložené na Veldorke a skeny z loďky v tomto zariadení."],
};
