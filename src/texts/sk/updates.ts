/*
 * Slovak wording for updating the app: the state of the update, the questions before a refresh,
 * and the steps for installing a package or moving to the separate app. The entries are fixed
 * strings without parameters. `lines` has one sentence for each state, with the same prefix, so
 * that a single status line can switch between them.
 */
import type { Texts } from "..";

/**
 * Some sentences quote a button by its label, which is a separate entry: `lines.ready` names
 * `refresh`, `oldToast` names `oldGet`, and `packageSteps` names `apkOk`. Renaming a button means
 * changing both. `packageSteps` is a template literal whose line breaks belong to the text, so its
 * later lines start at the margin; indenting them would put the spaces into the message.
 */
export const updates: Texts["updates"] = {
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
    text: "Diduzu Dod je teraz samostatná appka „QLM Diduzu Dod“ – spustí sa hneď aj bez internetu a sama sa aktualizuje. Stiahni ju a prihlás sa tým istým účtom.\n\nSkeny uložené len v tejto appke najprv nahraj do cloudu (Moje scany, tlačidlo ☁), nová appka ich nevidí.",
  },
  versionReady: "Nová verzia pripravená",
  later: "Neskôr",
  refreshing: "Obnovujem…",
  packageSteps: `1) Ťukni na „Stiahnuť“ – otvorí sa prehliadač a stiahne sa súbor appky.
2) Keď sa stiahne, ťukni na neho (v notifikácii alebo v Stiahnutých súboroch) a ťukni „Inštalovať“.
3) Ak Android pýta povolenie inštalovať z tohto zdroja, povoľ ho (stačí raz).
Prihlásenie a tvoje dáta ostanú zachované.`,
};
