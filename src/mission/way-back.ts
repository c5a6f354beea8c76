/** The boat comes home in an arc or by the angler's own route: that goes to it like any route. */

import { requestBoatMap } from "../automap/operations";
import { Auto } from "../boat/auto";
import type { Waypoint } from "../boat/frames";
import { endMission, letGo, standStill, startAutopilot } from "../boat/stop";
import { texts } from "../texts";
import { Back, Home, type Place, type WayBack, Zones } from "./members";
import { sendRoute } from "./upload";

type Say = (text: string) => void;

export function setUpWayBack(): void {
  Back.run.perform(run);
}

function run(home: Place, say: Say): boolean {
  const way = Back.mode();
  if (way === "classic") return false;
  const words = texts.mission.commands;
  const wps = Back.build(way, home);
  if (!wps) {
    say(words.noWay[way]);
    return false;
  }
  const crossed = Zones.routeBad(wps);
  if (crossed) {
    standStill(`${crossed} ${words.wayBlocked}`);
    return true;
  }
  // The angler may have walked away from his home: the boat mustn't stay out there for that.
  if (!Home.ready()) return false;
  letGo(() => void follow(wps, way));
  return true;
}

async function follow(wps: Waypoint[], way: Exclude<WayBack, "classic">): Promise<void> {
  // On its way home from now on: the zones are watched while the route is still being sent.
  Object.assign(Auto, { wps: [], rect: null, mission: "home" });
  const sending = sendRoute(wps);
  endMission();
  Auto.est();
  const words = texts.mission.commands;
  const outcome = await sending;
  if (outcome === "overtaken") return;
  const underWay = `🏠 ${words.comesBack[way]} ${words.stopStops}`;
  if (outcome === "sent" && startAutopilot(underWay)) {
    Auto._retPath = wps;
    Auto.renderCtl();
    requestBoatMap();
  } else standStill(words.notReturned);
}
