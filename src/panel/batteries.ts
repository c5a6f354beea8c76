/** The batteries of the boat, its remote control and the tablet, for the panel and for the header. */

import { Auto } from "../boat/auto";

/** In percent; NaN when it isn't known. */
export interface Charge {
  level: number;
  charging: boolean;
}

const LOW = 20;
const MIDDLE = 40;

/** A level of 0 for the remote control means that it hasn't reported one. */
export function charges(): Record<"boat" | "ctl" | "tab", Charge> {
  const { bat, tab } = Auto;
  return {
    boat: { level: bat?.boat ?? Number.NaN, charging: bat?.boatChg ?? false },
    ctl: { level: bat?.ctl || Number.NaN, charging: bat?.ctlChg ?? false },
    tab: { level: tab ? tab.level * 100 : Number.NaN, charging: tab?.charging ?? false },
  };
}

export const levelClass = (level: number) => (level < LOW ? "low" : level < MIDDLE ? "mid" : "");
