import type { Texts } from "..";

export const legal: Texts["legal"] = {};
