import type { Texts } from "..";

const units: Record<string, string> = { s: "másodperce", min: "perce", h: "órája", d: "napja" };

/** How long ago something was: "5 min" becomes "5 perce", because the unit takes the ending. */
const ago = (span: string) => span.replace(/[a-z]+$/, (unit) => units[unit] ?? unit);

export const base: Texts["base"] = {
  compass: ["É", "ÉK", "K", "DK", "D", "DNy", "Ny", "ÉNy"],
  ago,
};
