/** The boat's own emergency return: it tells the reason, and leaves its way for home. Nobody has called it, and nobody has to. */

import { Auto } from "../boat/auto";
import { Course, isAway } from "../boat/course";
import { turnsHome } from "../boat/driver";
import { endHold } from "../boat/standing";
import { endFollowing, say } from "../boat/stop";
import { texts } from "../texts";
import { straightHome } from "./orders";

/** The reason of a boat that can't come. */
const STUCK = 2;
const NOTICE = 10_000;

/** Runs after every status. A boat that the angler steers may tell a reason as well. */
export function noticeEmergencyReturn(): void {
  const { st, hold } = Auto;
  const { is, way } = Course.doing;
  if (!st?.water || !st.emerg || st.emerg === STUCK) return;
  if (!(isAway() || hold) || is === "sending" || way?.kind === "home" || !turnsHome()) return;
  endHold();
  endFollowing(Course.comesHome(straightHome()));
  say(`⚠️ ${texts.mission.guard.comesByItself(texts.panel.facts.causes[st.emerg - 1])}`, NOTICE);
}
