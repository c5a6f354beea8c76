/** Texts with one wording in every edition. */

/** What the app stores and sends, in the privacy notice. */
export const dataProcessed = [
  "**Účet a jeho schválenie:** identifikátor, meno a e-mail tvojho účtu u prevádzkovateľa a stav schválenia.",
  "**Skeny, miesta, stanovisko a nastavenia:** hĺbky, sonar, GPS stopa a čas jazdy, tvoje body. Sú v zariadení. Kým si prihlásený, miesta, stanovisko a pridané skeny sa ukladajú aj do účtu na serveri a nové merania sa tam ukladajú samy, ak to nevypneš; nastavenia len vtedy, keď si to zapneš. Na disku servera nie sú šifrované.",
  "**Poloha:** používa sa v zariadení na mapu, vzdialenosti a otvorenie správneho miesta. Odosiela sa len pre predpoveď počasia (Open-Meteo), ako oblasť mapy pri sťahovaní podkladu (Esri, OpenStreetMap) a v miestach a skenoch uložených do účtu.",
  "**Hlas:** spracúva sa len v zariadení a ako zvuk sa neukladá ani neposiela. Ukladajú sa len číselné znaky nahraných slov a záznam posledných rozpoznaní; vymažeš ich v menu v právnych informáciách. Znaky slov sú aj v účte, ak si doň ukladáš nastavenia.",
  "**Technické údaje:** IP adresa pri sťahovaní aplikácie, podkladových máp a aktualizácií, záznamy servera najviac 30 dní, verzia aplikácie.",
  "**Záznamy o súhlase:** čas a verzia prijatých textov a prípadné odvolanie, zapísané do účtu na serveri ako dôkaz.",
];

/** Slovak in every edition, by room. */
export const slovak = {
  automap: {
    north: "Sever",
    link: "Spojenie",
    mark: "Označiť bod",
    changeIcon: "Zmeniť ikonku",
    hide: "Skryť",
    stopDownload: "Zastaviť sťahovanie mapy",
  },
  live: {
    // The count goes in as it is, without grouping or rounding: 1250 gives "(1250 bodov)". The
    // noun is fixed in the form that `mission.points` keeps for the larger numbers. The sentence
    // sends the user to „Moje scany“ and says that the scan is marked "simulácia", the word that
    // `library.simulated` and `places.older.simulated` hold, so a change to that label has to be
    // made in all these places.
    simulatedSaved: (points: number) =>
      `Simulovaný sken uložený v zariadení (${points} bodov) – nájdeš ho v „Moje scany“ (označený simulácia).`,
    notSaved: "⚠️ Sken sa NEPODARILO uložiť do tabletu (plná pamäť?).",
    download: "Stiahnuť sken ako súbor",
    temperature: "teplota",
    points: "bodov",
    /** Heads the menu of a ping: its bottom, and how long ago it was. */
    ping: { spot: "Bod v sonare · dno", ago: "pred" },
    columns: "stĺpcov",
    captured: "zachytených surových paketov",
  },
  mission: {
    mission: "Misia",
    /** Of a route, before its number. */
    point: "bod",
    /** After what the boat does at its target. */
    afterwards: "Potom",
    /** Home the way that the boat knows by itself. */
    straight: "klasicky",
    sendHere: "Poslať loďku sem",
    confirm: {
      area: "Skenovať oblasť",
      poly: "Skenovať oblasť",
      goto: "Poslať",
      home: "Uložiť domov",
      route: "Prejsť trasu",
      zone: "Uložiť oblasť",
      back: "Uložiť trasu späť",
    },
    deletePoint: "zmazať bod",
    deleteLast: "zmazať posledný",
    turnStripes: "otočiť pásy",
    change: "zmeniť",
    polygonHint: "Ťukni na čiaru = pribudne bod, bod potiahni prstom, ťukni naň a zmaž.",
    /** One point, two to four, more. */
    points: ["bod", "body", "bodov"],
  },
  boat: {
    sounds: "Zvuky",
    /** For an action of the remote control that has no name. */
    action: "akcia",
    nothing: "nič",
    odometer: {
      ride: "Táto jazda",
      today: "Dnes",
      on: "Zapnutá celkovo (odhad)",
      act: "V činnosti (odhad)",
      diary: "Denník jazdy",
    },
    simulator: {
      begin: "Simulácia loďky",
      end: "Ukončiť simuláciu",
      real: "reálne podmienky",
      realTip: "GPS šum a dáta v dávkach s oneskorením – ako na vode",
      loading: "Načítavam referenčný sken #38…",
      realBoat: "Najprv odpoj skutočnú loďku.",
      noPlace: "Deze ešte nemá polohu – počkaj na GPS tabletu alebo načítaj sken.",
      ended: "Simulácia ukončená.",
      failed: "Simulácia sa nepodarila načítať. Skús znova.",
    },
  },
  panel: {
    /** From where to where the big figures of the boat mode are measured. */
    inEcho: "v echu",
    from: { tablet: "od tabletu", home: "od domova" },
    depth: "hĺbka",
    toTarget: "do cieľa",
    /** Where the boat's position comes from, and how old it is. */
    telemetry: "telemetria",
    ago: "pred",
  },
  echo: {
    computed: [
      "Pri tomto skene sa sonar nenahrával",
      "obraz je dopočítaný z hĺbky (dno a jeho tvar). Ryby, porast a tvrdosť dna ukáže len sken nahratý so sonarom (nové skeny z loďky ho už majú).",
    ],
    /** From 1 m above the bottom to half a metre below it. */
    aboveBottom: ["+1,0", "+0,5", "dno", "−0,5"],
    bottom: "dno",
    secondEcho: "2. odraz",
    flasher: "flasher",
    night: "noc",
    settings: "Nastavenie sonaru",
    compression: "Kompresia",
    colours: "Farby",
    sonarColours: "Farby sonaru",
  },
  app: {
    /** The first word of a question that deletes or disconnects, and the words of one about the boat. */
    danger: /^\s*(Zmazať|Vymazať|Natrvalo|Zrušiť zdieľanie|Odpojiť)/,
    boat: /SAMA pohybovať|loďku|Loďka/,
    understood: "Rozumiem",
    delete: "Vymazať",
    signOut: "Odhlásiť sa",
    signOutAsk: "Odhlásiť sa z QLM Rize dur? Skeny uložené v tablete ostanú.",
    signOutOk: "Odhlásiť",
    versionReady: "Nová verzia pripravená",
    later: "Neskôr",
    refreshing: "Obnovujem…",
    packageSteps: `1) Ťukni na „Stiahnuť“ – otvorí sa prehliadač a stiahne sa súbor appky.
2) Keď sa stiahne, ťukni na neho (v notifikácii alebo v Stiahnutých súboroch) a ťukni „Inštalovať“.
3) Ak Android pýta povolenie inštalovať z tohto zdroja, povoľ ho (stačí raz).
Prihlásenie a tvoje dáta ostanú zachované.`,
    testMode: "Testovací režim",
    testLoading: "načítavam testovací ZIP…",
  },
  library: {
    guest: "Mapu dna otvoríš až po prihlásení a schválení účtu.",
    guestNext: "Prihlás sa alebo zaregistruj a požiadaj správcu o schválenie.",
    waiting: "Tvoj účet čaká na schválenie správcom.",
    waitingNext: "Keď ti povolí prístup, budeš môcť otvárať mapy dna a ovládať loďku.",
    approvedOnly: "Prístup len pre schválené účty",
    approvedOnlyWhy:
      "Mapu dna, sonar, 3D a autopilota môžu používať len používatelia, ktorým správca povolí prístup. Zaregistruj sa alebo sa prihlás a požiadaj správcu o schválenie.",
    register: "Zaregistrovať sa",
    waitingTitle: "Čaká sa na schválenie",
    waitingWhy: [
      "Tvoj účet",
      "ešte nemá povolený prístup k mapám dna. Keď ťa správca schváli, budeš môcť otvárať skeny a ovládať loďku.",
    ],
    load: "Načítať",
    loadingList: "Načítavam…",
    scan: "scan",
    scans: "scanov",
    recordings: "Skeny z loďky v tomto zariadení",
    simulated: "simulácia",
    saved: "☁ na cloude",
    savedTip: "Uložené v tvojom účte na Veldorke (Moje scany na Veldorke) – otvoríš ho aj na inom zariadení",
    queued: "⏳ čaká na internet",
    onlyHere: "· len v tablete",
    upload: "Na cloud",
    uploadTip: "Uložiť na cloud (do účtu na Veldorke)",
    deleteHere: "Zmazať zo zariadenia",
    account: "Moje scany na Veldorke",
    add: "Pridať scany",
    addHint: [
      "Nové skeny pridáš tlačidlom",
      '(export „Scan data" zo sonaru). Uložia sa sem automaticky a nabudúce sa otvoria rovno zo servera.',
    ],
    download: "Stiahnuť súbor do zariadenia",
    rename: "Premenovať",
    deleteThere: "Zmazať zo servera",
    sharing: {
      title: "Zdieľanie skenov",
      hint: "Skeny sú súkromné. Komu povolíš, uvidí tvoje skeny uložené na cloude (na mape s tvojím menom). Body nevidí.",
      who: "e-mail alebo číslo používateľa",
      add: "Zdieľať moje skeny",
      mine: "Moje skeny vidí:",
      nobody: "Svoje skeny zatiaľ s nikým nezdieľaš.",
      withMe: "So mnou zdieľa:",
      withMeHint: "Ich skeny uvidíš na mape pri jazere (👤 meno).",
      stop: "Zrušiť",
    },
  },
  map: {
    close: "Zavrieť",
    spot: "Miesto",
    mud: "bahno",
    slopes: ["rovina", "do 1°", "1–2°", "2–4°", "4–8°", "zlom 8°+"],
    difference: "rozdiel",
    slope: "sklon",
    language: "Jazyk / Language",
    help: {
      depth: {
        title: "Hĺbka – ako čítať",
        points: [
          "Farba je hĺbka: od žltej (plytko) cez zelenú a modrú po fialovú (najhlbšie), po pásmach 10 cm; krok mení voľba farebných pásiem.",
          "Viac farieb dostanú časté hĺbky: hrboly a jamy 10–20 cm vidno aj v plochom jazere; stupnica dáva hĺbku každej farby.",
          "Ostrov inej farby na rovine: teplejší je hrbol, studenší jama.",
          "Vrstevnice spájajú rovnaké hĺbky: každá štvrtá je hrubšia a s číslom; husté znamenajú prudký svah, riedke rovinu.",
          "Bodkovaná čiara je trasa lode: pod ňou je hĺbka nameraná, medzi trasami dopočítaná a menej presná.",
        ],
        note: "Na čo to je: nájsť plytčiny, jamy, hrany a koryto a overiť ich v ďalších kartách.",
      },
      feed: {
        title: "Krmné miesta – ako čítať",
        points: [
          "Mapa spája tri veci, ktoré má kapor rád: blízkosť hrany alebo päty svahu, tvrdé dno a žiadny porast.",
          "Červená a oranžová sú najlepšie miesta: žltá dobré, zelenkavá priemer, svetlá menej vhodné, sivá bez sonaru.",
          "Zlaté hviezdy: 5 najlepších miest, aspoň 15 m od seba; ich GPS je v zozname vedľa mapy, dá sa skopírovať alebo uložiť.",
          "Pri každom mieste je dôvod: hrana, tvrdosť a porast v percentách, 100 % je najviac na tejto mape.",
        ],
        note: "Je to odporúčanie z dát, nie istota, a platí len v rámci tohto jazera. Pred kŕmením miesto over v sonare alebo ho prejdi znova. Plytčiny do 0,5 m majú nižšie skóre.",
      },
    },
    baseMapNote:
      "Podklad (satelit alebo mapa) je len na orientáciu: snímka môže byť staršia a oproti GPS sonaru posunutá o 1–5 m. Priehľadnosť mapy dna sa mení v nastaveniach mapy.",
  },
  pins: {
    /** "pred 5 h": five hours ago. */
    ago: "pred",
    weed: "porast",
    cast: "hod",
    home: "domov",
    stays: "ostane",
    exported: "QLM miesta",
    deleteTrips: "Zmazať vývozové miesto",
    close: "Zavrieť",
    diary: {
      title: "Denník krmenia",
      keep: "Zapisovať krmenie",
      keepHint:
        "Každé vysypanie zásobníka alebo háčikov sa zapíše s časom, miestom a hĺbkou. Na mape loďky uvidíš, kde a pred koľkými hodinami sa krmilo. Ukladajú sa len posledné dve vyvážky.",
      none: "Zatiaľ žiadne záznamy.",
      clear: "Vymazať denník",
      done: "Hotovo",
      show: "Ukáž na mape",
      remove: "Zmazať tento záznam",
    },
    lake: {
      title: "Karta jazera",
      none: "Na mape nie sú žiadne skeny. Načítaj skeny jazera (Relácie alebo Moje scany).",
      area: "nameraná plocha",
      edges: "zlomy a hrany (sklon ≥ 8°)",
      water: "teplota vody",
      scans: "skenov na mape",
      depths: "Rozloženie hĺbok",
      byArea: "(podiel plochy):",
      bottom: "Typ dna",
      bySonar: "(zo sonaru):",
    },
    weather: {
      title: "Počasie",
      titleHere: "Počasie na mieste lovu",
      none: "Predpoveď sa ešte nestiahla – treba raz internet (doma alebo mobilné dáta). Potom ostane v tablete aj na vode.",
      download: "Stiahnuť teraz",
      refresh: "Obnoviť",
      pressure: "Tlak",
      in3: "za 3 h",
      pressureHint:
        "Podľa skúseností kaprárov býva najlepší záber pri stálom alebo pomaly klesajúcom tlaku pred frontom; po prudkom stúpnutí (po fronte) ryby často zoslabnú.",
      from: "z",
      food: "Potrava a teplejšia voda sa tlačia k",
      bank: "náveternému brehu",
      moon: "mesiac",
      columns: ["čas", "tlak", "vietor", "vzduch", "zrážky"],
      wind: "vietor",
      fetched: "Predpoveď Open-Meteo · stiahnutá",
      offline: "bez internetu sa používa táto.",
    },
  },
  onMap: {
    title: "Skeny na mape",
    intro:
      "Zapni alebo skry sken. Skryté skeny ostávajú uložené v tablete – číslo # je rovnaké ako v „Moje scany“.",
    none: "Na mape nie sú žiadne skeny.",
    noneNext: "Staršie nájdeš v „Moje scany“.",
    points: "bodov",
    details: "Podrobnosti o skene",
    rename: "Premenovať",
    show: "Ukáž",
    join: "Spojiť skeny…",
    showAll: "Zobraziť všetky",
    hideAll: "Skryť všetky",
    done: "Hotovo",
    joinTitle: "Spojiť skeny",
    joinIntro:
      "Zaškrtni skeny, ktoré chceš spojiť do jedného. Ostane jeden sken s číslom najstaršieho, aj so sonarom, a bude zapnutý na mape.",
    joinTicked: "Spojiť vybrané",
    back: "Späť",
    /** After the word for joining, in the page's language. */
    joinAsk: (scans: number) =>
      `${scans} skeny do jedného?\n\nOstane jeden sken s číslom najstaršieho, aj so sonarom. Kúsky, ktoré už sú na cloude, sa tam nahradia spojeným skenom.`,
    noPoints: "Sken nemá žiadne použiteľné body.",
    pointsOnMap: "Bodov na mape:",
    // Three counts of dropped points, one for each reason: GPS, spikes, and standing without
    // sonar. All are plain numbers, so the compiler doesn't notice when two are swapped; keep the
    // order. For example, 3, 12 and 40 give "GPS 3 · výkyvy 12 · státie bez sonaru 40". No total
    // is formed, and a reason without any points still shows its 0.
    dropped: (gps: number, spikes: number, idle: number) =>
      `Vyradené body: GPS ${gps} · výkyvy ${spikes} · státie bez sonaru ${idle}`,
    from: "Od:",
    to: "Do:",
    // The first number is the length in minutes, the second is how many pauses there were, not how
    // long they took. 95 and 2 give "Trvanie: 95 min · prestávky nad 30 s: 2": hours aren't split
    // off, and a fraction would be shown with all its digits, so round before the call. The limit
    // of 30 s is only words here and must agree with the code that counts the pauses.
    duration: (minutes: number, pauses: number) => `Trvanie: ${minutes} min · prestávky nad 30 s: ${pauses}`,
    depth: "Hĺbka:",
    position: "Poloha:",
    fromFirst: "km od prvého skenu",
    shown: "Zapnutý:",
    sonar: "sonar:",
    yes: "áno",
    no: "nie",
    key: "Kľúč:",
  },
  places: {
    home: "domov",
    /** For 1, for 2 to 4, and for all other numbers. */
    spots: ["bod", "body", "bodov"],
    scans: ["sken", "skeny", "skenov"],
    dialog: {
      title: "Relácie",
      intro: "Ťukni na reláciu, ktorú chceš otvoriť. Body sa na mape ukazujú len z otvorenej relácie.",
      none: "Zatiaľ žiadne relácie.",
      add: "Nová relácia",
      close: "Zavrieť",
      rename: "Premenovať",
      remove: "Zmazať reláciu",
    },
    older: {
      // The count stands in brackets behind a fixed plural, so it needs none of the three forms
      // that `scans` above keeps for a number in front of its noun: 2 and 7 both read well as
      // "staršie skeny (2)" and "staršie skeny (7)". The heading belongs with `ask` below, whose
      // answers are `showTicked`, `showAll` and `showNone`.
      heading: (scans: number) => `Na tomto mieste sú staršie skeny (${scans})`,
      ask: "Chceš si ich pozrieť na mape? Ostanú uložené v tablete – kedykoľvek ich zapneš alebo skryješ v „Skeny na mape“.",
      /** With its number. */
      title: "Sken",
      /** Without a time. */
      scan: "sken",
      simulated: "simulácia",
      showTicked: "Zobraziť vybrané",
      showAll: "Zobraziť všetky",
      showNone: "Nie – čistá mapa",
    },
    notShown: ["Niektoré skeny sa nezobrazili:", "Detaily skenu nájdeš v „Skeny na mape“ pod tlačidlom i."],
  },
  settings: {
    close: "Zavrieť",
    /** The card under the map: on its button, and over it. */
    mapControls: "Karty",
    mapControlsTitle: "Karty mapy a prehrávanie",
    more: "Viac",
    home: "Domov",
  },
  manual: {
    title: "Návod – QLM Rize dur",
    close: "Zavrieť",
    noPicture: "Obrázok sa načíta, keď bude appka raz otvorená s internetom.",
    back: "← Späť",
    next: "Ďalej →",
    done: "Hotovo",
  },
  guides: {
    back: "Späť",
    next: "Ďalej",
    end: "Koniec",
    done: "Hotovo",
  },
  scan: {
    /** For 1, and for all other numbers. */
    scans: ["scan", "scany"],
    /** With the status of an answer that gives no reason. */
    failure: "chyba",
    // The order of the two strings matters, and the compiler can't check it: first the scan that
    // the message is about, then the one that it overlaps. "#12" and "#9" give "#12 – prekrýva sa
    // v čase so skenom #9". The overlap meant is one in time, not in place. The line begins with
    // the scan's own name, without a word for scan before it, so the name passed in must be clear
    // by itself.
    shownAlready: (scan: string, other: string) => `${scan} – prekrýva sa v čase so skenom ${other}`,
    edge: "hrana",
    weed: "porast",
    readingDepths: "Čítam hĺbky…",
    unpackingSonar: "Rozbaľujem sonar…",
    // The unit is part of the text, so the size must come in megabytes, not bytes, and already
    // rounded: 12 gives "Spracúvam sonar (12 MB)…", while 12.3456 would show all its digits. It is
    // the only one of the three progress texts here that carries a figure; `readingDepths` and
    // `unpackingSonar` are fixed strings and can be shown before a size is known.
    readingSonar: (megabytes: number) => `Spracúvam sonar (${megabytes} MB)…`,
  },
  voice: {
    hello: "Ahoj",
    word: "slovo",
    done: "Hotovo",
    // The quotation marks are added here, so pass the bare name; one that brings its own would
    // show them twice. They also let the name stay in its basic form, without a Slovak ending:
    // "stop" gives Povedz „stop“. As this table is the same in every edition, the name can be in
    // another language than the words around it, and the marks keep the two apart.
    sayIt: (name: string) => `Povedz „${name}“`,
    // Built like `sayIt`, with the marks added here around a bare name: "Ahoj" gives Rozhovor:
    // „Ahoj“. The colon makes the name a label of its own, so it needs no grammatical ending
    // whatever its language. An empty name would leave an empty pair of marks, so there must be a
    // name before this is shown.
    conversation: (name: string) => `Rozhovor: „${name}“`,
    // The action opens the sentence, so it has to be worded and capitalised for that place:
    // "Domov" and 3 give "Domov za 3 s…". The short "s" serves every number, which spares the
    // forms for one, two to four and more that `mission.points` needs. The text is built anew for
    // each second that is left. It doesn't treat 0 specially and would read "za 0 s…", so the
    // caller decides when the countdown ends.
    countdown: (action: string, seconds: number) => `${action} za ${seconds} s…`,
    /** Spoken where a figure isn't known. */
    unknown: { battery: "neznáma", distance: "neznámo", range: "neznámy" },
    announcements:
      "Tablet nahlas povie, čo sa stalo. Nezávisí od hlasových príkazov. Texty si môžeš upraviť, v texte môžeš použiť {bat} (batéria loďky v %), {ctl} (batéria ovládača v %), {tab} (batéria tabletu v %), {dosah} (koľko km ešte loďka zvládne podľa batérie) a {km} (celkové km loďky).",
  },
  neural: {
    // The number stands at the end without a unit, because it counts steps and not seconds: 3
    // gives "Pripraviť sa… 3". The pace of the steps can therefore change without a new text,
    // whereas `countdown` of the voice texts prints "s" and must be given real seconds. Call it
    // again with the next number for each step; it keeps no count itself.
    ready: (steps: number) => `Pripraviť sa… ${steps}`,
    // The prompt for the moment to speak, which follows on from `ready`. The name comes last and
    // without quotation marks, unlike in `sayIt`, since the colon already sets it off: "stop"
    // gives "HOVOR TERAZ: stop". Only the fixed words are in capitals; the name keeps the letters
    // it was given, so it looks the same as elsewhere.
    speak: (name: string) => `HOVOR TERAZ: ${name}`,
    error: "Chyba",
    // Begins with a small letter and has no full stop, so that it can stand behind a colon. As the
    // reason of `notStarted` below, with the address "model.bin", it reads "Neurónové
    // rozpoznávanie sa nespustilo: nepodarilo sa načítať model.bin". The address is shown whole,
    // not shortened, which tells the user or a helper exactly what failed to load.
    notLoaded: (address: string) => `nepodarilo sa načítať ${address}`,
    // The reason is put behind the colon as it comes, without a full stop, so it should be a
    // phrase that can end the sentence, as `notLoaded` is. It must already be a string: take the
    // message out of a caught error first. An empty reason isn't caught here and would leave the
    // line ending in its colon, so give some text in every case, such as `error` above.
    notStarted: (reason: string) => `Neurónové rozpoznávanie sa nespustilo: ${reason}`,
  },
};
