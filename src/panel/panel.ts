/** The autopilot's panel: its opening with the boat mode, its message line, and the settings that belong to no other room. */

import { showAccessNotice } from "../app/access";
import { hasAccess } from "../app/session";
import { byId } from "../base/dom";
import { Auto } from "../boat/auto";
import { closeSides } from "../boat/buttons";
import { panelMessage } from "../boat/messages";
import { menuOpen } from "../map/operations";
import { texts } from "../texts";
import { QLMQV } from "./boat-mode";
import { tabBat } from "./status";

export function setUpAutopilotPanel(): void {
  Auto.open.perform(open);
  Auto.close.perform(close);
  for (const id of ["hdrAuto", "autoBtn"]) {
    byId(id).addEventListener("click", () => (hasAccess() ? Auto.open() : showAccessNotice()));
  }
  document.addEventListener("fullscreenchange", keepWayToStop);
  byId("qClose").addEventListener("click", () => Auto.close());
  byId("autoClose").addEventListener("click", () => (QLMQV.open ? closeSides() : Auto.close()));
  byId("autoSpace").addEventListener("change", changeSpacing);
}

/** The button of the boat mode comes along into the full screen, which shows it while a boat is connected. */
function keepWayToStop(): void {
  const button = byId("hdrAuto");
  if (document.fullscreenElement) document.fullscreenElement.append(button);
  else byId("hdrLive").after(button);
}

function open(): void {
  Auto.active = true;
  // First: it asks for the page's layout, which all others change.
  QLMQV.show();
  byId("autoPanel").hidden = false;
  panelMessage("");
  menuOpen(false);
  tabBat();
  Auto.renderBat();
  Auto.renderCtl();
}

function close(): void {
  Auto.active = false;
  byId("autoPanel").hidden = true;
  QLMQV.hide();
}

function changeSpacing(): void {
  if (Auto.hasRoute) panelMessage(texts.panel.mission.spacingLater);
  else if (Auto.rect) Auto.gen();
}
