/** The neural recogniser's section of the menu, and how it joins the keyword recogniser. */

import "./neural-screen.css";
import { options } from "../base/controls";
import { wordAfter } from "../base/counted";
import { byId, html, query, render, setText } from "../base/dom";
import { icon } from "../base/icons";
import { storedChanged } from "../base/stored-changes";
import { texts } from "../texts";
import { VoiceControl, voiceChanged } from "./control";
import { NOISE } from "./examples";
import { microphoneListens, soundCame, wordSaid } from "./microphone";
import { examplesOf, NeuralVoice, saveNeuralConfig } from "./neural-config";
import {
  forgetExamples,
  loadNeuralVoice,
  recordExamples,
  startNeuralVoice,
  stopNeuralVoice,
  takeSound,
  trainNeuralVoice,
  trainWhenIdle,
} from "./neural-voice";

const IDLE_EVERY = 30_000;
/** Time until the network has judged a word that has just ended, in ms: half a second for the picture, the rest to score it. */
const LOOKED_AT = 800;

/**
 * Call it once, when the list of commands is in the page: each call adds another section, timer
 * and set of listeners, and nothing removes them. Without the list it connects nothing, so the
 * network gets no sound either.
 */
export function setUpNeuralVoice(): void {
  const list = query("#vcList");
  if (!list) return;
  const words = texts.voice.neural;
  const section = document.createElement("section");
  section.className = "vnwrap";
  render(
    html`
      <h3 class="vnh">${words.title}</h3>
      <p class="vcnote hint">${words.about}</p>
      <div id="vnBox"></div>
    `,
    section,
  );
  // Has to come before the first `show`, which looks its box up by id.
  list.parentElement!.append(section);
  show();
  const group = list.closest("details");
  group?.addEventListener("toggle", () => group.open && show());
  // The list follows the angler's words. A redraw during a training would overwrite its progress.
  voiceChanged.also(() => NeuralVoice.busy || show());

  soundCame.also(takeSound);
  // `closeMicrophone` reports false even if the microphone was closed already, so the stop can
  // come without a start before it.
  microphoneListens.also((on) => {
    if (on) void startNeuralVoice();
    else stopNeuralVoice();
  });
  wordSaid.also(() => {
    if (!NeuralVoice.listening) return;
    // A counter and not a flag, because words can overlap: with one ending at 0 ms and one at 500
    // ms it goes 1, 2, back to 1 at 800 and to 0 at 1300. Each word takes back its own step, even
    // if the network stops listening meanwhile.
    VoiceControl.comparing++;
    setTimeout(() => VoiceControl.comparing--, LOOKED_AT);
  });
  setInterval(trainWhenIdle, IDLE_EVERY);
  storedChanged.also((keys) => {
    // Has to be the key under which neural-config.ts stores the settings.
    if (!keys.includes("qlm-vn")) return;
    forgetExamples();
    show();
  });
}

/**
 * Draws the whole section afresh from the shared state. This also resets the status line, so a
 * message that stood there is lost.
 */
function show(): void {
  const words = texts.voice.neural;
  const { cfg } = NeuralVoice;
  const { cmds } = VoiceControl.cfg;
  const row = (name: string, label: string, button: unknown) => html`
    <div class="vnrow">
      <span>${name} – <b>${examplesOf(label)}</b> ${wordAfter(examplesOf(label), words.recordings)}</span>
      ${button}
    </div>
  `;
  const check = (id: string, label: string, on: boolean, set: (box: HTMLInputElement) => void) => html`
    <label class="switch vcck">
      <span>${label}</span>
      <input id=${id} type="checkbox" .checked=${on} @change=${({ target }: Event) => set(target as HTMLInputElement)} />
    </label>
  `;
  const content = html`
    ${
      cmds.length
        ? cmds.map(({ id, name }) =>
            row(
              name || words.noName,
              id,
              html`<button class="vnrec" type="button" data-id=${id} @click=${() => recordCommand(id)}>${icon("mic")} ${words.record}</button>`,
            ),
          )
        : html`<p class="vcnote hint">${words.noCommands}</p>`
    }
    ${row(
      words.noise,
      NOISE,
      html`<button id="vnNoise" type="button" @click=${() => void recordExamples(NOISE, words.noiseName)}>${icon("waves")} ${words.recordNoise}</button>`,
    )}
    <div class="vnrow">
      <button id="vnTrain" type="button" @click=${() => void trainNeuralVoice()}>${icon("brain")} ${words.train}</button>
      <span id="vnSt" role="status"></span>
    </div>
    ${check("vnUse", words.use, cfg.use, (box) => void use(box))}
    ${check("vnLearn", words.learn, cfg.learn, ({ checked }) => {
      cfg.learn = checked;
      saveNeuralConfig(cfg);
    })}
    <label class="shrow vcck">
      <span>${words.sensitivity}</span>
      <select
        id="vnThr"
        @change=${({ target }: Event) => {
          cfg.thr = Number((target as HTMLSelectElement).value);
          saveNeuralConfig(cfg);
        }}
      >${options([
        [65, words.looser],
        [80, words.standard],
        [90, words.stricter],
      ])}</select>
    </label>
  `;
  render(content, byId("vnBox"));
  // A click changes the box without the template knowing, so the state is set once more directly.
  byId<HTMLInputElement>("vnUse").checked = cfg.use;
  // Works only after the options have been drawn. The stored value may be any number: 75 matches
  // none of the three options and leaves the select empty.
  byId<HTMLSelectElement>("vnThr").value = String(cfg.thr);
  setText(byId("vnSt"), cfg.trained ? words.trained : words.untrained);
}

function recordCommand(id: string): void {
  // The button holds only the id. Looking the command up at the click gives its present name, and
  // does nothing if it is gone.
  const command = VoiceControl.cfg.cmds.find((candidate) => candidate.id === id);
  if (command) void recordExamples(id, command.name || texts.voice.neural.command);
}

/**
 * Turns the network on or off for the user. The wish is stored before the slow load, so that a
 * second click during the load can withdraw it, and it is taken back if there is no model in the
 * end.
 */
async function use(box: HTMLInputElement): Promise<void> {
  const { cfg } = NeuralVoice;
  const set = (on: boolean) => {
    cfg.use = on;
    saveNeuralConfig(cfg);
  };
  set(box.checked);
  if (!cfg.use) {
    stopNeuralVoice();
    return;
  }
  if (!NeuralVoice.model) {
    // A failed load is only logged; `model` then stays false and the code below unticks the box.
    await loadNeuralVoice().catch((error) => console.warn("neural recogniser:", error));
  }
  // The user may have unticked the box while the network was loading.
  if (!cfg.use) return;
  if (NeuralVoice.model) {
    await startNeuralVoice();
    return;
  }
  // Setting and box are put back separately, since nothing here redraws the section.
  set(false);
  box.checked = false;
  setText(query("#vnSt"), texts.voice.neural.trainFirst);
}
