/*
 * Holds the Slovak texts on signing in and on access to the depth maps. They follow a user's
 * state: guest, signed in but waiting for approval, or with a session that has ended.
 */
import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Registrácia zadarmo",
  logIn: "Prihlásiť sa",
  ended:
    "Tvoje prihlásenie vypršalo. Čo teraz pridáš, ostane v tomto zariadení a do účtu sa uloží, keď sa znova prihlásiš.",
  local: "Bez prihlásenia skeny, ktoré pridáš, po zatvorení stránky zmiznú.",
  mapAfterApproval: "Mapu dna otvoríš až po schválení účtu",
  // The count stands behind a colon, so no plural forms are needed: 4 gives "zálohovaných skenov:
  // 4". The folder Download/QLM-zaloha and the quoted button are only words here; if the backup's
  // folder or the button's name changes, change this sentence too.
  backup: (scans: number) =>
    `Skeny z tabletu sa samy zálohujú do priečinka Download/QLM-zaloha (zálohovaných skenov: ${scans}). Obnovíš ich cez „Pridať scany (CSV / ZIP)“.`,
  signOut: "Odhlásiť sa",
  signOutAsk: "Odhlásiť sa z QLM Rize dur? Skeny uložené v tablete ostanú.",
  signOutOk: "Odhlásiť",
  guest: "Mapu dna otvoríš až po prihlásení a schválení účtu.",
  guestNext: "Prihlás sa alebo zaregistruj a požiadaj správcu o schválenie.",
  waiting: "Tvoj účet čaká na schválenie správcom.",
  waitingNext: "Keď ti povolí prístup, budeš môcť otvárať mapy dna a ovládať loďku.",
  approvedOnly: "Prístup len pre schválené účty",
  approvedOnlyWhy:
    "Mapu dna, sonar, 3D a autopilota môžu používať len používatelia, ktorým správca povolí prístup. Zaregistruj sa alebo sa prihlás a požiadaj správcu o schválenie.",
  register: "Zaregistrovať sa",
  waitingTitle: "Čaká sa na schválenie",
  waitingWhy: [
    "Tvoj účet",
    "ešte nemá povolený prístup k mapám dna. Keď ťa správca schváli, budeš môcť otvárať skeny a ovládať loďku.",
  ],
};
