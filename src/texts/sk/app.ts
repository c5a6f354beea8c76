import type { Texts } from "..";

export const app: Texts["app"] = {};
