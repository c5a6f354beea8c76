/** Collects the microphone's sound in the audio thread, where a busy page can't hold it up, and posts it block by block. */

import { BLOCK } from "./samples";

/** The browser defines this class in audio worklets only. */
declare class AudioWorkletProcessor {
  readonly port: MessagePort;
}
declare function registerProcessor(name: string, processor: typeof AudioWorkletProcessor): void;

class Capture extends AudioWorkletProcessor {
  private block = new Float32Array(BLOCK);
  private filled = 0;

  process([[sound]]: Float32Array[][]): boolean {
    if (!sound) return true;
    this.block.set(sound, this.filled);
    this.filled += sound.length;
    if (this.filled === BLOCK) {
      this.port.postMessage(this.block, [this.block.buffer]);
      this.block = new Float32Array(BLOCK);
      this.filled = 0;
    }
    return true;
  }
}

registerProcessor("capture", Capture);
