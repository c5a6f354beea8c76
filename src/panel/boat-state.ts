/** The boat's state in words, for the header: what it is doing, or why it does nothing. */

import { Auto } from "../boat/auto";
import { Course, hasMore } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import { isAnswering } from "../boat/link-quality";
import { isStopping, stopGivenUp } from "../boat/stop";
import { lowBattery } from "../mission/battery";
import { zoneAt } from "../mission/zones";
import { texts } from "../texts";

/** A boat that was told to hold its position, and has nothing left to do, doesn't count as paused: "Continue" would be wrong. */
export function isPaused(): boolean {
  const { is } = Course.doing;
  const isOnlyHeld = Auto.hold && (is === "free" || is === "done");
  return Auto.st?.paused === true && !isOnlyHeld;
}

/** Empty while the boat simply follows its way. */
export function boatState(): string {
  const { facts, screen } = texts.panel;
  const { connected, st, hold } = Auto;
  const { doing, way } = Course;
  if (!connected) return facts.notConnected;
  if (isStopping()) return texts.boat.stopping;
  if (stopGivenUp()) return texts.boat.notStopped;
  if (!st || !isAnswering()) return facts.waiting;
  if (st.emerg) return `${facts.emergency} ${facts.causes[st.emerg - 1]}`;
  if (way && !st.water) return facts.outOfWater;
  if (st.gps === 0) return facts.noGps;
  if (doing.is === "sending") return texts.mission.commands.sending;
  if (isPaused()) return facts.paused;
  if (hold) return screen.holds;
  if (standsOnItsWay()) return screen.stands;
  if (doing.is === "done" && doing.way.kind === "goto") return screen.isThere;
  if (way?.kind !== "home") return "";
  return screen.comesHome + (way.battery === null ? "" : ` · ${lowBattery(way.battery)}`);
}

/** Whether "Continue" in the panel lets the boat drive on. It isn't allowed out of a no-go zone. */
export const mayContinue = () =>
  hasMore() && boatState() === texts.panel.facts.paused && !(Auto.boat && zoneAt(Auto.boat));
