/*
 * Gives the German wording for the account: signing up, in and out, waiting for approval and what
 * happens to scans meanwhile. The texts follow the states a user passes through: guest, then
 * waiting, each with a second text that names the next step.
 */
import type { Texts } from "..";

/**
 * The array waitingWhy is one sentence in two halves, the second starting in lower case with the
 * verb, so the order and the case must stay.
 */
export const account: Texts["account"] = {
  signUp: "Kostenlos registrieren",
  logIn: "Anmelden",
  ended:
    "Deine Anmeldung ist abgelaufen. Was du jetzt hinzufügst, bleibt auf diesem Gerät und kommt in dein Konto, sobald du dich wieder anmeldest.",
  local: "Ohne Anmeldung sind hinzugefügte Scans weg, sobald du diese Seite schließt.",
  mapAfterApproval: "Die Bodenkarte öffnest du erst, wenn dein Konto freigegeben ist",
  // The count stands after a colon, so the sentence fits 0, 1 or 20 without a plural form.
  backup: (scans: number) =>
    `Scans vom Tablet werden automatisch im Ordner Download/QLM-zaloha gesichert (gesicherte Scans: ${scans}). Wiederherstellen kannst du sie über „Scans hinzufügen (CSV / ZIP)“.`,
  signOut: "Abmelden",
  signOutAsk: "Von QLM Rize dur abmelden? Scans auf dem Tablet bleiben gespeichert.",
  signOutOk: "Abmelden",
  guest: "Die Bodenkarte öffnet sich, sobald du angemeldet bist und dein Konto freigegeben ist.",
  guestNext: "Melde dich an oder registriere dich und bitte den Administrator um Freigabe.",
  waiting: "Dein Konto wartet auf die Freigabe durch den Administrator.",
  waitingNext: "Sobald du Zugang hast, kannst du Bodenkarten öffnen und das Boot steuern.",
  approvedOnly: "Nur für freigegebene Konten",
  approvedOnlyWhy:
    "Bodenkarte, Sonar, 3D und Autopilot gibt es nur mit Freigabe durch den Administrator. Registriere dich oder melde dich an und bitte ihn darum.",
  register: "Registrieren",
  waitingTitle: "Warten auf die Freigabe",
  waitingWhy: [
    "Dein Konto",
    "hat noch keinen Zugang zu Bodenkarten. Sobald der Administrator es freigibt, kannst du Scans öffnen und das Boot steuern.",
  ],
};
