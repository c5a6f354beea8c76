/** How the live sonar is shown: the angler's choices, as they are stored. */

import { asRecord, readJson, writeJson } from "../base/store";
import { type EchoPaletteKey, echoPalettes } from "../echo/palettes";
import { option } from "../map/option-values";

export const ECHO_SETTINGS = "qlm-echo-q";

export interface EchoSettings {
  /** How soon an echo reaches the strongest colour, from 0 to 100. */
  sens: number;
  pal: EchoPaletteKey;
  /** Signs for fish, from which size on, where their depth stands, and a sound. */
  fish: boolean;
  fsz: "S" | "M" | "L";
  flab: "side" | "up" | "down";
  snd: boolean;
  /** Older versions read it. */
  hard: boolean;
  /** The downscan is on. */
  ds?: boolean;
}

const defaults: EchoSettings = {
  sens: 78,
  pal: "raymarine",
  fish: true,
  fsz: "S",
  flab: "side",
  snd: false,
  hard: true,
};

/** Palettes that have had another name. */
const renamed: Record<string, EchoPaletteKey> = {
  standard: "downvision",
  den: "classic",
  noc: "spektrum",
};

export const isEchoPalette = (key: unknown): key is EchoPaletteKey =>
  typeof key === "string" && Object.hasOwn(echoPalettes, key);

/** Takes what can be used of a stored record. */
export function readEchoSettings(stored: Record<string, unknown>): EchoSettings {
  const settings = { ...defaults };
  const { sens, pal, fsz, flab } = stored;
  if (typeof sens === "number" && sens >= 0 && sens <= 100) settings.sens = sens;
  if (isEchoPalette(pal)) settings.pal = pal;
  else if (typeof pal === "string" && Object.hasOwn(renamed, pal)) settings.pal = renamed[pal];
  if (fsz === "M" || fsz === "L") settings.fsz = fsz;
  if (flab === "up" || flab === "down") settings.flab = flab;
  for (const key of ["fish", "snd", "hard", "ds"] as const) {
    const value = stored[key];
    if (typeof value === "boolean") settings[key] = value;
  }
  return settings;
}

export let echoSettings = readEchoSettings({});

/** Until the angler chooses colours for the live sonar, it has those of the recorded one. */
export function loadEchoSettings(): void {
  echoSettings = readEchoSettings({ pal: option("ePal"), ...readJson(ECHO_SETTINGS, asRecord, {}) });
}

export function keepEchoSetting<Key extends keyof EchoSettings>(key: Key, value: EchoSettings[Key]): void {
  echoSettings[key] = value;
  writeJson(ECHO_SETTINGS, echoSettings);
}
