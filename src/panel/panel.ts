/** The autopilot's panel: its opening with the boat mode, its message line, and the settings that belong to no other room. */

import { showAccessNotice } from "../app/access";
import { hasAccess } from "../app/session";
import { byId } from "../base/dom";
import { afterFrame } from "../base/idle";
import { Auto } from "../boat/auto";
import { panelMessage } from "../boat/messages";
import { boatChanged } from "../boat/news";
import { boatModeOpened, bringStop, closeBoatMode, closeSides } from "../boat/screen";
import { menuOpen } from "../map/drawer";
import { QLMQV } from "./boat-mode";
import { tabBat } from "./status";

export function setUpAutopilotPanel(): void {
  bringStop.perform(() => {
    if (!Auto.active) openBoatMode();
  });
  closeBoatMode.perform(close);
  for (const id of ["hdrAuto", "autoBtn"]) {
    byId(id).addEventListener("click", () => (hasAccess() ? void openAfterStop() : showAccessNotice()));
  }
  document.addEventListener("fullscreenchange", keepWayToStop);
  byId("qClose").addEventListener("click", () => closeBoatMode());
  byId("autoClose").addEventListener("click", () => (QLMQV.open ? closeSides() : closeBoatMode()));
}

/** The button of the boat mode comes along into the full screen, which shows it while a boat is connected. */
function keepWayToStop(): void {
  const button = byId("hdrAuto");
  if (document.fullscreenElement) document.fullscreenElement.append(button);
  else byId("hdrLive").after(button);
}

/** An old tablet takes a while to lay the whole screen out: STOP is seen before. */
async function openAfterStop(): Promise<void> {
  // What fills the screen covers it, and ends only with the opening.
  if (!Auto.active && !document.fullscreenElement) {
    QLMQV.showStop();
    await afterFrame();
  }
  openBoatMode();
}

export function openBoatMode(): void {
  Auto.active = true;
  // First: it asks for the page's layout, which all others change.
  QLMQV.show();
  byId("autoPanel").hidden = false;
  panelMessage("");
  menuOpen(false);
  tabBat();
  boatChanged();
  boatModeOpened();
}

function close(): void {
  Auto.active = false;
  byId("autoPanel").hidden = true;
  QLMQV.hide();
}
