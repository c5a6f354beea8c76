/*
 * Provides the messages for updating the app: the status lines, the question before a reload and
 * the notices about a new package or a separate new app. The entries under lines are alternatives,
 * one for each state of the check, from checking through downloading to ready, with offline and
 * failed for the cases where it gets no further.
 */
import type { Texts } from "..";

/**
 * Some messages quote a button by its label: lines.ready names the text of refresh, and oldToast
 * the text of oldGet. Change such a pair together, or the user is sent to a button that does not
 * exist. The question in busyAsk promises that a mission goes on in the boat during the reload and
 * that the app follows it again.
 */
export const updates: Texts["updates"] = {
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
  versionReady: "New version ready",
  later: "Later",
  refreshing: "Refreshing…",
  packageSteps: `1) Tap “Download”: the browser opens and downloads the app's file.
2) When it is there, tap it (in the notification or in Downloads) and tap “Install”.
3) If Android asks for permission to install from this source, allow it (once is enough).
You stay signed in, and your data is kept.`,
};
