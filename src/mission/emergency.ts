/** The boat's own emergency return: it tells the reason, and leaves its way for home. Nobody has called it, and nobody has to. */

import { Auto } from "../boat/auto";
import { believedPlace } from "../boat/belief";
import { Course } from "../boat/course";
import { hasTurnedBack, isBesideWay, isHeadingHome, makesStraightFor } from "../boat/driver";
import { endFollowing, say } from "../boat/stop";
import { texts } from "../texts";
import { straightHome } from "./orders";

/** The reason of a boat that can't come. */
const STUCK = 2;
const NOTICE = 10_000;

/** Runs at every position of the boat. Steered by hand it may tell a reason as well: then it goes elsewhere. */
export function noticeEmergencyReturn(): void {
  const { st } = Auto;
  const boat = believedPlace();
  const { way } = Course;
  if (!boat || !st?.water || !st.emerg || st.emerg === STUCK) return;
  if (Course.doing.is !== "under way" || way?.kind === "home") return;
  if (!hasTurnedBack() && (isBesideWay(boat) || !isHeadingHome())) return;
  endFollowing(Course.comesHome(straightHome()));
  say(comesByItself(st.emerg), NOTICE);
}

/** Why a boat drives that was told to stand. */
export function whyItLeaves(): string {
  const { st, homePt } = Auto;
  return st?.emerg && homePt && makesStraightFor(homePt) ? comesByItself(st.emerg) : texts.boat.steered;
}

const comesByItself = (reason: number) =>
  `⚠️ ${texts.mission.guard.comesByItself(texts.panel.facts.causes[reason - 1])}`;
