import type { Texts } from "..";

export const account: Texts["account"] = {
  signUp: "Ingyenes regisztráció",
  logIn: "Bejelentkezés",
  ended:
    "A bejelentkezésed lejárt. Amit most hozzáadsz, ezen az eszközön marad, és a fiókodba kerül, amint újra bejelentkezel.",
  local: "Bejelentkezés nélkül a hozzáadott felvételek eltűnnek, amikor bezárod az oldalt.",
  mapAfterApproval: "A fenéktérképet csak a fiókod jóváhagyása után nyithatod meg",
  backup: (scans: number) =>
    `A tablet felvételei maguktól mentésre kerülnek a Download/QLM-zaloha mappába (mentett felvételek: ${scans}). Itt állíthatod vissza őket: „Felvételek hozzáadása (CSV / ZIP)”.`,
};
