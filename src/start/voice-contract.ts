/**
 * The published functions of voice control and its two recognisers, for the console. Only in test mode, because this file loads
 * all of their code.
 */

import { execute, reply, tellRecognised } from "../voice/carry-out";
import { VoiceControl, voiceChanged } from "../voice/control";
import { cancelCountdown, countDown } from "../voice/countdown";
import { VoiceEngine } from "../voice/engine";
import { withEverything } from "../voice/entry";
import type { VoiceFunction } from "../voice/functions";
import { showChip, tellHeard } from "../voice/heard";
import { hear } from "../voice/hearing";
import { closeMicrophone, openMicrophone } from "../voice/microphone";
import { examplesOf, NeuralVoice } from "../voice/neural-config";
import { openPrompt } from "../voice/neural-prompt";
import * as neural from "../voice/neural-voice";
import { saveExamples } from "../voice/neural-worker";
import { obey } from "../voice/orders";
import * as recording from "../voice/recording";
import { Speaker } from "../voice/speech";
import { setVoiceLive, setVoiceOn } from "../voice/switches";
import { testTabletVoice } from "../voice/tablet-voice";
import { beep } from "../voice/tone";
import { logWord } from "../voice/word-log";

/**
 * Publishes voice control, the engine and the neural recogniser on the window. The functions are
 * added to the app's own objects with Object.assign, so the console works on the live state and
 * not on a copy. Most entries are the app's functions under short names; the others are small
 * adapters that change arguments or results. Nothing is built or attached until publishVoice runs.
 */
const taken = () => VoiceControl.rec?.takes.length ?? 0;

const control = {
  start: openMicrophone,
  stop: closeMicrophone,
  onUtt: hear,
  logU: logWord,
  heard: tellHeard,
  bubble: showChip,
  fire: obey,
  // Gives true for each outcome except "failed".
  exec: async (work: VoiceFunction) => (await execute(work)) !== "failed",
  reply,
  testSay: tellRecognised,
  // Called as a method, so that Speaker stays its own this.
  speak: (text: string) => Speaker.say(text),
  ttsTest: testTabletVoice,
  countdown: countDown,
  cancel: cancelCountdown,
  beep,
  setOn: setVoiceOn,
  setLive: setVoiceLive,
  record: recording.recordWord,
  recAdd: recording.addTake,
  // Without a recording in progress this opens nothing and returns the empty rec.
  recOpen: () => VoiceControl.rec && recording.openRecorder(VoiceControl.rec),
  recCount: () => recording.dialog?.show(taken()),
  // The two flags rank differently: ok decides the count, bad decides the look. With both set, the
  // dialog shows the full VOICE_TAKES in the "bad" look.
  recMsg: (text: string, bad = false, ok = false) =>
    recording.dialog?.show(ok ? recording.VOICE_TAKES : taken(), {
      text,
      look: bad ? "bad" : ok ? "ok" : "",
    }),
  recCancel: recording.closeRecorder,
  recClose: recording.closeRecorder,
  // The wrapper drops whatever arguments the console passes.
  init: () => withEverything(),
  ui: () => voiceChanged(),
  render: () => voiceChanged(),
};

/** All frames in a row, with the values of the app's own pictures. */
interface Spectrogram {
  data: ArrayLike<number>;
  frameSize: number;
}

/**
 * Copies the values into bytes, rounded and clamped: 12.6 becomes 13, 300 becomes 255 and -4
 * becomes 0. The frameSize isn't passed on.
 */
const pictureOf = ({ data }: Spectrogram) => Uint8ClampedArray.from(data);

const network = {
  base: neural.modelFolder,
  load: neural.loadNeuralVoice,
  count: examplesOf,
  persist: saveExamples,
  record: neural.recordExamples,
  overlay: openPrompt,
  train: neural.trainNeuralVoice,
  startListen: neural.startNeuralVoice,
  stopListen: neural.stopNeuralVoice,
  // Without a spectrogram the scores are judged with null for the picture.
  onScores: (scores: ArrayLike<number>, labels: readonly string[], seen?: Spectrogram) =>
    neural.judgeScores(scores, labels, seen ? pictureOf(seen) : null),
  learn: (label: string, seen: Spectrogram) => neural.learnPicture(label, pictureOf(seen)),
  idleTrain: neural.trainWhenIdle,
  init: () => withEverything(),
  ui: () => voiceChanged(),
};

/** The engine's tables, but with each band's weights for all bins: the engine keeps them only from the first bin that counts. */
function tables() {
  const { fb, ...others } = VoiceEngine.init();
  const whole = fb.map(({ from, weights }) => {
    // One entry for each bin from 0 to NF / 2 inclusive, zero at first. A band with from 3 and
    // weights 0.5 and 1 becomes 0, 0, 0, 0.5, 1, then zeros. Weights that ran past the end would
    // make set throw.
    const row = new Float32Array(VoiceEngine.NF / 2 + 1);
    row.set(weights, from);
    return row;
  });
  return { ...others, fb: whole };
}

/**
 * A function, because calling it already runs the engine's init and changes the three objects.
 */
const published = () => ({
  QLM_VOICE: Object.assign(VoiceControl, control),
  QLM_VE: Object.assign(VoiceEngine, tables()),
  QLM_VN: Object.assign(NeuralVoice, network),
});

export type VoiceHandles = ReturnType<typeof published>;

export function publishVoice(): void {
  Object.assign(window, published());
}
