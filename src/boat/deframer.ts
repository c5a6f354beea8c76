/** Cuts the boat's bytes, which arrive in any pieces, into frames. */

import { FRAME_OVERHEAD, SYNC } from "./frames";

export interface ReceivedFrame {
  command: number;
  payload: Uint8Array;
}

export class Deframer {
  private rest = new Uint8Array(0);

  /** Called for a new link, which must not complete half a frame of the old one. */
  clear(): void {
    this.rest = new Uint8Array(0);
  }

  /** Gives the frames that are complete now, without checking their checksums. */
  take(bytes: Uint8Array): ReceivedFrame[] {
    const all = new Uint8Array(this.rest.length + bytes.length);
    all.set(this.rest);
    all.set(bytes, this.rest.length);
    const frames: ReceivedFrame[] = [];
    let at = 0;
    while (all.length - at >= FRAME_OVERHEAD) {
      if (all[at] !== SYNC) {
        at++;
        continue;
      }
      const end = at + FRAME_OVERHEAD + all[at + 2];
      if (end > all.length) break;
      frames.push({ command: all[at + 1], payload: all.slice(at + 3, end - 2) });
      at = end;
    }
    this.rest = all.slice(at);
    return frames;
  }
}
