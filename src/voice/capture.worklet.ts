/** Collects the microphone's sound where a busy page can't hold it up, and hands it over block by block. */

import { BLOCK } from "./samples";

/** What the browser offers to such a script alone. */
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
