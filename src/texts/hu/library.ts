import type { Texts } from "..";

export const library: Texts["library"] = {
  title: "Felvételeim",
  close: "Bezárás",
  signedIn: (user) => `Bejelentkezve: ${user} · a felvételeidet itt nyithatod meg: „Felvételeim”`,
  rename: "Átnevezés",

  access: {
    hint: "Az adminisztrátor a kérelmek között lát téged. Ha szeretnéd, írd meg neki, ki vagy, és mire kell a fenéktérkép.",
    note: "Megjegyzés az adminisztrátornak (nem kötelező)",
    ask: "Hozzáférés kérése",
    asked: "✓ A kérelem az adminisztrátornál van. Jóváhagyás után az alkalmazás magától frissül.",
    notAsked: (reason) => `Nem sikerült elküldeni: ${reason}`,
  },

  autoUpload: "Felvételek automatikus mentése a felhőbe (ha van internet)",
  uploading: "Mentés…",
  waiting: "⏳ internetre vár",
  uploadLater: "Most nincs internet – a felvétel magától a felhőbe kerül, amint lesz.",
  notUploaded: (reason) => `A felvétel nem került a felhőbe: ${reason}`,
  noRoom: "nincs hely az eszközön. Törölj innen valamit, és próbáld újra.",
  deleteHere: "Végleg törlöd ezt a felvételt erről az eszközről?",
  loadingNumber: (number) => `#${number} felvétel betöltése…`,
  notLoaded: (reason) => `A felvételt nem sikerült betölteni: ${reason}`,

  listFailed: (reason) => `A listát nem sikerült betölteni: ${reason}`,
  encrypted:
    "A Veldorkán tárolt összes felvétel titkosítva van a szerveren (XChaCha20-Poly1305). Csak itt, az alkalmazásban nyithatod meg őket, miután bejelentkeztél a fiókodba – máshol nem használhatók.",
  empty:
    "Még nincs itt semmi. Adj hozzá felvételt a „Felvételek hozzáadása (CSV / ZIP)” gombbal („Scan data” export) – ide kerül.",
  lake: "Tó",
  noLocation: "Hely nélkül",
  last: (day) => `utolsó: ${day}`,
  onMap: "a térképen van",
  loadAll: (n) => `Mind betöltése (${n})`,
  loadingFrom: (i, n) => `${i}/${n}. felvétel betöltése a szerverről…`,
  downloading: (i, n) => `${i}/${n}. felvétel letöltése:`,
  processing: (i, n, megabytes) => `${i}/${n}. felvétel feldolgozása (${megabytes} MB)…`,
  failed: (reasons) => `Nem sikerült betölteni: ${reasons}`,
  skipped: (reasons) => `Kimaradt: ${reasons}`,
  notDownloaded: (reason) => `A felvételt nem sikerült letölteni: ${reason}`,
  deleteThere: "Törlöd ezt a felvételt a Veldorka szerveréről?",
  notDeleted: "A törlés nem sikerült",

  sharing: {
    needsInternet: "A megosztás csak internettel állítható be.",
    noInternet: "Internet nélkül a megosztás nem állítható be.",
    failed: "Nem sikerült.",
    shared: (name) => `A felhőben lévő felvételeidet mostantól látja: ${name}`,
    stopAsk: "Megszünteted a megosztást ezzel a felhasználóval?",
    goesOn:
      "Ez a felhasználó továbbra is látja a felvételeidet: a megosztás internet nélkül nem szüntethető meg.",
  },

  cache: {
    clear: "Felvételek törlése a böngészőből",
    cleared: "A tárolt felvételek törölve. A hajó felvételei megmaradtak.",
    notCleared: "A felvételeket nem sikerült törölni. Próbáld újra.",
  },
};
