/** Cuts the stream of the microphone into words: it follows the noise while nobody speaks, and takes what stands out of it. */

import { FL, frame, HOP, init, NM, type VoiceFrame } from "./keywords";

/** Counted in frames of 10 ms, loudness in natural-log units of 4.3 dB. */
interface SegmenterOptions {
  /** A frame is loud when it is this far above the noise, while nobody speaks … */
  on: number;
  /** … and while somebody does. */
  off: number;
  /** Quiet frames that end a word. */
  hang: number;
  /** Frames kept from before the first loud one. */
  pre: number;
  minF: number;
  maxF: number;
}

const USUAL: SegmenterOptions = { on: 2.2, off: 1.5, hang: 26, pre: 10, minF: 14, maxF: 150 };

/** Loud frames in a row that begin a word. */
const BEGIN = 3;
/** Quiet frames that stay at the end of a word. */
const TAIL = 6;
const HISTORY = 40;

export class Segmenter {
  /** Samples not yet consumed, and the one before them. */
  private buf = new Float32Array(0);
  private prev = 0;
  private emphasised = new Float32Array(FL);
  private fr: VoiceFrame[] = [];
  /** The noise: its log energy, and its mel bands. */
  private nf: number | null = null;
  private nm: Float32Array | null = null;
  /** A word is under way. */
  speaking = false;
  private run = 0;
  private quiet = 0;
  private start = 0;
  private o: SegmenterOptions;

  constructor(
    private heard: (word: VoiceFrame[]) => void,
    options: Partial<SegmenterOptions> = {},
  ) {
    this.o = { ...USUAL, ...options };
    init();
  }

  /** Takes samples at 16 kHz, any number of them, and hands over each word that ends in them. */
  push(samples: Float32Array): void {
    const buf = new Float32Array(this.buf.length + samples.length);
    buf.set(this.buf);
    buf.set(samples, this.buf.length);
    let at = 0;
    // Skip the digital silence that a microphone begins with: compared with it, ordinary noise would be a word.
    if (this.nf === null) while (buf[at] === 0) at++;
    for (; at + FL <= buf.length; at += HOP) {
      let before = this.prev;
      for (let p = 0; p < FL; p++) {
        const x = buf[at + p];
        this.emphasised[p] = x - 0.97 * before;
        before = x;
      }
      this.prev = buf[at + HOP - 1];
      this.step(frame(this.emphasised, 0, this.nm));
    }
    this.buf = buf.slice(at);
  }

  private step(frame: VoiceFrame): void {
    this.fr.push(frame);
    this.nf ??= frame.e;
    const loud = frame.e > this.nf + (this.speaking ? this.o.off : this.o.on);
    if (this.speaking) this.listen(loud);
    else this.wait(frame, loud);
  }

  private wait(frame: VoiceFrame, loud: boolean): void {
    this.followNoise(frame);
    const most = this.o.pre + HISTORY;
    if (this.fr.length > most) this.fr.splice(0, this.fr.length - most);
    this.run = loud ? this.run + 1 : 0;
    if (this.run < BEGIN) return;
    this.speaking = true;
    this.quiet = 0;
    this.start = Math.max(0, this.fr.length - BEGIN - this.o.pre);
  }

  private listen(loud: boolean): void {
    const { hang, minF, maxF } = this.o;
    this.quiet = loud ? 0 : this.quiet + 1;
    const endless = this.fr.length - this.start > maxF + hang;
    if (this.quiet < hang && !endless) return;
    const word = this.fr.slice(this.start, this.fr.length - Math.max(0, this.quiet - TAIL));
    if (endless) this.relearnNoise();
    this.drop();
    if (word.length >= minF && word.length <= maxF) this.heard(word);
  }

  /** Forgets the word under way: what follows doesn't belong to it. */
  drop(): void {
    this.fr = [];
    this.speaking = false;
    this.run = 0;
    this.start = 0;
  }

  /** The estimate of the noise falls fast and rises slowly. */
  private followNoise({ e, m }: VoiceFrame): void {
    const floor = this.nf ?? e;
    this.nf = floor + (e < floor ? 0.3 : 0.025) * (e - floor);
    if (!this.nm) {
      this.nm = m.slice();
      return;
    }
    const bands = this.nm;
    for (let i = 0; i < NM; i++) bands[i] += (m[i] < bands[i] ? 0.3 : 0.03) * (m[i] - bands[i]);
  }

  /** Sound that stays loud for longer than any word is the new noise: wind that rose, or a microphone that was muted before. */
  private relearnNoise(): void {
    this.nf = median(this.fr.map(({ e }) => e));
    this.nm = Float32Array.from({ length: NM }, (_, i) => median(this.fr.map(({ m }) => m[i])));
  }
}

function median(values: readonly number[]): number {
  return Float64Array.from(values).sort()[values.length >> 1];
}

/** Listens for words with a fresh idea of the noise. */
export const stream = (heard: (word: VoiceFrame[]) => void, options?: Partial<SegmenterOptions>) =>
  new Segmenter(heard, options);
