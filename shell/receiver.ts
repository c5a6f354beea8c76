/** Takes files in slices of base64, as the shell does: all but the last have the full size. */

/** 786,432 bytes, which need no padding. */
const SLICE = 1_048_576;

export interface ReceivedFile {
  name: string;
  type: string;
  content: Blob;
}

export class Receiver {
  private last = 0;
  private readonly open = new Map<
    ShellFile,
    { name: string; type: string; slices: Blob[]; whole: boolean }
  >();

  constructor(private readonly complete: (file: ReceivedFile) => void) {}

  begin(name: string, type: string): number | false {
    if (!name || /[\\/]/.test(name)) return false;
    this.open.set(++this.last, { name, type: type || "application/octet-stream", slices: [], whole: false });
    return this.last;
  }

  chunk(file: ShellFile, base64: string): boolean {
    const received = this.open.get(file);
    if (!received || received.whole || !base64 || base64.length > SLICE) return false;
    const bytes = bytesOf(base64);
    if (!bytes) return false;
    received.slices.push(new Blob([bytes]));
    received.whole = base64.length < SLICE;
    return true;
  }

  end(file: ShellFile): boolean {
    const received = this.open.get(file);
    if (!received) return false;
    this.open.delete(file);
    const { name, type, slices } = received;
    this.complete({ name, type, content: new Blob(slices, { type }) });
    return true;
  }

  abort(file: ShellFile): void {
    this.open.delete(file);
  }
}

function bytesOf(base64: string): Uint8Array<ArrayBuffer> | null {
  if (base64.length % 4) return null;
  try {
    const text = atob(base64);
    const bytes = new Uint8Array(text.length);
    for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
    return bytes;
  } catch {
    return null;
  }
}
