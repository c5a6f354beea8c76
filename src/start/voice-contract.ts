/**
 * What a console can call of voice control and its two recognisers, in test mode only: it brings along all of them. The
 * names are the contract, as in `contract.ts`.
 */

import { VoiceControl, voiceChanged } from "../voice/control";
import { cancelCountdown, countDown } from "../voice/countdown";
import { VoiceEngine } from "../voice/engine";
import { showChip, tellHeard } from "../voice/heard";
import { hear } from "../voice/hearing";
import { closeMicrophone, openMicrophone } from "../voice/microphone";
import { examplesOf, NeuralVoice } from "../voice/neural-config";
import { openPrompt } from "../voice/neural-prompt";
import * as neural from "../voice/neural-voice";
import { saveExamples } from "../voice/neural-worker";
import { obey } from "../voice/orders";
import * as recording from "../voice/recording";
import { setVoiceLive, setVoiceOn } from "../voice/switches";
import { beep } from "../voice/tone";
import { logWord } from "../voice/word-log";

const control = {
  start: openMicrophone,
  stop: closeMicrophone,
  onUtt: hear,
  logU: logWord,
  heard: tellHeard,
  bubble: showChip,
  fire: obey,
  countdown: countDown,
  cancel: cancelCountdown,
  beep,
  setOn: setVoiceOn,
  setLive: setVoiceLive,
  record: recording.recordWord,
  recAdd: recording.addTake,
  recCancel: recording.closeRecorder,
  ui: () => voiceChanged(),
  render: () => voiceChanged(),
};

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
  onScores: neural.judgeScores,
  learn: neural.learnPicture,
  idleTrain: neural.trainWhenIdle,
  ui: () => voiceChanged(),
};

const published = () => ({
  QLM_VOICE: Object.assign(VoiceControl, control),
  QLM_VE: VoiceEngine,
  QLM_VN: Object.assign(NeuralVoice, network),
});

export type VoiceHandles = ReturnType<typeof published>;

export function publishVoice(): void {
  Object.assign(window, published());
}
