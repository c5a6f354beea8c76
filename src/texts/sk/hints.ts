import type { Texts } from "..";

export const hints: Texts["hints"] = {
  again: "Znova ukázať tipy",
  scans: "Tu otvoríš svoje skeny – z účtu aj z tabletu. Súbory CSV / ZIP pridáš cez Menu.",
  autopilot: "Autopilot a ovládanie loďky – mapa, sonar a tlačidlá na jednej obrazovke.",
  palette: "Tlačidlo Farby: vyber si farby sonaru podľa ukážky.",
  voice: "Ťukni na Hlas a zapneš hlasové ovládanie (beta). Slová nahráš v Menu → Hlasové ovládanie.",
  mode: "Tu prepneš appku medzi režimom Jednoduchý a Pokročilý.",
  sonar: "Sonar pod loďkou. Ťahaj prstom = história, dva prsty = priblíženie hĺbky.",
  panel: "Toto je panel autopilota: sken oblasti, návrat, vyvážka na miesto.",
  settings: "Nastavenie sonaru: citlivosť, farby, zvuky, celkové km loďky.",
  record: "Ťukni na ▶ a začne sa nahrávať sken. Sonar beží aj bez nahrávania.",
  model: "Živý 3D model dna (len počas nahrávania). Prepínač Hĺbka / Tvrdosť mení farby.",
  area: "Mapa dna: potiahni oblasť prstom na miesto a loďka ju prejde v pásoch.",
  stop: "STOP zastaví loďku a tá ostane na mieste.",
};
