import type { Texts } from "..";

export const base: Texts["base"] = {
  compass: ["S", "SV", "V", "JV", "J", "JZ", "Z", "SZ"],
  ago: (span) => `před ${span}`,
};
