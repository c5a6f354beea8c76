/** The two buttons that switch listening on and off, in the rail and over the boat's map. They show whether it listens. */

import { query } from "../base/dom";
import { addPanelButton } from "../boat/buttons";
import { addRailButton } from "../settings/rail";
import { texts } from "../texts";
import { VoiceControl, voiceChanged } from "./control";
import { switchVoiceControl } from "./entry";

export function setUpVoiceButtons(): void {
  const label = texts.voice.button;
  // Looks at the setting at each press, not at `running`: a press switches off what is switched
  // on, even if it isn't listening.
  const press = () => void switchVoiceControl(!VoiceControl.cfg.on);
  const buttons = [
    addPanelButton({ id: "apVoice", part: "map", order: 90, icon: "mic", text: label, press }),
  ];
  buttons[0].classList.add("vcab");
  // The rail has to be in the page by now, as it isn't looked for again.
  if (query(".frail")) {
    const button = addRailButton({ order: 80, icon: "mic", label, title: label, press });
    button.classList.add("vcrb");
    buttons.push(button);
  }

  const show = () => {
    // Taken anew each time, because loading the settings replaces the `cfg` object.
    const { running, cfg } = VoiceControl;
    const listens = running && cfg.on;
    const words = texts.voice;
    const state = listens ? `\n${cfg.live ? words.listeningLive : words.listeningTest}` : "";
    for (const button of buttons) {
      button.classList.toggle("on", listens);
      button.classList.toggle("live", listens && cfg.live);
      // Built from the tip each time, so that the state line is replaced and doesn't pile up.
      button.title = words.tip + state;
      button.ariaPressed = String(listens);
    }
  };
  voiceChanged.also(show);
  show();
}
