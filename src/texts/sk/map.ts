import type { Texts } from "..";

export const map: Texts["map"] = {};
