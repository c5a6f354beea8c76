/** Opens and closes the boat mode with the autopilot's panel. */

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

/** Moves the boat mode's button into an element that fills the screen: it must be reachable there while a boat is connected. */
function keepWayToStop(): void {
  const button = byId("hdrAuto");
  if (document.fullscreenElement) document.fullscreenElement.append(button);
  else byId("hdrLive").after(button);
}

/** Draws the header with STOP first, as an old tablet needs a while for the rest of the boat mode. */
async function openAfterStop(): Promise<void> {
  // A full-screen element would cover the header, and is only closed by `openBoatMode`.
  if (!Auto.active && !document.fullscreenElement) {
    QLMQV.showStop();
    await afterFrame();
  }
  openBoatMode();
}

export function openBoatMode(): void {
  Auto.active = true;
  // First, because it reads the layout: after the other changes that would force another one.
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
