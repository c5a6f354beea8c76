/*
 * Gathers the English sections into one table, with each section under the name of its import. A
 * new section needs both an import and an entry in the table. The test for the editions reads this
 * table and fails on Latin letters other than a to z and ø.
 */
import { account } from "./account";
import { automap } from "./automap";
import { boat } from "./boat";
import { colours } from "./colours";
import { dialogs } from "./dialogs";
import { drawer } from "./drawer";
import { echo } from "./echo";
import { lakes } from "./lakes";
import { legal } from "./legal";
import { library } from "./library";
import { live } from "./live";
import { map } from "./map";
import { mission } from "./mission";
import { panel } from "./panel";
import { pins } from "./pins";
import { places } from "./places";
import { popups } from "./popups";
import { scan } from "./scan";
import { settings } from "./settings";
import { tools } from "./tools";
import { updates } from "./updates";
import { view3d } from "./view3d";

/**
 * `as string` keeps the type of `lang` from narrowing to the literal "en", so a type taken from
 * this table leaves room for other language codes.
 */
export const en = {
  lang: "en" as string,
  account,
  library,
  dialogs,
  echo,
  legal,
  drawer,
  settings,
  scan,
  map,
  automap,
  live,
  mission,
  boat,
  panel,
  colours,
  pins,
  places,
  lakes,
  popups,
  tools,
  updates,
  view3d,
};
