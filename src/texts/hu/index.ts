import type { Texts } from "..";
import { account } from "./account";
import { automap } from "./automap";
import { boat } from "./boat";
import { colours } from "./colours";
import { dialogs } from "./dialogs";
import { drawer } from "./drawer";
import { echo } from "./echo";
import { guides } from "./guides";
import { hints } from "./hints";
import { lakes } from "./lakes";
import { legal } from "./legal";
import { library } from "./library";
import { live } from "./live";
import { manual } from "./manual";
import { map } from "./map";
import { mission } from "./mission";
import { neural } from "./neural";
import { news } from "./news";
import { panel } from "./panel";
import { pins } from "./pins";
import { places } from "./places";
import { popups } from "./popups";
import { scan } from "./scan";
import { settings } from "./settings";
import { share } from "./share";
import { tools } from "./tools";
import { tour } from "./tour";
import { updates } from "./updates";
import { view3d } from "./view3d";
import { voice } from "./voice";
import { wizard } from "./wizard";

export const hu: Texts = {
  lang: "hu",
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
  news,
  neural,
  panel,
  colours,
  pins,
  places,
  lakes,
  popups,
  tools,
  share,
  wizard,
  hints,
  tour,
  updates,
  view3d,
  voice,
  manual,
  guides,
};
