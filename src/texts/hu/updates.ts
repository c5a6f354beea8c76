/*
 * Holds the texts for updating the app: status lines for a check, questions and failures around a
 * reload, and the move to a separately installed app. The group lines has one sentence for each
 * state of the check, from checking to ready, offline or failed.
 */
import type { Texts } from "..";

/**
 * busyAsk warns that the app reloads while the boat's mission goes on, so it belongs before the
 * reload. oldToast quotes oldGet, and lines.ready quotes refresh; those labels change together.
 * packageSteps is a template literal whose line breaks are part of the text, so indenting its
 * lines would add spaces to what is shown. newApp.text gets its blank line from \n\n instead.
 */
export const updates: Texts["updates"] = {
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
    "Az alkalmazás nem tud frissülni – csatlakoztasd a tabletet az internethez (Wi-Fi vagy mobilnet). Utána az új verzió magától letöltődik.",
  refresh: "Frissítés",
  refreshNew: "Új verzió – Frissítés",
  busyAsk:
    "A hajó csatlakozik, vagy mérés fut. Frissítés után az alkalmazás újratöltődik, és magától újracsatlakozik (a hajó küldetése fut tovább, az alkalmazás pár másodperc múlva újra követi). Frissíted most?",
  failed:
    "A frissítés nem sikerült. Zárd be teljesen az alkalmazást, és nyisd meg újra – induláskor az új verzió töltődik be.",
  oldTitle: "Elérhető az alkalmazás új verziója",
  oldGet: "Új alkalmazás letöltése",
  oldToast:
    "Elérhető az alkalmazás új verziója. Nyisd meg a menüt, és koppints az „Új alkalmazás letöltése” gombra.",
  apkTitle: "Új alkalmazásverzió",
  apkOk: "Letöltés",
  copied: "A hivatkozás másolva. Illeszd be a Chrome böngészőbe.",
  openInBrowser: "Nyisd meg a böngészőben:",
  newApp: {
    title: "Új alkalmazás",
    ok: "Alkalmazás letöltése",
    later: "Később",
    text: "A Diduzu Dod mostantól önálló alkalmazás, „QLM Diduzu Dod” néven – internet nélkül is azonnal indul, és magától frissül. Töltsd le, és jelentkezz be ugyanazzal a fiókkal.\n\nA csak itt tárolt felvételeket előbb töltsd fel a felhőbe (Felvételeim, ☁ gomb), az új alkalmazás nem látja őket.",
  },
  versionReady: "New version ready",
  later: "Later",
  refreshing: "Refreshing…",
  packageSteps: `1) Tap “Download”: the browser opens and downloads the app's file.
2) When it is there, tap it (in the notification or in Downloads) and tap “Install”.
3) If Android asks for permission to install from this source, allow it (once is enough).
You stay signed in, and your data is kept.`,
};
