/*
 * Holds the Slovak texts of the app's frame: start, mode, sign-in state, dialogs, and updates. The
 * update texts follow one course, from checking and downloading to ready, with `offline` and
 * `failed` as the ways it can stop. `busyAsk` is the question for a reload while the boat is
 * connected or a recording runs, and `leaveLater` refuses to leave in the same situation. Several
 * wordings are also in account.ts and dialogs.ts as separate copies, so a change here doesn't
 * reach those.
 */
import type { Texts } from "..";

/**
 * A name in quotation marks must be letter for letter the text of its control, because
 * names.test.ts looks it up among the table's texts: „Obnoviť“ in `ready` matches `refresh`, and
 * „Stiahnuť novú appku“ matches `oldGet`. „Inštalovať“ is Android's button and passes through the
 * test's own list. In `packageSteps` the line breaks are part of the text, so its lines start at
 * the margin; indenting them would put the spaces into the message.
 */
export const app: Texts["app"] = {
  leaveLater: "Teraz to nejde: loďka je pripojená alebo beží meranie a bez appky by si loďku nezastavil.",
  notStored: "V zariadení nie je miesto: zmena sa neuložila.",
  loading: "Načítavam mapu",
  loaded: "Mapa načítaná",
  mode: {
    title: "Režim appky",
    simple: "Jednoduchý",
    adv: "Pokročilý",
  },
  exportFailed: "Export sa nepodaril.",
  account: {
    logIn: "Prihlásiť sa",
    ended:
      "Tvoje prihlásenie vypršalo. Čo teraz pridáš, ostane v tomto zariadení a do účtu sa uloží, keď sa znova prihlásiš.",
    guest: "Mapu dna otvoríš až po prihlásení a schválení účtu.",
    guestNext: "Prihlás sa alebo zaregistruj a požiadaj správcu o schválenie.",
    waiting: "Tvoj účet čaká na schválenie správcom.",
    waitingNext: "Keď ti povolí prístup, budeš môcť otvárať mapy dna a ovládať loďku.",
  },
  dialogs: {
    cancel: "Zrušiť",
    close: "Zavrieť",
    save: "Uložiť",
    remove: "Zmazať",
    yes: "Áno",
    closeMessage: "Zavrieť správu",
    enterValue: "Zadaj hodnotu",
    notice: "Dôležité upozornenie",
    sure: "Naozaj?",
    confirm: "Potvrď akciu",
    understood: "Rozumiem",
  },
  partMissing: "Toto sa nepodarilo načítať. Skús to znova s internetom.",
  partOutdated: "Appka má novú verziu. Obnov ju a toto sa otvorí.",
  storesNothing: "Neuložilo sa: prehliadač nedovolí appke nič ukladať. Povolíš to v jeho nastaveniach.",
  updates: {
    lines: {
      checking: "Aktualizácia: zisťujem…",
      current: "Aktualizácia: máš najnovšiu verziu.",
      downloading: "Aktualizácia: sťahujem novú verziu…",
      ready: "Aktualizácia: nová verzia je pripravená – stlač „Obnoviť“.",
      offline:
        "Aktualizácia: bez internetu. Pripoj tablet k internetu (Wi-Fi alebo mobilné dáta) a nová verzia sa stiahne sama.",
      failed: "Aktualizácia: server je nedostupný, skúsim znova.",
    },
    noInternet:
      "Appka sa nemôže aktualizovať – pripoj tablet k internetu (Wi-Fi alebo mobilné dáta). Nová verzia sa potom stiahne sama.",
    refresh: "Obnoviť",
    refreshNew: "Nová verzia – Obnoviť",
    busyAsk:
      "Loďka je pripojená alebo beží meranie. Po obnovení sa appka načíta znova a loďku pripojí sama (misia v loďke beží ďalej, appka ju o pár sekúnd znova sleduje). Obnoviť teraz?",
    failed: "Obnovenie zlyhalo. Appku úplne zavri a otvor znova – nová verzia sa načíta pri štarte.",
    oldTitle: "Je dostupná nová verzia appky",
    oldGet: "Stiahnuť novú appku",
    oldToast: "Je dostupná nová verzia appky. Otvor Menu a ťukni na „Stiahnuť novú appku“.",
    apkTitle: "Nová verzia appky",
    apkOk: "Stiahnuť",
    copied: "Odkaz je skopírovaný. Vlož ho do prehliadača Chrome.",
    openInBrowser: "Otvor v prehliadači:",
    newApp: {
      title: "Nová appka",
      ok: "Stiahnuť appku",
      later: "Neskôr",
      text: "Diduzu Dod je teraz samostatná appka „QLM Diduzu Dod“ – spustí sa hneď aj bez internetu a sama sa aktualizuje. Stiahni ju a prihlás sa tým istým účtom.\n\nSkeny uložené len v tejto appke najprv ulož na cloud (Moje scany, tlačidlo ☁), nová appka ich nevidí.",
    },
    versionReady: "Nová verzia pripravená",
    later: "Neskôr",
    refreshing: "Obnovujem…",
    packageSteps: `1) Ťukni na „Stiahnuť“ – otvorí sa prehliadač a stiahne sa súbor appky.
2) Keď sa stiahne, ťukni na neho (v notifikácii alebo v Stiahnutých súboroch) a ťukni „Inštalovať“.
3) Ak Android pýta povolenie inštalovať z tohto zdroja, povoľ ho (stačí raz).
Prihlásenie a tvoje dáta ostanú zachované.`,
  },
};
