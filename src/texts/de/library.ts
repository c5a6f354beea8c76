/*
 * Provides the German texts for the scan library: asking for access, listing, loading, uploading,
 * deleting and sharing scans, and clearing the browser's copies. Callers read fixed strings
 * directly and call the small functions when a reason, name, count or progress value belongs in
 * the sentence. The functions keep no state and only build a string, so they can be called again
 * for each step of a download. Numbers and error reasons are inserted unchanged, which leaves
 * formatting and translation of those values to the caller.
 */
import type { Texts } from "..";

/**
 * The annotation makes the compiler reject a key that the shared type requires but this object
 * lacks, and it gives untyped parameters such as reason their types. The arrays waitingWhy and
 * addHint each hold one sentence cut in two, so that something can be placed between the halves.
 * Their order matters: "Neue Scans kommen mit" has to come before "dazu".
 */
export const library: Texts["library"] = {
  title: "Meine Scans",
  rename: "Umbenennen",

  access: {
    hint: "Der Administrator sieht dich in der Liste der Anfragen. Wenn du magst, schreib ihm, wer du bist und wofür du die Bodenkarte brauchst.",
    note: "Notiz für den Administrator (optional)",
    ask: "Zugang anfragen",
    asked: "✓ Die Anfrage ist beim Administrator. Nach der Freigabe lädt sich die App selbst neu.",
    // The reason ends the sentence without a full stop, so it may bring its own punctuation.
    notAsked: (reason) => `Konnte nicht gesendet werden: ${reason}`,
    signUp: "Kostenlos registrieren",
    local: "Ohne Anmeldung sind hinzugefügte Scans weg, sobald du diese Seite schließt.",
    approvedOnly: "Nur für freigegebene Konten",
    approvedOnlyWhy:
      "Bodenkarte, Sonar, 3D und Autopilot gibt es nur mit Freigabe durch den Administrator. Registriere dich oder melde dich an und bitte ihn darum.",
    register: "Registrieren",
    waitingTitle: "Warten auf die Freigabe",
    waitingWhy: [
      "Dein Konto",
      "hat noch keinen Zugang zu Bodenkarten. Sobald der Administrator es freigibt, kannst du Scans öffnen und das Boot steuern.",
    ],
  },

  autoUpload: "Scans automatisch in der Cloud speichern (wenn Internet da ist)",
  uploading: "Speichert…",
  waiting: "⏳ wartet auf Internet",
  uploadLater: "Gerade ist kein Internet da – der Scan kommt von selbst in die Cloud, sobald es geht.",
  // This reports a failed upload with a cause; uploadLater is the milder text for missing
  // internet, where the scan goes up later by itself.
  notUploaded: (reason) => `Der Scan wurde nicht in der Cloud gespeichert: ${reason}`,
  noRoom: "Auf dem Gerät ist kein Platz. Lösche hier etwas und versuch es noch einmal.",
  deleteHere: "Diesen Scan endgültig von diesem Gerät löschen?",
  // The # is added here, so pass the bare number: 7 gives "Scan #7 wird geladen…".
  loadingNumber: (number) => `Scan #${number} wird geladen…`,
  notLoaded: (reason) => `Der Scan konnte nicht geladen werden: ${reason}`,

  // This concerns the whole list, whereas notLoaded concerns a single scan.
  listFailed: (reason) => `Die Liste konnte nicht geladen werden: ${reason}`,
  encrypted:
    "Alle auf Veldorka gespeicherten Scans sind auf dem Server verschlüsselt (XChaCha20-Poly1305). Du öffnest sie hier in der App, wenn du in deinem Konto angemeldet bist.",
  empty:
    "Noch nichts da. Füge mit dem Knopf „Scans hinzufügen“ einen Scan hinzu (Export „Scan data“) – er wird hier gespeichert.",
  lake: "See",
  noLocation: "Ohne Position",
  // The day is inserted as given and must already be in a readable German form.
  last: (day) => `zuletzt ${day}`,
  onMap: "ist auf der Karte",
  loadAll: (n) => `Alle laden (${n})`,
  // Counting starts at 1 for the reader: the second of five scans is loadingFrom(2, 5), shown as
  // "Scan 2/5". A zero-based index would show "0/5" at first.
  loadingFrom: (i, n) => `Scan ${i}/${n} wird vom Server geladen…`,
  // The closing colon leaves room for a progress value to be put behind the text.
  downloading: (i, n) => `Scan ${i}/${n} wird heruntergeladen:`,
  // The unit MB is part of the text, so megabytes is a bare figure, already rounded.
  processing: (i, n, megabytes) => `Scan ${i}/${n} wird verarbeitet (${megabytes} MB)…`,
  // Several reasons must be joined into one readable string beforehand, since no separator is
  // added here.
  failed: (reasons) => `Laden fehlgeschlagen: ${reasons}`,
  skipped: (reasons) => `Übersprungen: ${reasons}`,
  notDownloaded: (reason) => `Der Scan konnte nicht heruntergeladen werden: ${reason}`,
  deleteThere: "Diesen Scan vom Veldorka-Server löschen?",
  notDeleted: "Löschen fehlgeschlagen",

  sharing: {
    needsInternet: "Teilen lässt sich nur mit Internet einrichten.",
    noInternet: "Ohne Internet lässt sich das Teilen nicht einrichten.",
    failed: "Das hat nicht geklappt.",
    shared: (name) => `Deine Scans in der Cloud sieht jetzt: ${name}`,
    stopAsk: "Nicht mehr mit diesem Benutzer teilen?",
    goesOn: "Dieser Benutzer sieht deine Scans weiterhin: Ohne Internet lässt sich das Teilen nicht beenden.",
    title: "Scans teilen",
    hint: "Deine Scans sind privat. Wem du es erlaubst, der sieht deine Scans aus der Cloud (auf der Karte, mit deinem Namen). Deine Plätze sieht er nicht.",
    who: "E-Mail oder Nummer",
    add: "Meine Scans teilen",
    mine: "Zugriff auf meine Scans:",
    nobody: "Du teilst deine Scans noch mit niemandem.",
    withMe: "Mit mir geteilt von:",
    withMeHint: "Ihre Scans siehst du auf der Karte des Sees (👤 Name).",
    stop: "Nicht mehr teilen",
  },

  cache: {
    clear: "Scans aus dem Browser löschen",
    clearAsk:
      "Die gespeicherten Scans löschen? Ohne Internet lassen sie sich nicht wieder laden. Die Scans vom Boot bleiben.",
    cleared: "Die gespeicherten Scans sind gelöscht. Die Scans vom Boot sind geblieben.",
    notCleared: "Die Scans konnten nicht gelöscht werden. Versuch es noch einmal.",
  },
  load: "Laden",
  loadingList: "Wird geladen…",
  recordings: "Scans vom Boot auf diesem Gerät",
  simulated: "Simulation",
  saved: "☁ in der Cloud",
  savedTip:
    "In deinem Konto auf Veldorka gespeichert (Meine Scans auf Veldorka) – öffnet sich auch auf einem anderen Gerät",
  onlyHere: "· nur auf dem Tablet",
  upload: "Hochladen",
  uploadTip: "In der Cloud speichern (in deinem Konto auf Veldorka)",
  removeHere: "Von diesem Gerät löschen",
  account: "Meine Scans auf Veldorka",
  add: "Scans hinzufügen",
  addHint: [
    "Neue Scans kommen mit",
    "dazu (Export „Scan data“ des Sonars). Sie werden hier von selbst gespeichert und öffnen sich beim nächsten Mal direkt vom Server.",
  ],
  download: "Datei auf dieses Gerät laden",
  removeThere: "Vom Server löschen",
  drawing: "Karte wird gezeichnet…",
  notSaved: "Der Scan wird angezeigt, aber nicht im Konto gespeichert:",
  keepOpen:
    "Auf dem Gerät ist kein Platz für die Datei. Lass die App offen, bis der Scan im Konto gespeichert ist.",
  timeout: "kein Internet (keine Antwort)",
  noConnection: "keine Verbindung",
  deleted: "aus deinem Konto gelöscht",
  leftOut: (names: string) => `Nicht gelesen: ${names}`,
  // The file name leads here, and size arrives as a string so that the caller decides on its
  // decimals.
  reading: (name: string, i: number, n: number, size: string) =>
    `${name} wird verarbeitet (${i}/${n}, ${size} MB)…`,
  // The number appears only above 1: uploaded(3) starts with "3 Scans", uploaded(1) with just
  // "Scan". Zero would also take the singular form, so call this only after something was
  // uploaded.
  uploaded: (n: number) =>
    `${n > 1 ? `${n} Scans` : "Scan"} in der Cloud gespeichert (Veldorka – „Meine Scans“, auch auf anderen Geräten zu öffnen).`,
  failure: "Fehler",
  // Placing the count after a colon avoids choosing between singular and plural. The folder name
  // is literal text and has to match the folder where the backups are written.
  backup: (scans: number) =>
    `Scans vom Tablet werden automatisch im Ordner Download/QLM-zaloha gesichert (gesicherte Scans: ${scans}). Wiederherstellen kannst du sie über „Scans hinzufügen (CSV / ZIP)“.`,
};
