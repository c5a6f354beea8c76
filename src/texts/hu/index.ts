/*
 * Joins the separate groups of Hungarian wording into one object with the language code beside
 * them. A new group has to be imported and also listed in the object. The Texts type makes the
 * compiler report a required group that was left out.
 */
import type { Texts } from "..";
import { app } from "./app";
import { automap } from "./automap";
import { base } from "./base";
import { boat } from "./boat";
import { echo } from "./echo";
import { library } from "./library";
import { live } from "./live";
import { manual } from "./manual";
import { map } from "./map";
import { mission } from "./mission";
import { panel } from "./panel";
import { pins } from "./pins";
import { places } from "./places";
import { scan } from "./scan";
import { settings } from "./settings";
import { share } from "./share";
import { simulator } from "./simulator";
import { start } from "./start";
import { survey } from "./survey";
import { view3d } from "./view3d";
import { voice } from "./voice";

export const hu: Texts = {
  lang: "hu",
  base,
  scan,
  app,
  boat,
  echo,
  map,
  view3d,
  library,
  live,
  pins,
  places,
  survey,
  automap,
  mission,
  panel,
  manual,
  settings,
  share,
  simulator,
  voice,
  start,
};
