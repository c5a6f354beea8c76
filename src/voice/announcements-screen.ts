/** The menu's group of voice announcements: which events are told, in which words, and in which voice. */

import "./screen.css";
import { type Choices, options } from "../base/controls";
import { html, live, render } from "../base/dom";
import { icon } from "../base/icons";
import { storedChanged } from "../base/stored-changes";
import { addDrawerGroup } from "../map/drawer";
import { texts } from "../texts";
import { type AnnounceEvent, Announcer, announceEvents, eventWords } from "./announcements";
import { Speaker } from "./speech";

/**
 * `maxlength` holds back typing only. A longer text that is already stored is still shown and
 * spoken whole.
 */
const TEXT_LENGTH = 120;
/** Letters that fit on one line. */
const LINE_LENGTH = 30;

export function setUpAnnouncementsScreen(): void {
  const group = addDrawerGroup({ key: "volume-2", title: texts.voice.announcements.title, order: 120 });
  const body = group.querySelector<HTMLElement>(".opts")!;
  body.classList.add("vcbox");
  // Reads `Announcer.cfg` and the voices anew each time, so it can be called as often as needed.
  const show = () => render(settings(), body);
  // The shell knows its voices only once its speech is ready.
  group.addEventListener("toggle", show);
  // `setUpAnnouncements` has a listener for the same event that replaces `Announcer.cfg`. It has
  // to run before this one, or the old settings are shown.
  storedChanged.also(show);
}

const settings = () => html`
  <p class="vcnote hint">${texts.voice.announcements.intro}</p>
  <label class="switch vcck">
    <span>${texts.voice.announcements.on}</span>
    <input id="anOn" type="checkbox" .checked=${live(Announcer.cfg.on)} @change=${switchOn} />
  </label>
  <div id="anEv">${announceEvents.map(row)}</div>
  <div id="anVoiceBox">${voice()}</div>
`;

function switchOn({ target }: Event): void {
  Announcer.cfg.on = (target as HTMLInputElement).checked;
  Announcer.save();
  // `test` speaks even while announcements are off, so without this condition switching off would
  // be answered aloud too.
  if (Announcer.cfg.on) Announcer.test();
}

function row(event: AnnounceEvent) {
  const { label, text: usual } = eventWords(event);
  // An event without an entry is told, in the usual words.
  const { off = false, text = "" } = Announcer.cfg.ev[event] ?? {};
  const set = (change: { off: boolean } | { text: string }) => {
    // The entry is read again here because `off` and `text` date from the last rendering, and
    // `set` doesn't render. With "Bait is in." stored, clearing the tick gives `off: true` and
    // keeps the text.
    Announcer.cfg.ev[event] = { off: false, text: "", ...Announcer.cfg.ev[event], ...change };
    Announcer.save();
  };
  const field = ({ target }: Event) => target as HTMLInputElement;
  const play = ({ currentTarget }: Event) => {
    // Takes what stands in the field now, as `text` may be out of date. `currentTarget` is the
    // button even when the tap lands on its icon. An empty field plays the usual words.
    const own = (currentTarget as HTMLElement).parentElement?.querySelector<HTMLTextAreaElement>(".antx");
    Speaker.say(own?.value.trim() || usual);
  };
  // The tick means "told", the reverse of `off`. With no text of his own the rows are counted for
  // the placeholder: 31 letters need two rows, 30 need one. In the handlers `event` is the DOM
  // event, while `set` still writes to the row's own event.
  return html`
    <div class="anrow">
      <label>
        <input type="checkbox" .checked=${live(!off)} @change=${(event: Event) => set({ off: !field(event).checked })} />
        ${label}
      </label>
      <textarea
        class="antx"
        rows=${Math.ceil((text || usual).length / LINE_LENGTH)}
        maxlength=${TEXT_LENGTH}
        placeholder=${usual}
        aria-label=${label}
        .value=${text}
        @change=${(event: Event) => set({ text: field(event).value.trim() })}
      ></textarea>
      <button class="icon-only" type="button" title=${texts.voice.announcements.try} @click=${play}>${icon("play")}</button>
    </div>
  `;
}

function voice() {
  const words = texts.voice.announcements;
  // Called without arguments, this returns the current voice, pitch and rate.
  const set = Speaker.set();
  const voices = Speaker.has() ? Speaker.voices() : [];
  // The empty value stands for the usual voice, and is the sole choice when there is no speech.
  const names: Choices = [
    ["", words.usualVoice],
    ...voices.map(({ n, l, o }) => [n, `${n} (${o ? l : `${l}, ${words.online}`})`] as const),
  ];
  // Numbers and words are paired by position, so `words.pitches` needs four entries from low to
  // high, and `words.rates` below needs three.
  const pitches: Choices = [0.6, 0.8, 1, 1.2].map((pitch, i) => [pitch, words.pitches[i]] as const);
  const rates: Choices = [0.8, 1, 1.2].map((rate, i) => [rate, words.rates[i]] as const);
  // A select's value is a string: "0.8" is saved as the number 0.8, but a voice stays text, since
  // `Number` would turn its name into NaN and the empty choice into 0. Saving comes first, so that
  // the test is spoken with the new setting.
  const select = (id: string, label: string, choices: Choices, chosen: string | number, key: string) => html`
    <label class="shrow vcck">
      <span>${label}</span>
      <select
        id=${id}
        @change=${({ target }: Event) => {
          const { value } = target as HTMLSelectElement;
          Speaker.save({ [key]: key === "voice" ? value : Number(value) });
          Announcer.test();
        }}
      >${options(choices, chosen)}</select>
    </label>
  `;
  return html`
    ${select("anVoice", words.voice, names, set.voice, "voice")}
    ${select("anPitch", words.pitch, pitches, set.pitch, "pitch")}
    ${select("anRate", words.rate, rates, set.rate, "rate")}
    <button id="anTest" class="file fdbtn" type="button" @click=${() => Announcer.test()}>${icon("volume-2")} ${words.test}</button>
  `;
}
