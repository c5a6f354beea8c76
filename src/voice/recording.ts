/**
 * Records a command word: ten takes of the angler's own voice, each compared with the first one. The command keeps its old
 * takes until all of the new ones are there.
 */

import "./recording.css";
import { html, render } from "../base/dom";
import { openLayer } from "../base/layer";
import { texts } from "../texts";
import { hundredths } from "./commands";
import { saveVoiceConfig } from "./config";
import { type Recording, VoiceControl, voiceChanged } from "./control";
import { cancelCountdown } from "./countdown";
import { tellHeard } from "./heard";
import { calib, dtw, norm, type VoiceFrame } from "./keywords";
import { voiceMessage } from "./message";
import { closeMicrophone, openMicrophone } from "./microphone";
import { beep } from "./tone";

/**
 * Good takes needed before the command is changed; the same number turns the dialog's button from
 * cancel to done.
 */
export const VOICE_TAKES = 10;
/** A take this far from the first one is another word, or a noise. */
const FARTHEST = 7;
/**
 * Milliseconds between two updates of the level bar.
 */
const LEVEL_STEP = 80;
/** Share of the shown level that is left after each step. */
const FALL = 0.7;
/**
 * Milliseconds that the final message stays before the dialog closes by itself.
 */
const READ_FOR = 1800;

interface Message {
  text: string;
  look?: "ok" | "bad" | "";
}

interface Dialog {
  /** Without a new message the last one stays. */
  show(taken: number, message?: Message): void;
  remove(): void;
}

/**
 * The recorder on screen, or null. Its identity matters too: the closing timer in `addTake`
 * compares it to tell its own dialog from a later one.
 */
export let dialog: Dialog | null = null;

export async function recordWord(id: string): Promise<void> {
  const command = VoiceControl.cfg.cmds.find((candidate) => candidate.id === id);
  if (!command) return;
  const { name } = command;
  if (!name.trim()) {
    voiceMessage(texts.voice.nameFirst);
    return;
  }
  const own = { id, name, takes: [] };
  // Set before the wait below, so that this object marks the attempt: whoever replaces it makes
  // this call give up.
  VoiceControl.rec = own;
  cancelCountdown();
  const listens = await openMicrophone();
  if (VoiceControl.rec !== own) return;
  if (!listens) {
    VoiceControl.rec = null;
    return;
  }
  // A word begun before the dialog appears must not become the first take, with which the others
  // are compared.
  VoiceControl.st?.drop();
  openRecorder(own);
}

/**
 * Replaces an open dialog by `remove` and not by `closeRecorder`, which would clear the recording
 * that has just been set.
 */
export function openRecorder({ name, takes }: Recording): void {
  dialog?.remove();
  dialog = open(name);
  dialog.show(takes.length, { text: texts.voice.sayIt(name) });
}

function open(name: string): Dialog {
  const words = texts.voice.recording;
  const layer = document.createElement("div");
  layer.className = "vco";
  layer.setAttribute("role", "dialog");
  layer.setAttribute("aria-modal", "true");
  layer.setAttribute("aria-label", words.title(name));
  let said: Message = { text: "" };
  // Keeps the message for later calls: the default is read at each call, so a call with a count
  // alone repeats the last text and look.
  const show = (taken: number, message = said) => {
    said = message;
    const { text, look = "" } = said;
    render(
      html`
        <div class="vcobox">
          <h2 class="vcot">${words.title(name)}</h2>
          <p class="vcocnt"><b>${taken}</b> / ${VOICE_TAKES}</p>
          <div class="vcodots" aria-hidden="true">
            ${Array.from({ length: VOICE_TAKES }, (_, i) => html`<i class=${i < taken ? "on" : ""}></i>`)}
          </div>
          <div class="vcolvl" aria-hidden="true"><i></i></div>
          <p class="vcomsg ${look}" role="status">${text}</p>
          <p class="vcohint hint">${words.hint}</p>
          <div class="vcobt">
            <button class="vcocancel" type="button" @click=${closeRecorder}>
              ${taken < VOICE_TAKES ? texts.app.dialogs.cancel : texts.voice.done}
            </button>
          </div>
        </div>
      `,
      layer,
    );
  };
  // The first drawing has to come before the bar is looked up and the layer opened, since both
  // need elements of the template.
  show(0);
  const bar = layer.querySelector<HTMLElement>(".vcolvl > i")!;
  const meter = setInterval(() => {
    bar.style.scale = `${VoiceControl.level} 1`;
    // Makes the bar sink when no new sound raises it: a level of 1 is down to about 0.17 after
    // five steps, or 0.4 s.
    VoiceControl.level *= FALL;
  }, LEVEL_STEP);
  const closeLayer = openLayer(layer, {
    onEscape: closeRecorder,
    focus: () => layer.querySelector<HTMLElement>(".vcocancel")!.focus(),
    isModal: true,
    staysVisible: true,
  });
  return {
    show,
    // Takes down just the dialog and its timer. The recording and the microphone are the business
    // of `closeRecorder`.
    remove() {
      clearInterval(meter);
      closeLayer();
      layer.remove();
    },
  };
}

/**
 * Takes a word while a recording runs, else ignores it. The first take is accepted unchecked and
 * becomes the measure; a later one at a distance of exactly 7 still counts, while one at 7.01 is
 * refused and leaves the count as it was.
 */
export function addTake(frames: VoiceFrame[]): void {
  const { rec } = VoiceControl;
  if (!rec) return;
  const { takes, name } = rec;
  const words = texts.voice.recording;
  // Rounded before it is compared, so that distances are measured on the very numbers that are
  // stored.
  const take = norm(frames).map((frame) => frame.map(hundredths));
  if (takes.length && dtw(take, takes[0]) > FARTHEST) {
    dialog?.show(takes.length, { text: words.different(name), look: "bad" });
    beep(330, 0.15);
    return;
  }
  takes.push(take);
  beep(990, 0.08);
  if (takes.length < VOICE_TAKES) {
    dialog?.show(takes.length, { text: words.again(name) });
    return;
  }

  // Ends the recording first, so that a further word adds no eleventh take; `rec` and `takes`
  // still hold the finished one here.
  VoiceControl.rec = null;
  // The commands may have been loaded anew since the recorder was opened.
  const command = VoiceControl.cfg.cmds.find(({ id }) => id === rec.id);
  // Templates and threshold change together, as the threshold is calculated from these takes. A
  // command that is gone by now gets nothing.
  if (command) Object.assign(command, { tpl: takes, thr: hundredths(calib(takes)) });
  saveVoiceConfig();
  const text = words.recorded(name, takes.length);
  tellHeard(text, true);
  const own = dialog;
  own?.show(takes.length, { text, look: "ok" });
  // If this dialog was closed by hand and another opened within the 1.8 s, the timer leaves the
  // new one alone.
  setTimeout(() => own === dialog && closeRecorder(), READ_FOR);
}

/** Drops the word that is being said, or it could be taken for a command. */
export function closeRecorder(): void {
  if (!dialog) return;
  dialog.remove();
  dialog = null;
  VoiceControl.rec = null;
  VoiceControl.st?.drop();
  // The microphone may have been opened just for the recording; it stays open if voice control is
  // on.
  if (!VoiceControl.cfg.on) closeMicrophone();
  voiceChanged();
}
