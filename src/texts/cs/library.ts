import type { Texts } from "..";

export const library: Texts["library"] = {
  title: "Moje skeny",
  close: "Zavřít",
  signedIn: (user) => `Přihlášen: ${user} · skeny otevřeš přes „Moje skeny“`,
  rename: "Přejmenovat",

  access: {
    hint: "Správce tě uvidí v seznamu žádostí. Jestli chceš, napiš mu, kdo jsi a na co mapu dna potřebuješ.",
    note: "Poznámka pro správce (nepovinné)",
    ask: "Požádat o přístup",
    asked: "✓ Žádost je u správce. Po schválení se aplikace obnoví sama.",
    notAsked: (reason) => `Nepodařilo se odeslat: ${reason}`,
  },

  autoUpload: "Ukládat skeny do cloudu automaticky (když je internet)",
  uploading: "Ukládám…",
  waiting: "⏳ čeká na internet",
  uploadLater: "Teď není internet – sken se do cloudu uloží sám, až bude.",
  notUploaded: (reason) => `Sken se neuložil do cloudu: ${reason}`,
  noRoom: "v zařízení není místo. Něco tu smaž a zkus to znovu.",
  deleteHere: "Natrvalo smazat tento sken z tohoto zařízení?",
  loadingNumber: (number) => `Načítám sken #${number}…`,
  notLoaded: (reason) => `Sken se nepodařilo načíst: ${reason}`,

  listFailed: (reason) => `Seznam se nepodařilo načíst: ${reason}`,
  encrypted:
    "Všechny skeny uložené na Veldorce jsou na serveru zašifrované (XChaCha20-Poly1305). Otevřeš je jen tady v aplikaci po přihlášení ke svému účtu – jinde se použít nedají.",
  empty:
    "Zatím tu nic není. Přidej sken tlačítkem „Přidat skeny (CSV / ZIP)“ (export „Scan data“) – uloží se sem.",
  lake: "Jezero",
  noLocation: "Bez polohy",
  last: (day) => `poslední ${day}`,
  onMap: "je na mapě",
  loadAll: (n) => `Načíst všechny (${n})`,
  loadingFrom: (i, n) => `Načítám sken ${i}/${n} ze serveru…`,
  downloading: (i, n) => `Stahuji sken ${i}/${n}:`,
  processing: (i, n, megabytes) => `Zpracovávám sken ${i}/${n} (${megabytes} MB)…`,
  failed: (reasons) => `Nepodařilo se načíst: ${reasons}`,
  skipped: (reasons) => `Vynecháno: ${reasons}`,
  notDownloaded: (reason) => `Sken se nepodařilo stáhnout: ${reason}`,
  deleteThere: "Smazat tento sken ze serveru Veldorka?",
  notDeleted: "Smazání se nepodařilo",

  sharing: {
    needsInternet: "Sdílení jde nastavit jen s internetem.",
    noInternet: "Bez internetu sdílení nastavit nejde.",
    failed: "Nepodařilo se.",
    shared: (name) => `Tvoje skeny v cloudu teď vidí: ${name}`,
    stopAsk: "Zrušit sdílení s tímto uživatelem?",
    goesOn: "Tento uživatel dál vidí tvoje skeny: bez internetu sdílení zrušit nejde.",
  },

  cache: {
    clear: "Smazat skeny z prohlížeče",
    cleared: "Uložené skeny jsou smazané. Skeny z loďky zůstaly.",
    notCleared: "Skeny se nepodařilo smazat. Zkus to znovu.",
  },
};
