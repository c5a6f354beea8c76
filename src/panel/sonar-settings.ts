/** The settings of the live sonar in the boat mode. */

import { byId, setText } from "../base/dom";
import { storedChanged } from "../base/stored-changes";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { isPlanBegun } from "../boat/course";
import { beamFrame } from "../boat/frames";
import { panelMessage } from "../boat/messages";
import { Mil } from "../boat/odometer";
import { trySend } from "../boat/shell-boat";
import { QLMBeep } from "../boat/tones";
import { EchoToneCurve } from "../echo/tone";
import { redrawLiveEcho } from "../live/news";
import {
  ECHO_SETTINGS,
  type EchoSettings,
  echoSettings,
  isEchoPalette,
  keepEchoSetting,
  loadEchoSettings,
  readEchoSettings,
} from "../live/settings";
import { drawMap } from "../map/drawing";
import { renderPaletteChips } from "../map/palette-chips";
import { choosePalette, paletteKey } from "../map/palettes";
import { showEstimate } from "../mission/plan";
import { texts } from "../texts";
import { percent } from "./sonar-settings-markup";

/**
 * Connects the controls of the settings panel with the values they change, and writes those values
 * back into the controls. Most changes run through `setEchoSetting`, `setBeam` or
 * `chooseMapColours`, which keep the value first and then call `showSonarSettings`, as that reads
 * everything afresh. The elements must be in the page before `setUpSonarSettings` runs, since it
 * looks them up at once to add its listeners.
 */
export function setUpSonarSettings(): void {
  loadEchoSettings();
  storedChanged.also((keys) => {
    // Without this check a change of some unrelated stored key would redraw the echo, too.
    if (!keys.includes(ECHO_SETTINGS)) return;
    loadEchoSettings();
    showSonarSettings();
    redrawLiveEcho();
  });

  const sensitivity = byId<HTMLInputElement>("qSens");
  sensitivity.addEventListener("input", () => setEchoSetting("sens", sensitivity.valueAsNumber));
  onSwitch("qFish", (on) => setEchoSetting("fish", on));
  onSwitch("qSnd", (on) => {
    setEchoSetting("snd", on);
    if (on) QLMBeep.fish();
  });
  // The key from the page is a plain string. Reading it like stored settings gives the typed value
  // that `setEchoSetting` takes; size and label go the same way.
  onChoice("qPal", (key) => setEchoSetting("pal", readEchoSettings({ pal: key }).pal));
  // The colours are shared with the recorded sonar, which has its own control.
  const colours = byId<HTMLSelectElement>("ePal");
  // The `change` event that `setEchoSetting` sends arrives here, too. The palette is kept by then,
  // so the comparison ends the round.
  colours.addEventListener("change", () => {
    const { value } = colours;
    if (isEchoPalette(value) && value !== echoSettings.pal) setEchoSetting("pal", value);
  });
  onChoice("qFsz", (key) => setEchoSetting("fsz", readEchoSettings({ fsz: key }).fsz));
  onChoice("qFlab", (key) => setEchoSetting("flab", readEchoSettings({ flab: key }).flab));
  onChoice("qTone", (key) => EchoToneCurve.set(key));
  onChoice("qMapPalD", (key) => chooseMapColours("depth", key));
  onChoice("qMapPalH", (key) => chooseMapColours("hard", key));
  // The autopilot's panel has a control for the beam, too.
  const beam = byId<HTMLSelectElement>("autoBeam");
  beam.addEventListener("change", () => setBeam(Number(beam.value)));
  onChoice("qBeamSeg", (key) => {
    // Assigning `value` fires no `change` event, so `setBeam` has to be called as well.
    beam.value = key;
    setBeam(Number(key));
  });
}

/** The cone of the boat's sonar, in degrees. A planned route stays as it is. */
export function setBeam(degrees: number): void {
  // Comes first, as `showSonarSettings` below marks the button by `Auto.beam`.
  Auto.beam = degrees;
  if (Auto.connected) trySend(beamFrame(degrees));
  const words = texts.panel.mission;
  const set = words.beamSet(degrees);
  if (!Auto.rect) panelMessage(`${set}.`);
  else if (isPlanBegun()) panelMessage(`${set}. ${words.beamOnRoute}`);
  else panelMessage(`${set} – ${words.beamOnPicture}`);
  showEstimate();
  showSonarSettings();
}

/**
 * The choice is made first, because the marked button and both maps are brought up to date from
 * it.
 */
function chooseMapColours(mode: "depth" | "hard", key: string): void {
  choosePalette(mode, key);
  renderPaletteChips();
  showSonarSettings();
  requestBoatMap();
  drawMap();
}

/**
 * Setting `checked` from code fires no `change`, so `showSonarSettings` doesn't set off `run`.
 */
function onSwitch(id: string, run: (on: boolean) => void): void {
  const box = byId<HTMLInputElement>(id);
  box.addEventListener("change", () => run(box.checked));
}

/**
 * One listener on the row serves its buttons. `closest` finds the button also when the click hit a
 * swatch or icon inside it; a click between the buttons gives no key and does nothing.
 */
function onChoice(id: string, run: (key: string) => void): void {
  byId(id).addEventListener("click", ({ target }) => {
    const key = target instanceof Element && target.closest<HTMLElement>("[data-k]")?.dataset.k;
    if (key) run(key);
  });
}

export function showSonarSettings(): void {
  const { sens, pal, fish, fsz, flab, snd, ds } = echoSettings;
  byId<HTMLInputElement>("qSens").valueAsNumber = sens;
  setText(byId("qSensV"), percent(sens));
  byId<HTMLInputElement>("qFish").checked = fish;
  byId<HTMLInputElement>("qSnd").checked = snd;
  byId<HTMLInputElement>("qDsOn").checked = ds === true;
  // From the id of a row to the `data-k` of its chosen button. The beam is a number and becomes
  // text, because `dataset` holds strings and the comparison is strict.
  const chosen = {
    qPal: pal,
    qFsz: fsz,
    qFlab: flab,
    qBeamSeg: String(Auto.beam),
    qTone: EchoToneCurve.m,
    qMapPalD: paletteKey("depth"),
    qMapPalH: paletteKey("hard"),
  };
  for (const [id, key] of Object.entries(chosen)) {
    for (const button of byId(id).querySelectorAll<HTMLElement>("[data-k]")) {
      button.classList.toggle("on", button.dataset.k === key);
      button.ariaPressed = String(button.dataset.k === key);
    }
  }
  Mil.render();
}

export function setEchoSetting<Key extends keyof EchoSettings>(key: Key, value: EchoSettings[Key]): void {
  keepEchoSetting(key, value);
  const colours = byId<HTMLSelectElement>("ePal");
  // The event is sent by hand, as an assignment alone tells no listener of the select. When the
  // user chose in `ePal` itself, both values are equal already and nothing is sent.
  if (key === "pal" && colours.value !== echoSettings.pal) {
    colours.value = echoSettings.pal;
    colours.dispatchEvent(new Event("change", { bubbles: true }));
  }
  showSonarSettings();
  redrawLiveEcho();
}
