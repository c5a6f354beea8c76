/** Packs files into a ZIP piece by piece in a worker: the page goes on, and no large file lies in the memory as a whole. */

import { AsyncDeflate, Zip, ZipPassThrough } from "fflate";

const PIECE = 1 << 20;
const LEVEL = 6;
/** A fixed time, so that the same files always pack to the same bytes. */
const ENTRY_TIME = new Date(2020, 0, 1);

/** `note` is added to each file as its comment. */
export async function packZip(files: Record<string, Blob>, note: string): Promise<Blob> {
  const packed: Blob[] = [];
  await new Promise<void>((resolve, reject) => {
    const archive = new Zip((error, bytes, last) => {
      if (error) reject(error);
      else packed.push(new Blob([bytes]));
      if (last) resolve();
    });
    addFiles(archive, files, note).catch((error) => {
      archive.terminate();
      reject(error);
    });
  });
  return new Blob(packed, { type: "application/zip" });
}

async function addFiles(archive: Zip, files: Record<string, Blob>, note: string): Promise<void> {
  for (const [name, file] of Object.entries(files)) {
    const entry = new Entry(name);
    entry.comment = note;
    archive.add(entry);
    let at = 0;
    do {
      const piece = new Uint8Array(await file.slice(at, at + PIECE).arrayBuffer());
      at += PIECE;
      await entry.pack(piece, at >= file.size);
    } while (at < file.size);
  }
  archive.end();
}

class Entry extends ZipPassThrough {
  override compression = 8;
  override mtime = ENTRY_TIME;
  private readonly worker = new AsyncDeflate({ level: LEVEL }, (...packed) => this.ondata(...packed));

  readonly terminate = () => this.worker.terminate();

  /** Settles when the worker is ready for more. */
  pack(piece: Uint8Array<ArrayBuffer>, last: boolean): Promise<void> {
    return new Promise((resolve) => {
      this.worker.ondrain = () => resolve();
      this.push(piece, last);
    });
  }

  protected override process(piece: Uint8Array<ArrayBuffer>, last: boolean): void {
    this.worker.push(piece, last);
  }
}
