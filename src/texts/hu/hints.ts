/*
 * Holds short Hungarian tips that explain single controls and screens, from opening recordings to
 * stopping the boat. Each is a complete text that can be shown without the others.
 */
import type { Texts } from "..";

/**
 * The tips describe gestures and name buttons and menu paths in words, such as ▶, STOP or "Menü →
 * Hangvezérlés". When a control is renamed or moved, its tip has to be edited by hand.
 */
export const hints: Texts["hints"] = {
  again: "Tippek újra",
  scans: "Itt nyitod meg a felvételeidet – a fiókodból és a tabletről. CSV / ZIP fájlt a Menüben adsz hozzá.",
  autopilot: "Robotpilóta és hajóvezérlés – térkép, szonár és gombok egy képernyőn.",
  palette: "A Színek gomb: válassz szonárszíneket minta alapján.",
  voice:
    "Koppints a Hang gombra, és bekapcsol a hangvezérlés (béta). A szavakat itt veszed fel: Menü → Hangvezérlés.",
  mode: "Itt váltasz az app egyszerű és haladó módja között.",
  sonar: "Szonár a hajó alatt. Egy ujjal húzva = előzmények, két ujjal = mélység nagyítása.",
  panel: "Ez a robotpilóta panelje: terület szkennelése, hazatérés, behordás egy helyre.",
  settings: "Szonárbeállítások: érzékenység, színek, hangok, a hajó összes megtett útja.",
  record: "Koppints a ▶ gombra a felvétel indításához. A szonár felvétel nélkül is megy.",
  model: "Élő 3D modell a mederről (csak felvétel közben). A Mélység / Keménység kapcsoló váltja a színeket.",
  area: "Fenéktérkép: húzd a területet ujjal a helyére, és a hajó sávokban bejárja.",
  stop: "A STOP megállítja a hajót, és a hajó a helyén marad.",
};
