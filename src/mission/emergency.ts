/** Notices the boat's own emergency return: its status names a reason, and the boat leaves its way for home. */

import { Auto } from "../boat/auto";
import { Course, isAway } from "../boat/course";
import { turnsHome } from "../boat/driver";
import { endHold } from "../boat/standing";
import { endFollowing, say } from "../boat/stop";
import { texts } from "../texts";
import { straightHome } from "./orders";

/** With this reason the boat doesn't come home: it can't move. */
const STUCK = 2;
const NOTICE = 10_000;

/** Runs after every status. The reason alone isn't enough: a boat that the angler steers may report one, too. */
export function noticeEmergencyReturn(): void {
  const { st, hold } = Auto;
  const { is, way } = Course.doing;
  if (!st?.water || !st.emerg || st.emerg === STUCK) return;
  if (!(isAway() || hold) || is === "sending" || way?.kind === "home" || !turnsHome()) return;
  endHold();
  endFollowing(Course.comesHome(straightHome()));
  say(`⚠️ ${texts.mission.guard.comesByItself(texts.panel.facts.causes[st.emerg - 1])}`, NOTICE);
}
