import type { Texts } from "..";
import { app } from "./app";
import { drawer } from "./drawer";
import { legal } from "./legal";
import { map } from "./map";
import { pins } from "./pins";
import { places } from "./places";
import { scan } from "./scan";
import { settings } from "./settings";

export const cs: Texts = { lang: "cs", app, legal, drawer, settings, scan, map, pins, places };
