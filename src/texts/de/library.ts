import type { Texts } from "..";

export const library: Texts["library"] = {
  title: "Meine Scans",
  close: "Schließen",
  signedIn: (user) => `Angemeldet: ${user} · deine Scans öffnest du über „Meine Scans“`,
  rename: "Umbenennen",

  access: {
    hint: "Der Administrator sieht dich in der Liste der Anfragen. Wenn du magst, schreib ihm, wer du bist und wofür du die Bodenkarte brauchst.",
    note: "Notiz für den Administrator (freiwillig)",
    ask: "Zugang anfragen",
    asked: "✓ Die Anfrage ist beim Administrator. Nach der Freigabe lädt sich die App selbst neu.",
    notAsked: (reason) => `Konnte nicht gesendet werden: ${reason}`,
  },

  autoUpload: "Scans automatisch in der Cloud speichern (wenn Internet da ist)",
  uploading: "Speichert…",
  waiting: "⏳ wartet auf Internet",
  uploadLater: "Gerade ist kein Internet da – der Scan kommt von selbst in die Cloud, sobald es geht.",
  notUploaded: (reason) => `Der Scan wurde nicht in der Cloud gespeichert: ${reason}`,
  noRoom: "Auf dem Gerät ist kein Platz. Lösche hier etwas und versuche es noch einmal.",
  deleteHere: "Diesen Scan endgültig von diesem Gerät löschen?",
  loadingNumber: (number) => `Scan #${number} wird geladen…`,
  notLoaded: (reason) => `Der Scan konnte nicht geladen werden: ${reason}`,

  listFailed: (reason) => `Die Liste konnte nicht geladen werden: ${reason}`,
  encrypted:
    "Alle auf Veldorka gespeicherten Scans sind auf dem Server verschlüsselt (XChaCha20-Poly1305). Du kannst sie nur hier in der App öffnen, angemeldet in deinem Konto – anderswo sind sie nicht zu gebrauchen.",
  empty:
    "Noch nichts da. Füge mit der Taste „Scans hinzufügen (CSV / ZIP)“ einen Scan hinzu (Export „Scan data“) – er wird hier gespeichert.",
  lake: "See",
  noLocation: "Ohne Position",
  last: (day) => `zuletzt ${day}`,
  onMap: "ist auf der Karte",
  loadAll: (n) => `Alle laden (${n})`,
  loadingFrom: (i, n) => `Scan ${i}/${n} wird vom Server geladen…`,
  downloading: (i, n) => `Scan ${i}/${n} wird heruntergeladen:`,
  processing: (i, n, megabytes) => `Scan ${i}/${n} wird verarbeitet (${megabytes} MB)…`,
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
  },

  cache: {
    clear: "Scans aus dem Browser löschen",
    cleared: "Die gespeicherten Scans sind gelöscht. Die Scans vom Boot sind geblieben.",
    notCleared: "Die Scans konnten nicht gelöscht werden. Versuch es noch einmal.",
  },
};
