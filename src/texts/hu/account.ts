/*
 * Supplies the Hungarian wording for signing in and out, waiting for approval and the automatic
 * backup of recordings. The entries are fixed strings except the backup sentence, which is built
 * from a count, and waitingWhy, which is a pair of strings. The type import is erased when
 * compiled, so it adds no run-time dependency on the parent module.
 */
import type { Texts } from "..";

/**
 * The order inside waitingWhy matters: the first part ends with a colon and the second goes on
 * with a dash, so swapping them breaks the sentence. Several sentences, such as ended and guest,
 * also stand in app.ts, and others, such as local and backup, in library.ts. Rewording one copy
 * does not change the other.
 */
export const account: Texts["account"] = {
  signUp: "Ingyenes regisztráció",
  logIn: "Bejelentkezés",
  ended:
    "A bejelentkezésed lejárt. Amit most hozzáadsz, ezen az eszközön marad, és a fiókodba kerül, amint újra bejelentkezel.",
  local: "Bejelentkezés nélkül a hozzáadott felvételek eltűnnek, amikor bezárod az oldalt.",
  mapAfterApproval: "A fenéktérképet csak a fiókod jóváhagyása után nyithatod meg",
  // The count stands after a label, so backup(3) gives "(felvételek: 3)" and zero reads just as
  // well. The folder path is part of the sentence and has to match the place the copies really go
  // to.
  backup: (scans: number) =>
    `A tablet felvételeiről magától másolat készül a Download/QLM-zaloha mappába (felvételek: ${scans}). Itt állíthatod vissza őket: „Felvételek hozzáadása (CSV / ZIP)”.`,
  signOut: "Kijelentkezés",
  signOutAsk: "Kijelentkezel? A tabletre mentett felvételek megmaradnak.",
  signOutOk: "Kijelentkezés",
  guest: "A fenéktérkép akkor nyílik meg, ha bejelentkeztél, és a fiókodat jóváhagyták.",
  guestNext: "Jelentkezz be vagy regisztrálj, aztán kérj jóváhagyást az adminisztrátortól.",
  waiting: "A fiókod az adminisztrátor jóváhagyására vár.",
  waitingNext: "Ha megkaptad a hozzáférést, megnyithatod a fenéktérképeket, és irányíthatod a hajót.",
  approvedOnly: "Csak jóváhagyott fiókoknak",
  approvedOnlyWhy:
    "A fenéktérképet, a szonárt, a 3D nézetet és a robotpilótát csak az használhatja, akit az adminisztrátor jóváhagyott. Regisztrálj vagy jelentkezz be, aztán kérj jóváhagyást.",
  register: "Regisztráció",
  waitingTitle: "Jóváhagyásra vár",
  waitingWhy: [
    "Bejelentkezve:",
    "– ez a fiók még nem fér hozzá a fenéktérképekhez. Ha az adminisztrátor jóváhagyja, megnyithatod a felvételeket, és irányíthatod a hajót.",
  ],
};
