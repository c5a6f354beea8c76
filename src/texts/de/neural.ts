/*
 * Supplies the German wording for training and using the word recogniser, as one object read by
 * key. Fixed labels are plain strings, while progress and results are small functions that put the
 * caller's values into a sentence. The type import is erased on compiling, so this module loads
 * nothing at run time.
 */
import type { Texts } from "..";

/**
 * Several sentences quote other labels of this object: about repeats the text of use, trainFirst
 * that of train, and noiseFirst that of recordNoise. Change such a pair together, or the
 * instruction names a button the user cannot find. The percentages in looser, standard and
 * stricter are plain text, so editing them changes no threshold.
 */
export const neural: Texts["neural"] = {
  title: "Neuronale Erkennung (Beta)",
  about:
    "Ein fertiges Modell lernt deine Wörter und die Stille oder das Rauschen am Wasser – es verträgt Wind und Abstand besser. So geht es: 1) jedes Wort 10× aufnehmen, 2) das Rauschen am Wasser aufnehmen, 3) Trainieren, 4) „Neuronale Erkennung verwenden“ einschalten.",
  noCommands: "Füge zuerst oben einen Befehl hinzu und benenne ihn.",
  noName: "(ohne Namen)",
  recordings: "Aufnahmen",
  record: "10× aufnehmen",
  noise: "Rauschen / Stille am Wasser",
  recordNoise: "Rauschen aufnehmen",
  noiseName: "Rauschen und Stille",
  command: "Befehl",
  train: "Trainieren",
  trained: "Das Modell ist trainiert.",
  untrained: "Das Modell ist noch nicht trainiert.",
  use: "Neuronale Erkennung verwenden",
  learn: "Selbstlernen (sicher Erkanntes wird als weiteres Beispiel gespeichert)",
  sensitivity: "Empfindlichkeit",
  looser: "Lockerer (65 %)",
  standard: "Standard (80 %)",
  stricter: "Strenger (90 %)",
  trainFirst: "Trainiere zuerst das Modell (Knopf „Trainieren“).",
  wait: "Warte… Stille / Umgebungsgeräusch",
  quiet: "Jetzt still sein (oder Wind / Wasser / Rauschen wirken lassen)",
  wordFirst: "Nimm zuerst mindestens ein Wort auf (10×).",
  noiseFirst:
    "Nimm auch Stille / Rauschen auf (Knopf „Rauschen aufnehmen“), damit das Modell Wind und Wasser unterscheiden lernt.",
  // Both numbers are printed as given: training(3, 20) yields "Training… 3 / 20". A counter that
  // starts at zero would show 0 first and stop one short of the total.
  training: (epoch, epochs) => `Training… ${epoch} / ${epochs}`,
  // The seconds are not rounded here, so 12.345 would appear as "12.345 s", with a point instead
  // of the German decimal comma.
  done: (seconds) => `Fertig – das Modell ist trainiert (${seconds} s).`,
  // The percent sign is part of the text, so pass 87 and not 0.87: heard("links", 87) gives
  // "Neuronal: „links“ (87 %)".
  heard: (name, percent) => `Neuronal: „${name}“ (${percent} %)`,
};
