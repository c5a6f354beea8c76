/*
 * Supplies the German one-line tips that explain parts of the screen to a new user. The object
 * holds plain strings with no values to fill in, so a caller picks a tip by its key and can show
 * it as it stands.
 */
import type { Texts } from "..";

/**
 * The typographic quotes around „Farben“ are ordinary characters and do not end the string. Names
 * such as Menü → Sprachsteuerung refer to labels elsewhere, so renaming those means changing the
 * tip.
 */
export const hints: Texts["hints"] = {
  again: "Tipps wieder zeigen",
  scans:
    "Hier öffnest du deine Scans – aus dem Konto und vom Tablet. CSV- und ZIP-Dateien fügst du im Menü hinzu.",
  autopilot: "Autopilot und Bootssteuerung – Karte, Sonar und Knöpfe auf einem Bildschirm.",
  palette: "Unter „Farben“ wählst du die Sonarfarben nach einem Muster.",
  voice:
    "Tippe auf Stimme, um die Sprachsteuerung (Beta) einzuschalten. Die Wörter nimmst du unter Menü → Sprachsteuerung auf.",
  mode: "Hier wechselst du zwischen einfachem und erweitertem Modus.",
  sonar: "Das Sonar unter dem Boot. Mit einem Finger ziehen = Verlauf, mit zweien = Tiefe vergrößern.",
  panel: "Das ist der Autopilot: Fläche scannen, Heimkehr, Futter zum Platz bringen.",
  settings: "Sonareinstellungen: Empfindlichkeit, Farben, Töne, gefahrene km des Bootes.",
  record: "Tippe auf ▶, um einen Scan aufzunehmen. Das Sonar läuft auch ohne Aufnahme.",
  model:
    "Ein 3D-Modell des Bodens, live (nur während der Aufnahme). Der Schalter Tiefe / Härte ändert die Farben.",
  area: "Bodenkarte: Zieh die Fläche mit dem Finger an ihren Platz. Wenn du bestätigst, fährt das Boot sie in Bahnen ab.",
  stop: "STOP hält das Boot sofort an. Es bleibt, wo es ist.",
};
