import type { Texts } from "..";

export const pins: Texts["pins"] = {};
