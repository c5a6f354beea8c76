/*
 * Holds the Czech wording for the app's frame: loading, storing, dialogs, sign-in hints and
 * updates. It is data without logic, grouped by where it is used, and `Texts["app"]` fixes the
 * keys and their nesting. Some texts quote the label of a button that is defined beside them, so
 * the two have to change together.
 */
import type { Texts } from "..";

/**
 * The lines under `account` repeat those of the same keys in the account texts word for word, so a
 * new wording belongs in both. `updates.lines.ready` quotes the label `refresh`, `oldToast` quotes
 * `oldGet`, and `packageSteps` quotes `apkOk`; a renamed button would otherwise send the user
 * looking for one that isn't there. `packageSteps` is a template literal whose line breaks are
 * part of the text: its lines start at the margin because any indentation would become part of it,
 * too.
 */
export const app: Texts["app"] = {
  leaveLater: "Teď to nejde: loďka je připojená nebo běží měření a bez aplikace bys loďku nezastavil.",
  notStored: "V zařízení není místo: změna se neuložila.",
  loading: "Načítám mapu",
  loaded: "Mapa načtena",
  mode: {
    title: "Režim aplikace",
    simple: "Jednoduchý",
    adv: "Pokročilý",
  },
  exportFailed: "Export se nepodařil.",
  account: {
    logIn: "Přihlásit se",
    ended:
      "Tvoje přihlášení vypršelo. Co teď přidáš, zůstane v tomto zařízení a do účtu se uloží, až se znovu přihlásíš.",
    guest: "Mapu dna otevřeš až po přihlášení a schválení účtu.",
    guestNext: "Přihlas se nebo se zaregistruj a požádej správce o schválení.",
    waiting: "Tvůj účet čeká na schválení správcem.",
    waitingNext: "Až ti povolí přístup, otevřeš mapy dna a můžeš ovládat loďku.",
  },
  dialogs: {
    cancel: "Zrušit",
    close: "Zavřít",
    save: "Uložit",
    remove: "Smazat",
    yes: "Ano",
    closeMessage: "Zavřít zprávu",
    enterValue: "Zadej hodnotu",
    notice: "Důležité upozornění",
    sure: "Opravdu?",
    confirm: "Potvrď akci",
    understood: "Rozumím",
  },
  partMissing: "Tohle se nepodařilo načíst. Zkus to znovu s internetem.",
  partOutdated: "Aplikace má novou verzi. Obnov ji a tohle se otevře.",
  storesNothing: "Neuložilo se: prohlížeč nedovolí aplikaci nic ukládat. Povolíš to v jeho nastavení.",
  updates: {
    lines: {
      checking: "Aktualizace: zjišťuji…",
      current: "Aktualizace: máš nejnovější verzi.",
      downloading: "Aktualizace: stahuji novou verzi…",
      ready: "Aktualizace: nová verze je připravena – stiskni „Obnovit“.",
      offline:
        "Aktualizace: bez internetu. Připoj tablet k internetu (Wi-Fi nebo mobilní data) a nová verze se stáhne sama.",
      failed: "Aktualizace: server je nedostupný, zkusím znovu.",
    },
    noInternet:
      "Aplikace se nemůže aktualizovat – připoj tablet k internetu (Wi-Fi nebo mobilní data). Nová verze se pak stáhne sama.",
    refresh: "Obnovit",
    refreshNew: "Nová verze – Obnovit",
    busyAsk:
      "Loďka je připojená nebo běží měření. Po obnovení se aplikace načte znovu a loďku připojí sama (mise v loďce běží dál, aplikace ji za pár sekund znovu sleduje). Obnovit teď?",
    failed: "Obnovení selhalo. Aplikaci úplně zavři a otevři znovu – nová verze se načte při startu.",
    oldTitle: "Je dostupná nová verze aplikace",
    oldGet: "Stáhnout novou aplikaci",
    oldToast: "Je dostupná nová verze aplikace. Otevři Menu a ťukni na „Stáhnout novou aplikaci“.",
    apkTitle: "Nová verze aplikace",
    apkOk: "Stáhnout",
    copied: "Odkaz je zkopírovaný. Vlož ho do prohlížeče Chrome.",
    openInBrowser: "Otevři v prohlížeči:",
    newApp: {
      title: "Nová aplikace",
      ok: "Stáhnout aplikaci",
      later: "Později",
      text: "Diduzu Dod je teď samostatná aplikace „QLM Diduzu Dod“ – spustí se hned i bez internetu a sama se aktualizuje. Stáhni ji a přihlas se stejným účtem.\n\nSkeny uložené jen v této aplikaci nejdřív nahraj do cloudu (Moje skeny, tlačítko ☁), nová aplikace je nevidí.",
    },
    versionReady: "Nová verze je připravená",
    later: "Později",
    refreshing: "Obnovuji…",
    packageSteps: `1) Ťukni na „Stáhnout“: otevře se prohlížeč a stáhne soubor aplikace.
2) Až se stáhne, ťukni na něj (v oznámení nebo mezi staženými soubory) a potvrď instalaci.
3) Když se Android zeptá, jestli smí instalovat z tohoto zdroje, povol to (stačí jednou).
Zůstaneš přihlášený a o data nepřijdeš.`,
  },
};
