/** Files for the native shell: it takes them in slices of base64 text, one call each, and writes them where users find them. */

import { attempt } from "./guard";

/** The shell's calls for one purpose. Each is looked up when it is needed, and any may be missing or fail. */
interface ShellWriter {
  begin(): ShellFile | false | undefined;
  chunk(file: ShellFile, base64: string): boolean | undefined;
  end(file: ShellFile): boolean | undefined;
  abort(file: ShellFile): void;
}

/** A multiple of three: each slice but the last is encoded without padding. */
const SLICE = 786_432;
const PART = SLICE / 4;
/** A function takes only so many arguments. */
const AT_ONCE = 8192;

/** True when the shell has the whole file. After a refusal it is told to drop what it has. */
export async function giveToShell(content: Blob, writer: ShellWriter): Promise<boolean> {
  const file = attempt("shell: new file", writer.begin);
  if (!file) return false;
  try {
    for (let at = 0; at < content.size; at += SLICE) {
      if (!writer.chunk(file, await base64Of(content.slice(at, at + SLICE)))) throw new Error("refused");
    }
    if (writer.end(file)) return true;
    throw new Error("not finished");
  } catch (error) {
    console.warn("shell: file:", error);
    attempt("shell: drop the file", () => writer.abort(file));
    return false;
  }
}

/** Encodes in parts, so that the page can do other things in between. */
export async function base64Of(slice: Blob): Promise<string> {
  let text = "";
  for (let at = 0; at < slice.size; at += PART) {
    const bytes = new Uint8Array(await slice.slice(at, at + PART).arrayBuffer());
    let characters = "";
    for (let i = 0; i < bytes.length; i += AT_ONCE) {
      characters += String.fromCharCode(...bytes.subarray(i, i + AT_ONCE));
    }
    text += btoa(characters);
  }
  return text;
}
