/** The menu's group of voice control: its switches, and the list of the angler's own words. */

import "./screen.css";
import { QDlg } from "../app/dialogs";
import { type Choices, options } from "../base/controls";
import { byId, html, live, render, repeat } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import type { VoiceCommand } from "./commands";
import { isRecorded, MAX_VOICE_COMMANDS, saveVoiceConfig } from "./config";
import { VoiceControl, voiceChanged } from "./control";
import { voiceFunctionByKey, voiceFunctions } from "./functions";
import { recordWord } from "./recording";
import { setVoiceLive, setVoiceOn } from "./switches";
import { testTabletVoice } from "./tablet-voice";

/**
 * Longest name and longest reply, in characters, that the text fields let somebody type.
 */
const NAME_LENGTH = 24;
const REPLY_LENGTH = 60;
/**
 * Percentages offered for `minp`. 25 has to stay among them, because `show` falls back to it.
 */
const MATCHES = [15, 25, 35, 45, 60];

/**
 * Draws the fixed frame once, without the current settings. `show` then fills in the list and the
 * state of the controls, now and after each announced change, so the frame has to be drawn before
 * it runs.
 */
export function setUpVoiceScreen(body: HTMLElement): void {
  const words = texts.voice.screen;
  body.classList.add("vcbox");
  // Pairs of stored value and label. `show` selects by the value's text, so 1.25 in the settings
  // finds the option "1.25"; a number that isn't listed here would select nothing.
  const strictness: Choices = [
    [0.8, words.looser],
    [1, words.standard],
    [1.25, words.stricter],
  ];
  render(
    html`
      <p class="vcnote hint">${words.about}</p>
      ${check("vcOn", words.on, (on) => void setVoiceOn(on))}
      ${check("vcLive", words.live, (on) => void setVoiceLive(on))}
      ${check("vcSay", words.say, (on) => {
        VoiceControl.cfg.say = on;
        saveVoiceConfig();
        if (on) testTabletVoice();
      })}
      <div class="vcsayrow">
        <button id="vcTest" class="file fdbtn" type="button" @click=${testTabletVoice}>${icon("volume-2")} ${words.test}</button>
        <p id="vcTts" class="vcnote hint" role="status"></p>
      </div>
      <p id="vcLast" class="vclast">${words.testMode}</p>
      <div id="vcList"></div>
      <p class="vcnote hint">${words.label}</p>
      <button id="vcAdd" class="file fdbtn" type="button" @click=${add}>${icon("plus")} ${words.add}</button>
      ${choice(
        "vcMin",
        words.least,
        MATCHES.map((percent) => [percent, `${percent} %`] as const),
        (value) => {
          VoiceControl.cfg.minp = value;
        },
      )}
      ${choice("vcStrict", words.strictness, strictness, (value) => {
        VoiceControl.cfg.strict = value;
      })}
      <p class="vcnote hint">${words.advice}</p>
    `,
    body,
  );
  voiceChanged.also(show);
  show();
}

/**
 * A switch that passes its new state to `set`, which also has to see to saving. Its own state
 * comes from `show`, not from the template.
 */
const check = (id: string, label: string, set: (on: boolean) => void) => html`
  <label class="switch vcck">
    <span>${label}</span>
    <input id=${id} type="checkbox" @change=${({ target }: Event) => set((target as HTMLInputElement).checked)} />
  </label>
`;

/**
 * A select for numbers: the option's text is turned back into a number before `set` gets it, and
 * the settings are saved afterwards, so `set` has only to store the value.
 */
const choice = (id: string, label: string, choices: Choices, set: (value: number) => void) => html`
  <label class="shrow vcck">
    <span>${label}</span>
    <select
      id=${id}
      @change=${({ target }: Event) => {
        set(Number((target as HTMLSelectElement).value));
        saveVoiceConfig();
      }}
    >${options(choices)}</select>
  </label>
`;

/**
 * Brings the screen in line with the settings. The rows are keyed by id, so that deleting one
 * command leaves the other rows their own elements, with whatever is being typed in them.
 */
function show(): void {
  const { cmds, strict, minp, say, on, live: isLive } = VoiceControl.cfg;
  const rows = cmds.length
    ? repeat(cmds, ({ id }) => id, row)
    : html`<p class="vcnote hint">${texts.voice.screen.empty}</p>`;
  render(rows, byId("vcList"));
  byId("vcAdd").hidden = cmds.length >= MAX_VOICE_COMMANDS;
  byId<HTMLSelectElement>("vcStrict").value = String(strict);
  // A `minp` of 0 is shown as 25, but the setting itself stays as it is.
  byId<HTMLSelectElement>("vcMin").value = String(minp || 25);
  for (const [id, checked] of [
    ["vcSay", say],
    ["vcOn", on],
    ["vcLive", isLive],
  ] as const) {
    // The settings have the last word: a box that was ticked while `cfg.on` stayed false loses its
    // tick at the next redraw.
    byId<HTMLInputElement>(id).checked = checked;
  }
}

/** The text fields are bound without `live`, so that a redraw doesn't overwrite what is being typed. */
function row(command: VoiceCommand) {
  const words = texts.voice.screen;
  const recorded = isRecorded(command);
  /** Makes a handler that stores what a control is set to. */
  const set =
    (read: (control: HTMLInputElement) => Partial<VoiceCommand>) =>
    ({ target }: Event) => {
      // Changes the command in place, so the list in the settings has the new values before they
      // are saved and the rows redrawn.
      Object.assign(command, read(target as HTMLInputElement));
      saveVoiceConfig();
      voiceChanged();
    };
  // Choosing another function also resets the mode to the function's own, or "now", and empties
  // the reply, so that the placeholder shows the new function's usual answer. The options and the
  // box use `live`, which compares with the element's actual state: the user changes that without
  // a redraw.
  return html`
    <div class="vcrow ${recorded ? "ok" : ""}">
      <input
        class="vcn"
        type="text"
        maxlength=${NAME_LENGTH}
        placeholder=${texts.voice.word}
        aria-label=${words.word}
        .value=${command.name}
        @change=${set(({ value }) => ({ name: value.trim() }))}
      />
      <select
        class="vcf"
        aria-label=${words.function}
        @change=${set(({ value }) => ({ fn: value, mode: voiceFunctionByKey(value)?.m ?? "now", sayText: "" }))}
      >
        ${voiceFunctions().map(({ k, t }) => html`<option value=${k} .selected=${live(k === command.fn)}>${t}</option>`)}
      </select>
      <select class="vcm" aria-label=${words.mode} @change=${set(({ value }) => ({ mode: value === "count" ? value : "now" }))}>
        ${(["now", "count"] as const).map(
          (mode) =>
            html`<option value=${mode} .selected=${live(mode === command.mode)}>${words.modes[mode]}</option>`,
        )}
      </select>
      <label class="vcsy">
        <input class="vcsc" type="checkbox" .checked=${live(!command.sayOff)} @change=${set(({ checked }) => ({ sayOff: !checked }))} />
        ${words.reply}
      </label>
      <input
        class="vcsx"
        type="text"
        maxlength=${REPLY_LENGTH}
        placeholder=${voiceFunctionByKey(command.fn)?.say ?? ""}
        aria-label=${words.replyText}
        .value=${command.sayText ?? ""}
        @change=${set(({ value }) => ({ sayText: value.trim() }))}
      />
      <button class="vcrec" type="button" @click=${() => void recordWord(command.id)}>
        ${icon("mic")} ${recorded ? words.recordAgain : words.record}
      </button>
      <button class="vcdel icon-only" type="button" aria-label=${words.delete} @click=${() => void remove(command)}>✕</button>
      <small class="vcst">${recorded ? words.recorded(command.tpl.length) : words.notRecorded}</small>
    </div>
  `;
}

function add(): void {
  const { cmds } = VoiceControl.cfg;
  // The button is hidden at the limit, but only from the next redraw on, so the limit is checked
  // here as well.
  if (cmds.length >= MAX_VOICE_COMMANDS) return;
  // The time in base 36 serves as the key of the row and for finding the command again; a clock at
  // 1296 would give "c100".
  const id = `c${Date.now().toString(36)}`;
  // Starts without takes and with threshold 0; `addTake` fills in both once a recording is
  // complete.
  cmds.push({ id, name: "", fn: "leds_off", mode: "now", tpl: [], thr: 0 });
  saveVoiceConfig();
  // Has to come before the scrolling: it is the redraw that makes the new row the last element of
  // the list.
  voiceChanged();
  // The new command stands above the button, perhaps out of sight.
  byId("vcList").lastElementChild?.scrollIntoView({ behavior: "smooth", block: "nearest" });
}

/**
 * Asks first, with a dash in place of an empty name, and changes nothing unless the answer is yes.
 */
async function remove({ id, name }: VoiceCommand): Promise<void> {
  if (!(await QDlg.confirm(texts.voice.screen.deleteAsk(name || "—"), { danger: true }))) return;
  const { cfg } = VoiceControl;
  // Filters by id after the question, as the list may have changed while it was open.
  cfg.cmds = cfg.cmds.filter((command) => command.id !== id);
  saveVoiceConfig();
  voiceChanged();
}
