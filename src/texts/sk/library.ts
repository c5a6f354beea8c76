import type { Texts } from "..";

export const library: Texts["library"] = {
  title: "Moje skeny",
  close: "Zavrieť",
  signedIn: (user) => `Prihlásený: ${user} · skeny otvoríš cez „Moje skeny“`,
  rename: "Premenovať",

  access: {
    hint: "Správca ťa uvidí v zozname žiadostí. Ak chceš, napíš mu, kto si a na čo mapu dna potrebuješ.",
    note: "Poznámka pre správcu (nepovinné)",
    ask: "Požiadať o prístup",
    asked: "✓ Žiadosť je u správcu. Po schválení sa appka obnoví sama.",
    notAsked: (reason) => `Nepodarilo sa odoslať: ${reason}`,
  },

  autoUpload: "Ukladať skeny na cloud automaticky (keď je internet)",
  uploading: "Ukladám…",
  waiting: "⏳ čaká na internet",
  uploadLater: "Teraz nie je internet – sken sa na cloud uloží sám, keď bude.",
  notUploaded: (reason) => `Sken sa neuložil na cloud: ${reason}`,
  noRoom: "v zariadení nie je miesto. Niečo tu zmaž a skús to znova.",
  deleteHere: "Natrvalo zmazať tento sken z tohto zariadenia?",
  loadingNumber: (number) => `Načítavam sken #${number}…`,
  notLoaded: (reason) => `Sken sa nepodarilo načítať: ${reason}`,

  listFailed: (reason) => `Zoznam sa nepodarilo načítať: ${reason}`,
  encrypted:
    "Všetky skeny uložené na Veldorke sú na serveri zašifrované (XChaCha20-Poly1305). Otvoríš ich len tu v appke po prihlásení do svojho účtu – inde sa použiť nedajú.",
  empty:
    "Zatiaľ tu nič nie je. Pridaj sken tlačidlom „Pridať skeny (CSV / ZIP)“ (export „Scan data“) – uloží sa sem.",
  lake: "Jazero",
  noLocation: "Bez polohy",
  last: (day) => `posledný ${day}`,
  onMap: "je na mape",
  loadAll: (n) => `Načítať všetky (${n})`,
  loadingFrom: (i, n) => `Načítavam sken ${i}/${n} zo servera…`,
  downloading: (i, n) => `Sťahujem sken ${i}/${n}:`,
  processing: (i, n, megabytes) => `Spracúvam sken ${i}/${n} (${megabytes} MB)…`,
  failed: (reasons) => `Nepodarilo sa načítať: ${reasons}`,
  skipped: (reasons) => `Vynechané: ${reasons}`,
  notDownloaded: (reason) => `Sken sa nepodarilo stiahnuť: ${reason}`,
  deleteThere: "Zmazať tento sken zo servera Veldorka?",
  notDeleted: "Zmazanie sa nepodarilo",

  sharing: {
    needsInternet: "Zdieľanie sa dá nastaviť len s internetom.",
    noInternet: "Bez internetu sa zdieľanie nedá nastaviť.",
    failed: "Nepodarilo sa.",
    shared: (name) => `Tvoje skeny na cloude teraz vidí: ${name}`,
    stopAsk: "Zrušiť zdieľanie s týmto používateľom?",
    goesOn: "Tento používateľ ďalej vidí tvoje skeny: bez internetu sa zdieľanie nedá zrušiť.",
  },

  cache: {
    clear: "Vymazať skeny z prehliadača",
    cleared: "Uložené skeny sú vymazané. Skeny z loďky ostali.",
    notCleared: "Skeny sa nepodarilo vymazať. Skús to znova.",
  },
};
