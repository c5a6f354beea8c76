import type { LegalSection, Texts } from "..";

const terms: LegalSection[] = [
  [
    "1. Aplikácia a jej prevádzkovateľ",
    "QLM Rize dur prevádzkuje **Veldorka** ({contact}). Údaje prevádzkovateľa a úplné podmienky sú na {site}.",
    "Aplikácia zobrazuje a vyhodnocuje skeny sonaru zavážacích lodiek, pomáha ovládať loďku a ukladá tvoje miesta a nastavenia.",
  ],
  [
    "2. Prístup a účet",
    "Mapu dna a ovládanie loďky môžu používať len účty schválené správcom. Ten môže prístup kedykoľvek obmedziť alebo odobrať.",
    "Za bezpečnosť svojho prihlásenia zodpovedáš ty. Musíš mať aspoň 16 rokov; mladší potrebujú súhlas zákonného zástupcu.",
  ],
  [
    "3. Bezpečné používanie a ovládanie loďky",
    [
      "**Loďku ovládaš na vlastnú zodpovednosť.** Fyzický ovládač maj vždy poruke: má prednosť pred aplikáciou.",
      "Neposielaj loďku k ľuďom, zvieratám ani plavidlám, ani do zakázaných oblastí. Platia rybárske, plavebné a miestne predpisy.",
      "Aplikácia nie je navigačné ani záchranné zariadenie. Hĺbky a mapy sú odhady z nameraných údajov.",
      "Dosah, batéria, GPS aj spojenie môžu zlyhať.",
    ],
  ],
  [
    "4. Funkcie v teste (beta)",
    "Funkcie označené (beta), napríklad ovládanie hlasom, sú pokusné a môžu zlyhať alebo reagovať nesprávne. Hlas najprv používaj v skúšobnom režime; ostrý režim zapínaš na vlastné riziko.",
    "Odpočítavanie ani príkaz na zastavenie nenahrádzajú tvoju pozornosť ani ovládač.",
  ],
  [
    "5. Výsledky a zodpovednosť",
    "Hĺbky, tvrdosť a typ dna, hrúbka bahna, ryby, prekážky, kŕmne miesta a údaje o čase a batérii sú odhady, nie záruky. Aplikácia je bez záruky výsledkov.",
    "Zodpovednosť prevádzkovateľa je obmedzená v rozsahu, ktorý dovoľuje zákon. Práva spotrebiteľa a zodpovednosť za úmysel a hrubú nedbanlivosť tým nie sú dotknuté.",
  ],
  [
    "6. Tvoj obsah a pravidlá používania",
    "Skeny, miesta a nastavenia sú tvoje. Ukladáš ich do svojho účtu a zdieľaš len s tými, ktorých si vyberieš.",
    "Zakázané je obchádzať prístup, rušiť prevádzku, kopírovať aplikáciu a používať ju protiprávne.",
  ],
  [
    "7. Duševné vlastníctvo a tretie strany",
    "Aplikácia a jej texty sú chráneným vlastníctvom prevádzkovateľa. Podkladové mapy sú od Esri a OpenStreetMap podľa ich podmienok; knižnice v aplikácii sa používajú podľa svojich licencií.",
    "Aplikácia je nezávislá a nie je výrobkom výrobcu zariadení, s ktorými pracuje.",
  ],
  [
    "8. Zmeny a ukončenie",
    "Podmienky sa môžu zmeniť; zmenenú verziu ti ukážeme a treba ju znova prijať. Súhlas môžeš odvolať v menu v položke „Právne informácie“; aplikácia sa potom nedá používať. Prevádzkovateľ môže aplikáciu obmedziť alebo vypnúť.",
  ],
  [
    "9. Rozhodné právo",
    "Platí právo Slovenskej republiky. Spotrebiteľ sa môže obrátiť na národný orgán alternatívneho riešenia sporov.",
  ],
];

/** What the app stores and sends. */
const dataProcessed = [
  "**Účet a jeho schválenie:** identifikátor, meno a e-mail tvojho účtu u prevádzkovateľa a stav schválenia.",
  "**Skeny, miesta, stanovisko a nastavenia:** hĺbky, sonar, GPS stopa a čas jazdy, tvoje body. Sú v zariadení. Kým si prihlásený, miesta, stanovisko a pridané skeny sa ukladajú aj do účtu na serveri a nové merania sa tam ukladajú samy, ak to nevypneš; nastavenia len vtedy, keď si to zapneš. Na disku servera nie sú šifrované.",
  "**Poloha:** používa sa v zariadení na mapu, vzdialenosti a otvorenie správneho miesta. Odosiela sa len pre predpoveď počasia (Open-Meteo), ako oblasť mapy pri sťahovaní podkladu (Esri, OpenStreetMap) a v miestach a skenoch uložených do účtu.",
  "**Hlas:** spracúva sa len v zariadení a ako zvuk sa neukladá ani neposiela. Ukladajú sa len číselné znaky nahraných slov a záznam posledných rozpoznaní; vymažeš ich v menu v právnych informáciách. Znaky slov sú aj v účte, ak si doň ukladáš nastavenia.",
  "**Technické údaje:** IP adresa pri sťahovaní aplikácie, podkladových máp a aktualizácií, záznamy servera najviac 30 dní, verzia aplikácie.",
  "**Záznamy o súhlase:** čas a verzia prijatých textov a prípadné odvolanie, zapísané do účtu na serveri ako dôkaz.",
];

const privacy: LegalSection[] = [
  [
    "1. Prevádzkovateľ údajov",
    "Veldorka ({contact}). Na žiadosti o osobných údajoch odpovedáme do 30 dní. Úplné oznámenie je na {site}.",
  ],
  ["2. Spracúvané údaje", dataProcessed],
  [
    "3. Účel a právny základ",
    [
      "Plnenie zmluvy, článok 6 ods. 1 písm. b) GDPR: aplikácia, účet a jeho funkcie.",
      "Oprávnený záujem, písm. f): bezpečnosť služby.",
      "Súhlas, písm. a): mikrofón a zdieľanie skenov. Môžeš ho kedykoľvek odvolať.",
    ],
    "Žiadna reklama, žiadne profilovanie, žiadna analytika iných firiem.",
  ],
  [
    "4. Príjemcovia",
    "Esri a OpenStreetMap (IP adresa a oblasť mapy), Open-Meteo (súradnice) a hosting prevádzkovateľa. Údaje nepredávame ani nezverejňujeme.",
  ],
  [
    "5. Doba uchovávania",
    "V zariadení, kým údaje nevymažeš alebo aplikáciu neodinštaluješ. Na serveri, kým ich nevymažeš alebo nezrušíš účet. Záznamy servera najviac 30 dní.",
  ],
  [
    "6. Tvoje práva",
    "Prístup, oprava, vymazanie, obmedzenie, prenosnosť, námietka a odvolanie súhlasu: napíš na {contact}. Sťažnosť môžeš podať na Úrad na ochranu osobných údajov SR.",
  ],
  [
    "7. Bezpečnosť a údaje v zariadení",
    "Tvoje skeny nie sú na disku servera šifrované. Server ich dá len tebe a tým, s ktorými ich zdieľaš.",
    "Skeny, miesta a nastavenia sú v úložisku aplikácie v zariadení. Kým si prihlásený, tvoje miesta, stanovisko a pridané skeny sa ukladajú aj do účtu a nové merania sa tam ukladajú samy, ak to v „Moje scany“ nevypneš. Nastavenia sa tam ukladajú, len keď zapneš „Nastavenia v účte“.",
    "Vymažeš ich v aplikácii alebo vymazaním údajov aplikácie v Androide. Aplikácia nie je určená osobám mladším ako 16 rokov.",
  ],
];

export const start: Texts["start"] = {
  signOutLater:
    "Teraz sa nedá odhlásiť: loďka je pripojená alebo beží meranie a bez internetu by si sa už neprihlásil.",
  autopilot: "Autopilot",
  testMode: "Testovací režim",
  testLoading: "načítavam testovací ZIP…",
  signOut: "Odhlásiť sa",
  signOutAsk: "Odhlásiť sa z QLM Rize dur? Skeny uložené v tablete ostanú.",
  signOutUnsent:
    "V tvojom účte ešte nie je všetko. Zvyšok ostane v tomto zariadení a odošle sa, keď sa tu znova prihlásiš.",
  signOutOk: "Odhlásiť",
  menu: "Menu",
  legal: {
    title: "Právne informácie",
    terms: "Podmienky používania",
    privacy: "Ochrana súkromia (GDPR)",
    sections: { terms, privacy },
    gate: {
      changed: "Podmienky sa zmenili. Prečítaj si ich a znova s nimi súhlas.",
      first:
        "Pred používaním aplikácie si prečítaj Podmienky používania a Ochranu súkromia a súhlas s nimi. Bez súhlasu sa aplikácia nedá používať.",
      checks: [
        "Podmienky používania som si prečítal a súhlasím s nimi.",
        "Ochranu súkromia som si prečítal a beriem ju na vedomie.",
        "Rozumiem, že loďku ovládam na vlastnú zodpovednosť a fyzický ovládač musím mať vždy poruke.",
      ],
      accept: "Súhlasím a pokračovať",
      decline: "Nesúhlasím",
      declined: "Bez súhlasu sa aplikácia nedá používať.",
      again: "Prečítať znova",
      exit: "Zavrieť aplikáciu",
    },
    open: "Podmienky a súkromie",
    given: "Súhlas daný:",
    withdraw: "Odvolať súhlas",
    withdrawAsk: "Odvolať súhlas? Aplikácia sa načíta znova a bez nového súhlasu sa nedá používať.",
    alsoData:
      "Vymazať aj všetky údaje v tomto zariadení (skeny, miesta, nastavenia)? Skeny na serveri a zálohy v priečinku Download/QLM-zaloha ostanú.",
    deleteToo: "Vymazať aj údaje",
    keepData: "Údaje ponechať",
    voice: "Vymazať hlasové údaje",
    voiceAsk: "Vymazať nahrané hlasové slová a záznam rozpoznávania?",
    voiceDone: "Hlasové údaje sú vymazané.",
    voiceHereOnly:
      "Hlasové údaje sú v tomto zariadení vymazané. V účte ostala kópia: vymaž ich znova, keď budeš mať internet.",
    everything: "Vymazať všetky údaje v zariadení",
    everythingAsk:
      "Vymazať všetky údaje v tomto zariadení (skeny, miesta, nastavenia) a odvolať súhlas? Skeny na serveri a zálohy v priečinku Download/QLM-zaloha ostanú. Nedá sa to vrátiť.",
    erase: "Vymazať",
  },
};
