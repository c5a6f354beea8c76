import type { Texts } from "..";

export const dialogs: Texts["dialogs"] = {
  cancel: "Zrušit",
  save: "Uložit",
  remove: "Smazat",
  yes: "Ano",
  closeMessage: "Zavřít zprávu",
  enterValue: "Zadej hodnotu",
  notice: "Důležité upozornění",
  sure: "Opravdu?",
  confirm: "Potvrď akci",
  partMissing: "Tohle se nepodařilo načíst. Zkus to znovu s internetem.",
  partOutdated: "Aplikace má novou verzi. Obnov ji a tohle se otevře.",
  storesNothing: "Neuložilo se: prohlížeč nedovolí aplikaci nic ukládat. Povolíš to v jeho nastavení.",
  understood: "Rozumím",
};
