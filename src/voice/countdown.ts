/**
 * The countdown before a spoken command moves the boat or drops its bait. It runs only while "stop" would be heard, so the
 * tablet itself keeps silent: no tick, no speech. A tap on the layer always cancels.
 */

import "./countdown.css";
import { steadyNow } from "../base/clock";
import { html, render } from "../base/dom";
import { hostOfLayers } from "../base/layer";
import { Auto } from "../boat/auto";
import { haltBoat, untilNextOrder } from "../boat/stop";
import { texts } from "../texts";
import { carryOut, mayAnswer } from "./carry-out";
import type { VoiceCommand } from "./commands";
import { isRecorded } from "./config";
import { isHeard, isRecorderOpen, isSpeaking, VoiceControl } from "./control";
import { setsOff, type VoiceFunction } from "./functions";
import { voiceMessage } from "./message";
import { isHeardByNetwork } from "./neural-config";
import { Speaker } from "./speech";
import { beep } from "./tone";

const SECONDS = 5;
const STEP = 100;
/** At its end the countdown waits for a word that is being spoken, at most this long; in ms. */
const LONGEST_WORD = 2000;
/** A longer gap between two steps means that the tablet slept: the countdown starts anew; in ms. */
const SLEPT = 1000;
/** The layer stays this long for a finger that was on its way when the countdown ended; in ms. */
const JUST_ENDED = 700;

export function countDown(fn: VoiceFunction, command: VoiceCommand): void {
  if (VoiceControl.cd || isRecorderOpen()) return;
  const action = fn.lab ?? command.name;
  const counts = untilNextOrder();
  let tapped = cancelCountdown;
  const layer = document.createElement("button");
  layer.type = "button";
  layer.className = "vcd";
  layer.addEventListener("pointerdown", () => tapped());
  // A click whose `detail` is 0 comes from the keyboard or a screen reader, without a pointerdown.
  layer.addEventListener("click", ({ detail }) => detail || tapped());
  const show = (seconds: number) =>
    render(html`<b>${texts.voice.countdown(action, seconds)}</b> <small>${howToCancel()}</small>`, layer);
  const attach = () => {
    const host = hostOfLayers();
    (host instanceof HTMLDialogElement ? document.body : host).append(layer);
  };

  let due = 0;
  let looked = steadyNow();
  const startAnew = () => {
    due = steadyNow() + 1000 * SECONDS;
  };
  const step = () => {
    if (!counts()) end();
    else if (!Auto.connected) {
      end();
      voiceMessage(texts.voice.notConnected);
    } else {
      if (!isHeard() || steadyNow() - looked > SLEPT) startAnew();
      looked = steadyNow();
      const left = due - steadyNow();
      show(Math.max(1, Math.ceil(left / 1000)));
      if (left <= 0 && !(isSpeaking() && left > -LONGEST_WORD)) finish();
    }
  };
  const timer = setInterval(step, STEP);
  const end = () => {
    clearInterval(timer);
    VoiceControl.cd = null;
    tapped = () => {};
    layer.classList.add("gone");
    setTimeout(() => {
      document.removeEventListener("fullscreenchange", attach);
      layer.remove();
    }, JUST_ENDED);
  };
  const finish = () => {
    end();
    // A tap that comes just too late was meant to cancel: it stops the boat. Dropped bait can't be taken back.
    if (setsOff(fn)) tapped = haltBoat;
    void carryOut(fn, command);
  };

  VoiceControl.cd = { fn, end };
  startAnew();
  beep(660, 0.12);
  if (mayAnswer(command)) Speaker.say(texts.voice.announced(action, SECONDS));
  show(SECONDS);
  attach();
  document.addEventListener("fullscreenchange", attach);
}

/** Names the angler's own word for "stop", but only while it would be heard. */
function howToCancel(): string {
  const { tapToCancel, sayToCancel } = texts.voice;
  const stop = VoiceControl.cfg.cmds.find(
    (command) => command.fn === "stop" && command.name && (isRecorded(command) || isHeardByNetwork(command)),
  );
  return stop && isHeard() ? sayToCancel(stop.name) : tapToCancel;
}

/** Ends a countdown, and says so. */
export function cancelCountdown(): void {
  if (!VoiceControl.cd) return;
  VoiceControl.cd.end();
  beep(330, 0.25);
  voiceMessage(texts.voice.cancelled);
}
