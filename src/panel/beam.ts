/** The cone of the boat's sonar. It changes what the sonar sees, never a route. */

import { byId } from "../base/dom";
import { Auto } from "../boat/auto";
import { sendBeam } from "../boat/controls";
import { panelMessage } from "../boat/messages";
import { texts } from "../texts";

export function setUpBeam(): void {
  Auto.setBeam.perform(setBeam);
  const select = byId<HTMLSelectElement>("autoBeam");
  select.addEventListener("change", () => Auto.setBeam(Number(select.value)));
}

function setBeam(degrees: number): void {
  Auto.beam = degrees;
  sendBeam();
  const words = texts.panel.mission;
  const set = words.beamSet(degrees);
  if (!Auto.rect) panelMessage(`${set}.`);
  else if (Auto.hasRoute) panelMessage(`${set}. ${words.beamOnRoute}`);
  else panelMessage(`${set} – ${words.beamOnPicture}`);
}
