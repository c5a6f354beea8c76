/*
 * Holds the Czech wording for signing up, signing in and out, and waiting for approval. The type
 * `Texts["account"]` sets the keys, so a missing or misspelt one fails the type check.
 */
import type { Texts } from "..";

/**
 * `waitingWhy` is one sentence in two pieces: the second begins in lower case and must go on from
 * the first.
 */
export const account: Texts["account"] = {
  signUp: "Registrace zdarma",
  logIn: "Přihlásit se",
  ended:
    "Tvoje přihlášení vypršelo. Co teď přidáš, zůstane v tomto zařízení a do účtu se uloží, až se znovu přihlásíš.",
  local: "Bez přihlášení skeny, které přidáš, po zavření stránky zmizí.",
  mapAfterApproval: "Mapu dna otevřeš až po schválení účtu",
  // The count stands after a colon, because Czech nouns change with the number. This way 1, 3 and
  // 5 fit the same sentence.
  backup: (scans: number) =>
    `Skeny z tabletu se samy zálohují do složky Download/QLM-zaloha (zálohovaných skenů: ${scans}). Obnovíš je přes „Přidat skeny (CSV / ZIP)“.`,
  signOut: "Odhlásit se",
  signOutAsk: "Odhlásit se z QLM Rize dur? Skeny uložené v tabletu zůstanou.",
  signOutOk: "Odhlásit",
  guest: "Mapu dna otevřeš až po přihlášení a schválení účtu.",
  guestNext: "Přihlas se nebo se zaregistruj a požádej správce o schválení.",
  waiting: "Tvůj účet čeká na schválení správcem.",
  waitingNext: "Až ti povolí přístup, otevřeš mapy dna a můžeš ovládat loďku.",
  approvedOnly: "Jen pro schválené účty",
  approvedOnlyWhy:
    "Mapu dna, sonar, 3D a autopilota můžou používat jen ti, kterým správce povolí přístup. Zaregistruj se nebo se přihlas a požádej správce o schválení.",
  register: "Zaregistrovat se",
  waitingTitle: "Čeká se na schválení",
  waitingWhy: [
    "Tvůj účet",
    "ještě nemá povolený přístup k mapám dna. Až tě správce schválí, otevřeš skeny a můžeš ovládat loďku.",
  ],
};
