/*
 * Carries the Hungarian wording that belongs to the app as a whole: its simple and advanced mode,
 * sign-in state, shared dialog buttons, loading and storage failures, and the update process.
 * Everything here is a fixed string, grouped in nested objects, so a caller picks an entry by its
 * path and has nothing to fill in. The update group is the largest, with status lines, questions
 * asked before a reload, and steps for installing a package by hand.
 */
import type { Texts } from "..";

/**
 * Some sentences quote a button by its label, so the two must change together: lines.ready names
 * updates.refresh, oldToast names oldGet, and packageSteps names apkOk. The line breaks in
 * packageSteps are part of the text, because a template literal keeps them; indenting its later
 * lines to match the code would put those spaces in the message. In newApp.text the paragraph
 * break is written as two newline escapes instead. The status lines share the same opening word,
 * so each can be shown alone and still say what it is about.
 */
export const app: Texts["app"] = {
  leaveLater:
    "Most nem lehet: a hajó csatlakoztatva van, vagy felvétel készül, és az app nélkül nem tudnád megállítani a hajót.",
  notStored: "Nincs hely az eszközön: a változás nincs elmentve.",
  loading: "Térkép betöltése",
  loaded: "Térkép betöltve",
  mode: {
    title: "App módja",
    simple: "Egyszerű",
    adv: "Haladó",
  },
  exportFailed: "Az exportálás nem sikerült.",
  account: {
    logIn: "Bejelentkezés",
    ended:
      "A bejelentkezésed lejárt. Amit most hozzáadsz, ezen az eszközön marad, és a fiókodba kerül, amint újra bejelentkezel.",
    guest: "A fenéktérkép akkor nyílik meg, ha bejelentkeztél, és a fiókodat jóváhagyták.",
    guestNext: "Jelentkezz be vagy regisztrálj, aztán kérj jóváhagyást az adminisztrátortól.",
    waiting: "A fiókod az adminisztrátor jóváhagyására vár.",
    waitingNext: "Ha megkaptad a hozzáférést, megnyithatod a fenéktérképeket, és irányíthatod a hajót.",
  },
  dialogs: {
    cancel: "Mégse",
    close: "Bezárás",
    save: "Mentés",
    remove: "Törlés",
    yes: "Igen",
    closeMessage: "Üzenet bezárása",
    enterValue: "Adj meg egy értéket",
    notice: "Fontos értesítés",
    sure: "Biztosan?",
    confirm: "Művelet megerősítése",
    understood: "Értem",
  },
  partMissing: "Ezt nem sikerült betölteni. Próbáld újra internettel.",
  partOutdated: "Az appnak új verziója van. Frissítsd, és ez is megnyílik.",
  storesNothing:
    "Nincs elmentve: a böngésző nem engedi, hogy az app bármit tároljon. A böngésző beállításaiban engedélyezheted.",
  updates: {
    lines: {
      checking: "Frissítés: ellenőrzés…",
      current: "Frissítés: a legújabb verziót használod.",
      downloading: "Frissítés: új verzió letöltése…",
      ready: "Frissítés: új verzió áll készen – nyomd meg a „Frissítés” gombot.",
      offline:
        "Frissítés: nincs internet. Csatlakoztasd a tabletet (Wi-Fi vagy mobilnet), és az új verzió magától letöltődik.",
      failed: "Frissítés: a szerver nem elérhető, újra megpróbálom.",
    },
    noInternet:
      "Az app nem tud frissülni – csatlakoztasd a tabletet az internethez (Wi-Fi vagy mobilnet). Utána az új verzió magától letöltődik.",
    refresh: "Frissítés",
    refreshNew: "Új verzió – Frissítés",
    busyAsk:
      "A hajó csatlakoztatva van, vagy felvétel készül. Frissítés után az app újratöltődik, és magától újracsatlakozik (a hajó küldetése fut tovább, az app pár másodperc múlva újra követi). Frissíted most?",
    failed:
      "A frissítés nem sikerült. Zárd be teljesen az appot, és nyisd meg újra – induláskor az új verzió töltődik be.",
    oldTitle: "Elérhető az app új verziója",
    oldGet: "Új app letöltése",
    oldToast: "Elérhető az app új verziója. Nyisd meg a menüt, és koppints az „Új app letöltése” gombra.",
    apkTitle: "Új appverzió",
    apkOk: "Letöltés",
    copied: "A link kimásolva. Illeszd be a Chrome böngészőbe.",
    openInBrowser: "Nyisd meg a böngészőben:",
    newApp: {
      title: "Új app",
      ok: "App letöltése",
      later: "Később",
      text: "A Diduzu Dod mostantól önálló app, „QLM Diduzu Dod” néven – internet nélkül is azonnal indul, és magától frissül. Töltsd le, és jelentkezz be ugyanazzal a fiókkal.\n\nA csak itt tárolt felvételeket előbb töltsd fel a felhőbe (Felvételeim, ☁ gomb), az új app nem látja őket.",
    },
    versionReady: "Kész az új verzió",
    later: "Később",
    refreshing: "Frissítés…",
    packageSteps: `1) Koppints a „Letöltés” gombra: megnyílik a böngésző, és letölti az app fájlját.
2) Ha letöltődött, koppints rá (az értesítésben vagy a Letöltések között), aztán a Telepítés gombra.
3) Ha az Android engedélyt kér az ebből a forrásból való telepítéshez, add meg (elég egyszer).
Bejelentkezve maradsz, és az adataid megmaradnak.`,
  },
};
