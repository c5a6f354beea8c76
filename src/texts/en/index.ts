import { colours } from "./colours";
import { dialogs } from "./dialogs";
import { drawer } from "./drawer";
import { legal } from "./legal";
import { map } from "./map";
import { pins } from "./pins";
import { places } from "./places";
import { popups } from "./popups";
import { scan } from "./scan";
import { settings } from "./settings";
import { tools } from "./tools";
import { updates } from "./updates";

export const en = {
  lang: "en" as string,
  dialogs,
  legal,
  drawer,
  settings,
  scan,
  map,
  colours,
  pins,
  places,
  popups,
  tools,
  updates,
};
