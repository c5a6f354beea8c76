/** Texts with one wording in every edition. */

/** What the app stores and sends, in the privacy notice. */
export const dataProcessed = [
  "**Účet a jeho schválenie:** identifikátor, meno a e-mail tvojho účtu u prevádzkovateľa a stav schválenia.",
  "**Skeny, miesta, moje miesto a nastavenia:** hĺbky, sonar, GPS stopa a čas jazdy, tvoje body. Sú v zariadení; do účtu na serveri sa skopírujú šifrované len vtedy, keď ich uložíš do cloudu.",
  "**Poloha:** používa sa v zariadení na mapu, vzdialenosti a otvorenie správneho miesta. Odosiela sa len pre predpoveď počasia (Open-Meteo) a v skenoch uložených do cloudu.",
  "**Hlas:** spracúva sa len v zariadení a ako zvuk sa neukladá ani neposiela. Ukladajú sa len číselné znaky nahraných slov a záznam posledných rozpoznaní; vymažeš ich v menu v právnych informáciách.",
  "**Technické údaje:** IP adresa pri sťahovaní aplikácie, podkladových máp a aktualizácií, záznamy servera najviac 30 dní, verzia aplikácie.",
  "**Záznamy o súhlase:** čas a verzia prijatých textov a prípadné odvolanie, zapísané do účtu na serveri ako dôkaz.",
];

/** Slovak in every edition, by room. */
export const slovak = {
  app: {},
  library: {},
  map: {},
  pins: {},
  places: {},
  scan: {},
};
