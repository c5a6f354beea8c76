import type { Texts } from "..";

export const hints: Texts["hints"] = {
  again: "Znovu ukázat tipy",
  scans: "Tady otevřeš své skeny – z účtu i z tabletu. Soubory CSV / ZIP přidáš přes Menu.",
  autopilot: "Autopilot a ovládání loďky – mapa, sonar a tlačítka na jedné obrazovce.",
  palette: "Tlačítko Barvy: vyber si barvy sonaru podle ukázky.",
  voice: "Ťukni na Hlas a zapneš hlasové ovládání (beta). Slova nahraješ v Menu → Hlasové ovládání.",
  mode: "Tady přepneš aplikaci mezi režimem Jednoduchý a Pokročilý.",
  sonar: "Sonar pod loďkou. Táhni prstem = historie, dva prsty = přiblížení hloubky.",
  panel: "Tohle je panel autopilota: sken oblasti, návrat, zavážka na místo.",
  settings: "Nastavení sonaru: citlivost, barvy, zvuky, celkové km loďky.",
  record: "Ťukni na ▶ a začne se nahrávat sken. Sonar běží i bez nahrávání.",
  model: "Živý 3D model dna (jen při nahrávání). Přepínač Hloubka / Tvrdost mění barvy.",
  area: "Mapa dna: přetáhni oblast prstem na místo a loďka ji projede v pásech.",
  stop: "STOP zastaví loďku a ta zůstane na místě.",
};
