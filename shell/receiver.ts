/** Takes files in slices of base64, as the shell does: all but the last have the full size. */

/** 786,432 bytes, which need no padding. */
const SLICE = 1_048_576;

export interface ReceivedFile {
  name: string;
  type: string;
  bytes: Uint8Array;
}

export class Receiver {
  private last = 0;
  private readonly open = new Map<number, { name: string; type: string; slices: string[] }>();

  constructor(private readonly complete: ReceivedFile[]) {}

  begin(name: string, type: string): number | false {
    if (!name || /[\\/]/.test(name)) return false;
    this.open.set(++this.last, { name, type: type || "application/octet-stream", slices: [] });
    return this.last;
  }

  chunk(file: number, base64: string): boolean {
    const slices = this.open.get(file)?.slices;
    const wellFormed =
      base64.length > 0 && base64.length <= SLICE && (slices?.at(-1) ?? "").length % SLICE === 0;
    if (!slices || !wellFormed) return false;
    slices.push(base64);
    return true;
  }

  end(file: number): ReceivedFile | null {
    const received = this.open.get(file);
    if (!received) return null;
    this.open.delete(file);
    const text = received.slices.map(atob).join("");
    const bytes = Uint8Array.from(text, (character) => character.charCodeAt(0));
    const whole = { name: received.name, type: received.type, bytes };
    this.complete.push(whole);
    return whole;
  }

  abort(file: number): void {
    this.open.delete(file);
  }
}
