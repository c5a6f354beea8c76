/** The map's and the sonar's settings as their controls on the page show them at this moment. */

import type { EchoChoiceId, EchoSwitchId } from "../echo/state";
import type { FeatureId } from "./features";

/** Switches, and controls with a value. */
type SwitchId = FeatureId | "optCont" | "optTrack" | "optFish" | "optSnag" | "optProf" | EchoSwitchId;
type ChoiceId =
  "optBase" | "optBand" | "optInt" | "optAlpha" | "optSmooth" | "optExag" | "xTypeMode" | EchoChoiceId;

type Control = HTMLInputElement | HTMLSelectElement;
/** Cached, because a drawing reads the controls many times a second. */
const controls = new Map<string, Control>();

function control(id: string): Control | null {
  const known = controls.get(id);
  if (known?.isConnected) return known;
  const found = document.getElementById(id) as Control | null;
  if (found) controls.set(id, found);
  return found;
}

export const option = (id: ChoiceId) => control(id)?.value ?? "";
export const optionNumber = (id: ChoiceId) => Number(option(id));
export const isOn = (id: SwitchId) => (control(id) as HTMLInputElement | null)?.checked === true;
