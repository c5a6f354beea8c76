import type { Texts } from "..";

export const live: Texts["live"] = {
  recording: {},
  upkeep: {},
  panel: {},
  echogram: {},
  downscan: {},
};
