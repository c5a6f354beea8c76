import type { Texts } from "..";

export const scan: Texts["scan"] = {};
