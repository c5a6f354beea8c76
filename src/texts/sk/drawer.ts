import type { Texts } from "..";

export const drawer: Texts["drawer"] = {};
