/*
 * Gives the Hungarian labels for dialog buttons and the messages for a part that fails to load or
 * a browser that refuses storage. The strings are fixed, and the same wording appears in app.ts,
 * so a change in one place does not reach the other.
 */
import type { Texts } from "..";

export const dialogs: Texts["dialogs"] = {
  cancel: "Mégse",
  save: "Mentés",
  remove: "Törlés",
  yes: "Igen",
  closeMessage: "Üzenet bezárása",
  enterValue: "Adj meg egy értéket",
  notice: "Fontos értesítés",
  sure: "Biztosan?",
  confirm: "Művelet megerősítése",
  partMissing: "Ezt nem sikerült betölteni. Próbáld újra internettel.",
  partOutdated: "Az appnak új verziója van. Frissítsd, és ez is megnyílik.",
  storesNothing:
    "Nincs elmentve: a böngésző nem engedi, hogy az app bármit tároljon. A böngésző beállításaiban engedélyezheted.",
  understood: "Értem",
};
