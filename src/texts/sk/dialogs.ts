/*
 * Holds the Slovak buttons, titles and notices for dialogs; each wording also stands in app.ts as
 * its own copy, so change both together.
 */
import type { Texts } from "..";

export const dialogs: Texts["dialogs"] = {
  cancel: "Zrušiť",
  save: "Uložiť",
  remove: "Zmazať",
  yes: "Áno",
  closeMessage: "Zavrieť správu",
  enterValue: "Zadaj hodnotu",
  notice: "Dôležité upozornenie",
  sure: "Naozaj?",
  confirm: "Potvrď akciu",
  partMissing: "Toto sa nepodarilo načítať. Skús to znova s internetom.",
  partOutdated: "Appka má novú verziu. Obnov ju a toto sa otvorí.",
  storesNothing: "Neuložilo sa: prehliadač nedovolí appke nič ukladať. Povolíš to v jeho nastaveniach.",
  understood: "Rozumiem",
};
