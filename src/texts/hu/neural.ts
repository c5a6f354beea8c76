/*
 * Holds the Hungarian wording for recording samples, training the neural model and recognising
 * spoken words. Most entries are fixed strings; three functions put training progress, training
 * time and a recognised word into a line.
 */
import type { Texts } from "..";

/**
 * Some sentences quote other entries: about names use, trainFirst names train and noiseFirst names
 * recordNoise. Renaming a button means changing those sentences too.
 */
export const neural: Texts["neural"] = {
  title: "Neurális felismerés (béta)",
  about:
    "Egy kész modell megtanulja a szavaidat és a vízparti csendet vagy zajt – jobban bírja a szelet és a távolságot. Lépések: 1) vedd fel minden szót 10×, 2) vedd fel a vízparti zajt, 3) Tanítás, 4) kapcsold be a „Neurális felismerés használata” kapcsolót.",
  noCommands: "Előbb adj hozzá fent egy parancsot, és nevezd el.",
  noName: "(névtelen)",
  recordings: "felvétel",
  record: "Felvétel 10×",
  noise: "Zaj / csend a víznél",
  recordNoise: "Zaj felvétele",
  noiseName: "Zaj és csend",
  command: "parancs",
  train: "Tanítás",
  trained: "A modell be van tanítva.",
  untrained: "A modell még nincs betanítva.",
  use: "Neurális felismerés használata",
  learn: "Öntanulás (a biztos felismerés újabb mintaként mentődik)",
  sensitivity: "Érzékenység",
  looser: "Lazább (65 %)",
  standard: "Normál (80 %)",
  stricter: "Szigorúbb (90 %)",
  trainFirst: "Előbb tanítsd be a modellt (Tanítás gomb).",
  wait: "Várj… csend / környezeti zaj",
  quiet: "Most maradj csendben (vagy hagyd a szelet / vizet / zajt)",
  wordFirst: "Előbb vegyél fel legalább egy szót (10×).",
  noiseFirst:
    "Vedd fel a csendet / zajt is („Zaj felvétele” gomb), hogy a modell megkülönböztesse a szelet és a vizet.",
  // Both numbers are printed as passed: 3 and 40 give "Tanítás… 3 / 40".
  training: (epoch, epochs) => `Tanítás… ${epoch} / ${epochs}`,
  done: (seconds) => `Kész – a modell be van tanítva (${seconds} s).`,
  // Adds the sign without scaling, so pass 87 and not 0.87.
  heard: (name, percent) => `Neurális: „${name}” (${percent} %)`,
};
