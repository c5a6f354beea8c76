/** Everything that makes a file of the map for others, and the runner that lets one of them work at a time. */

import { QDlg } from "../app/dialogs";
import { dateStamp, nat, out } from "../app/hand-over";
import { part, withPart } from "../app/parts";
import { app } from "../app/state";
import { toast } from "../app/toast";
import { sleep } from "../base/breathe";
import { byId, query, setText } from "../base/dom";
import { base64Of } from "../base/shell-files";
import { texts } from "../texts";
import { card } from "./cards";
import { box, mp4, w16, w32 } from "./mp4";
import { pdf } from "./pdf";
import { cont, fmt, nums, sizes, title } from "./settings";

/**
 * The import sits inside the callback, so the film code isn't requested before something calls
 * this.
 */
const film = () => part(() => import("./film"));
const print = () => part(() => import("./print"));

export const QLMExport = {
  busy: false,
  sizes,
  fmt,
  title,
  sleep,
  stamp: dateStamp,
  nat,
  // `slice` stops at the end of the file: with 10 bytes, start 8 and length 4 give the last 2.
  b64: (file: Blob, start: number, length: number) => base64Of(file.slice(start, start + length)),
  out,
  cont,
  nums,
  png,
  mp4ok: async (width?: number, height?: number) => (await film()).mp4ok(width, height),
  flyMp4: async (frames?: number) => (await film()).flyMp4(frames),
  video: async (frames?: number) => (await film()).video(frames),
  box,
  w32,
  w16,
  mp4,
  jpg: async (picture: HTMLCanvasElement) => (await print()).jpg(picture),
  pdf,
  pdfOut: async () => (await print()).pdfOut(),

  /** Never rejects: the user is told about a failure. */
  async run(work: () => Promise<unknown>): Promise<void> {
    // A call during a running export is dropped, not queued. The only await before the flag is set
    // lies on a path that returns, so two quick clicks can't both pass.
    if (QLMExport.busy) return;
    const words = texts.share;
    // `png` relies on this check when it reads `app.grid!`.
    if (!app.grid || app.grid.empty) {
      await QDlg.alert(words.noMap);
      return;
    }
    QLMExport.busy = true;
    const hint = query("#shHint");
    const before = hint?.textContent ?? "";
    setText(hint, words.preparing);
    // The hint isn't enough, because the menu around it closes.
    const endNotice = toast(words.preparing, Number.POSITIVE_INFINITY);
    setBoxDisabled(true);
    try {
      // The await keeps the flag, the notice and the disabled buttons in place until the work has
      // settled.
      await work();
    } catch (error) {
      console.warn("export:", error);
      // Not awaited, so the buttons come back while the message is still open.
      void QDlg.alert(texts.app.exportFailed);
    } finally {
      QLMExport.busy = false;
      endNotice();
      setText(hint, before);
      setBoxDisabled(false);
    }
  },
};

function setBoxDisabled(disabled: boolean): void {
  for (const button of document.querySelectorAll<HTMLButtonElement>("#qexp button"))
    button.disabled = disabled;
}

async function png(): Promise<boolean> {
  const picture = await card(app.grid!);
  // `toBlob` answers null instead of throwing, so the error is thrown here to make `run` show its
  // message.
  const file = await new Promise<Blob | null>((resolve) => picture.toBlob(resolve, "image/png"));
  if (!file) throw new Error("The picture can't be encoded.");
  return out(file, `qlm-rize-dur-${dateStamp()}.png`, texts.share.app);
}

/** The button in the 3-D view. */
export function setUpFlyover(): void {
  // This doesn't pass through `run`: `filmView` catches the film's failures, and the flight
  // disables the button itself.
  byId("o3Fly").addEventListener("click", () => {
    void withPart(
      () => import("./film"),
      ({ filmView }) => filmView(),
    );
  });
}
