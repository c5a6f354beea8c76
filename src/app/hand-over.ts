/** Hands a finished file on: to the tablet's shell, to the system's sharing, or as a download. */

import { steadyNow } from "../base/clock";
import { downloadFile } from "../base/download";
import { inDigits } from "../base/moments";
import { giveToShell } from "../base/shell-files";
import { texts } from "../texts";
import { QDlg } from "./dialogs";

const OTHER = "application/octet-stream";
/** A second request for the same file within this many ms is the second tap of a wet thumb. */
const TWICE = 500;

/** 20260517, by the tablet's clock. */
export const dateStamp = () => inDigits(Date.now())[0];

export const nat = () => window.QLM_NATIVE === true && typeof window.AndroidShell?.shareBegin === "function";

/** True once the file was handed on. Fails when the shell took the file and then refused it. */
export async function out(file: Blob, name: string, title: string): Promise<boolean> {
  if (nat()) {
    let isTaken = false;
    const given = await giveToShell(file, {
      begin() {
        const handle = window.AndroidShell?.shareBegin?.(name, file.type || OTHER);
        isTaken = Boolean(handle);
        return handle;
      },
      chunk: (handle, base64) => window.AndroidShell?.shareChunk?.(handle, base64),
      end: (handle) => window.AndroidShell?.shareEnd?.(handle, title || name),
      abort: (handle) => window.AndroidShell?.shareAbort?.(handle),
    });
    if (given) return true;
    if (isTaken) throw new Error("The tablet refused the file.");
  }
  // With a mouse, the user looks for the file among the downloads.
  if (window.matchMedia("(pointer: coarse)").matches && (await shareFile(file, name, title))) return true;
  downloadFile(name, file.type, file);
  return true;
}

let asked = { name: "", at: 0 };

/** For a button that makes a file. False when making it or handing it on failed; the user has been told. */
export async function handOn(name: string, make: () => Blob | Promise<Blob>): Promise<boolean> {
  const before = asked;
  asked = { name, at: steadyNow() };
  if (before.name === name && asked.at - before.at < TWICE) return true;
  try {
    return await out(await make(), name, "");
  } catch (error) {
    console.warn("export:", error);
    void QDlg.alert(texts.app.exportFailed);
    return false;
  }
}

/** False when the file can't be shared. A user who closes the share sheet needs no download instead. */
async function shareFile(file: Blob, name: string, title: string): Promise<boolean> {
  try {
    const files = [new File([file], name, { type: file.type })];
    if (!navigator.canShare?.({ files })) return false;
    await navigator.share({ files, title: title || name });
    return true;
  } catch (error) {
    if (error instanceof DOMException && error.name === "AbortError") return true;
    console.info("sharing:", error);
    return false;
  }
}
