/*
 * Provides the Hungarian wording for the user's recordings: asking for access, loading, uploading,
 * sharing and deleting them, on the device and on the server. Progress messages take a position
 * and a total, and failure messages take a reason that is printed as given. The access group words
 * the steps before approval, and the rest follows a recording between file, device and cloud.
 */
import type { Texts } from "..";

/**
 * Some entries, such as noRoom, timeout, noConnection and deleted, start in lower case so that
 * they can follow the colon of a failure message. For example, notUploaded(noConnection) reads "A
 * felvétel nem került a felhőbe: nincs kapcsolat". Giving them a capital letter would spoil those
 * joined sentences. The two texts of access.waitingWhy and of addHint are likewise parts of one
 * passage and must keep their order.
 */
export const library: Texts["library"] = {
  title: "Felvételeim",
  rename: "Átnevezés",

  access: {
    hint: "Az adminisztrátor a kérelmek között lát téged. Ha szeretnéd, írd meg neki, ki vagy, és mire kell a fenéktérkép.",
    note: "Megjegyzés az adminisztrátornak (nem kötelező)",
    ask: "Hozzáférés kérése",
    asked: "✓ A kérelem az adminisztrátornál van. Jóváhagyás után az app magától frissül.",
    // The reason ends the sentence and no full stop is added, so it may bring its own.
    notAsked: (reason) => `Nem sikerült elküldeni: ${reason}`,
    signUp: "Ingyenes regisztráció",
    local: "Bejelentkezés nélkül a hozzáadott felvételek eltűnnek, amikor bezárod az oldalt.",
    approvedOnly: "Csak jóváhagyott fiókoknak",
    approvedOnlyWhy:
      "A fenéktérképet, a szonárt, a 3D nézetet és a robotpilótát csak az használhatja, akit az adminisztrátor jóváhagyott. Regisztrálj vagy jelentkezz be, aztán kérj jóváhagyást.",
    register: "Regisztráció",
    waitingTitle: "Jóváhagyásra vár",
    waitingWhy: [
      "Bejelentkezve:",
      "– ez a fiók még nem fér hozzá a fenéktérképekhez. Ha az adminisztrátor jóváhagyja, megnyithatod a felvételeket, és irányíthatod a hajót.",
    ],
  },

  autoUpload: "Felvételek automatikus mentése a felhőbe (ha van internet)",
  uploading: "Mentés…",
  waiting: "⏳ internetre vár",
  uploadLater: "Most nincs internet – a felvétel magától a felhőbe kerül, amint lesz.",
  // Takes a short reason or a longer one with advice after it, as noRoom has.
  notUploaded: (reason) => `A felvétel nem került a felhőbe: ${reason}`,
  noRoom: "nincs hely az eszközön. Törölj innen valamit, és próbáld újra.",
  deleteHere: "Végleg törlöd ezt a felvételt erről az eszközről?",
  // The number is the recording's own label, not its place in a queue: 12 gives "#12 felvétel
  // betöltése…".
  loadingNumber: (number) => `#${number} felvétel betöltése…`,
  // Concerns one recording, while failed further down takes the reasons for several.
  notLoaded: (reason) => `A felvételt nem sikerült betölteni: ${reason}`,

  listFailed: (reason) => `A listát nem sikerült betölteni: ${reason}`,
  encrypted:
    "A Veldorkán tárolt összes felvétel titkosítva van a szerveren (XChaCha20-Poly1305). Itt, az appban nyithatod meg őket, miután bejelentkeztél a fiókodba.",
  empty:
    "Még nincs itt semmi. Adj hozzá felvételt a „Felvételek hozzáadása” gombbal („Scan data” export) – ide kerül.",
  lake: "Tó",
  noLocation: "Hely nélkül",
  // The day is printed as received, so it must be formatted before the call.
  last: (day) => `utolsó: ${day}`,
  onMap: "a térképen van",
  // The total stands in brackets after the words: 8 gives "Mind betöltése (8)".
  loadAll: (n) => `Mind betöltése (${n})`,
  // The position is printed unchanged, so it has to count from 1: 2 and 5 give "2/5. felvétel",
  // while an index from zero would begin with "0/5."
  loadingFrom: (i, n) => `${i}/${n}. felvétel betöltése a szerverről…`,
  // Ends with a colon, unlike its neighbours, leaving room for a detail to be written after it.
  downloading: (i, n) => `${i}/${n}. felvétel letöltése:`,
  // The unit MB is added here, so the size must be a bare figure in megabytes, already rounded: 2,
  // 5 and 12 give "2/5. felvétel feldolgozása (12 MB)…".
  processing: (i, n, megabytes) => `${i}/${n}. felvétel feldolgozása (${megabytes} MB)…`,
  // Several reasons have to be joined into one text with separators before the call.
  failed: (reasons) => `Nem sikerült betölteni: ${reasons}`,
  skipped: (reasons) => `Kimaradt: ${reasons}`,
  notDownloaded: (reason) => `A felvételt nem sikerült letölteni: ${reason}`,
  deleteThere: "Törlöd ezt a felvételt a Veldorka szerveréről?",
  notDeleted: "A törlés nem sikerült",

  sharing: {
    needsInternet: "A megosztás csak internettel állítható be.",
    noInternet: "Internet nélkül a megosztás nem állítható be.",
    failed: "Nem sikerült.",
    // The name comes last, after a colon, because a Hungarian case ending would otherwise depend
    // on the name's vowels.
    shared: (name) => `A felhőben lévő felvételeidet mostantól látja: ${name}`,
    stopAsk: "Megszünteted a megosztást ezzel a felhasználóval?",
    goesOn:
      "Ez a felhasználó továbbra is látja a felvételeidet: a megosztás internet nélkül nem szüntethető meg.",
    title: "Felvételek megosztása",
    hint: "A felvételeidet csak te látod. Akinek engeded, az is látja, ami a felhőben van belőlük (a térképen, a neveddel). A helyeidet nem látja.",
    who: "e-mail vagy szám",
    add: "Felvételeim megosztása",
    mine: "A felvételeimet látja:",
    nobody: "Még senkivel sem osztod meg a felvételeidet.",
    withMe: "Velem osztja meg:",
    withMeHint: "Az ő felvételeit a tó térképén látod (👤 név).",
    stop: "Megszüntetés",
  },

  cache: {
    clear: "Felvételek törlése a böngészőből",
    clearAsk:
      "Törlöd a tárolt felvételeket? Internet nélkül nem tölthetők le újra. A hajó felvételei megmaradnak.",
    cleared: "A tárolt felvételek törölve. A hajó felvételei megmaradtak.",
    notCleared: "A felvételeket nem sikerült törölni. Próbáld újra.",
  },
  load: "Betöltés",
  loadingList: "Betöltés…",
  recordings: "A hajó felvételei ezen az eszközön",
  simulated: "szimuláció",
  saved: "☁ a felhőben",
  savedTip: "A Veldorka-fiókodban is megvan (Felvételeim a Veldorkán) – másik eszközön is megnyithatod",
  onlyHere: "· csak ezen a tableten",
  upload: "Felhőbe",
  uploadTip: "Mentés a felhőbe (a Veldorka-fiókodba)",
  removeHere: "Törlés erről az eszközről",
  account: "Felvételeim a Veldorkán",
  add: "Felvételek hozzáadása",
  addHint: [
    "Új felvételeket ezzel a gombbal adsz hozzá:",
    "(a szonár „Scan data” exportja). Maguktól ide mentődnek, és legközelebb rögtön a szerverről nyílnak meg.",
  ],
  download: "Fájl letöltése erre az eszközre",
  removeThere: "Törlés a szerverről",
  drawing: "Térkép rajzolása…",
  notSaved: "A felvétel látható, de nem került a fiókodba:",
  keepOpen: "Az eszközön nincs hely a fájlnak. Hagyd nyitva az appot, amíg a felvétel a fiókodba nem kerül.",
  timeout: "nincs internet (időtúllépés)",
  noConnection: "nincs kapcsolat",
  deleted: "törölték a fiókodból",
  // Reads the same as skipped, but takes the names of what was left out where skipped takes
  // reasons.
  leftOut: (names: string) => `Kimaradt: ${names}`,
  // The name comes first, then position, total and size: "to.zip", 1, 3 and "20" give
  // "Feldolgozás: to.zip (1/3, 20 MB)…". Here too the position counts from 1 and the unit is added
  // by the text.
  reading: (name: string, i: number, n: number, size: string) =>
    `Feldolgozás: ${name} (${i}/${n}, ${size} MB)…`,
  // Above one the number is named, so 3 starts with "3 felvétel". One starts with "A felvétel"
  // instead, and so would zero, which makes this a message for after at least one upload.
  uploaded: (n: number) =>
    `${n > 1 ? `${n} felvétel` : "A felvétel"} a felhőbe mentve (Veldorka – „Felvételeim”, másik eszközön is megnyithatod).`,
  failure: "hiba",
  // Same sentence as the backup text in account.ts; reword both together.
  backup: (scans: number) =>
    `A tablet felvételeiről magától másolat készül a Download/QLM-zaloha mappába (felvételek: ${scans}). Itt állíthatod vissza őket: „Felvételek hozzáadása (CSV / ZIP)”.`,
};
