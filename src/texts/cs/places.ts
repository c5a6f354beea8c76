import type { Texts } from "..";

export const places: Texts["places"] = {};
