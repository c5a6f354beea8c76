/** What this folder sets up at the start, in this order. */

import type { SetUpSteps } from "../base/set-up-steps";
import { setUpAnnouncements } from "./announcements";
import { setUpAnnouncementsScreen } from "./announcements-screen";
import { setUpVoiceButtons } from "./buttons";
import { setUpVoiceControl } from "./entry";

export const voice: SetUpSteps = [
  ["voice control", setUpVoiceControl],
  ["buttons", setUpVoiceButtons],
  ["announcements", setUpAnnouncements],
  ["announcements: screen", setUpAnnouncementsScreen],
];
