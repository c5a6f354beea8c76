import type { Texts } from "..";
import { app } from "./app";
import { dialogs } from "./dialogs";
import { drawer } from "./drawer";
import { legal } from "./legal";
import { map } from "./map";
import { pins } from "./pins";
import { places } from "./places";
import { scan } from "./scan";
import { settings } from "./settings";

export const hu: Texts = { lang: "hu", app, dialogs, legal, drawer, settings, scan, map, pins, places };
