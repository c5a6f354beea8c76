/** Films without an encoder: the flight is shown in real time, and the browser records it. */

import { QDlg } from "../app/dialogs";
import { yieldToPaint } from "../app/loading";
import { app } from "../app/state";
import { sleep } from "../base/breathe";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import type { BottomView } from "../view3d/bottom-view";
import { Flight, type FlyoverClip, filmSize } from "./flight";
import { newPicture } from "./pictures";

const BIT_RATE = 5_000_000;
const FPS = 30;
const TICK = 33;
const DELIVER_EVERY = 250;
/** A film of the whole flight, which takes `WHOLE` ms, has at least this many bytes; a smaller one is broken. */
const LEAST = 150_000;
const WHOLE = 32_000;

/** In order of preference: Android's recorders make broken films of the later types. */
const TYPES = {
  android: [
    "video/webm;codecs=vp8",
    "video/webm;codecs=vp9",
    "video/webm",
    "video/mp4;codecs=avc1",
    "video/mp4",
  ],
  others: ["video/mp4;codecs=avc1", "video/mp4", "video/webm;codecs=vp9", "video/webm"],
};

export async function recordShown(
  view: BottomView,
  grid: DepthGrid,
  duration: number,
): Promise<FlyoverClip | null> {
  const words = texts.share.recorder;
  const source = view.stage.renderer.domElement;
  const ctx = newPicture(...filmSize(source.width, source.height));
  if (!("captureStream" in ctx.canvas) || !("MediaRecorder" in window)) return refuse(words.noCapture);
  const types = TYPES[/android/i.test(navigator.userAgent) ? "android" : "others"];
  const type = types.find((candidate) => MediaRecorder.isTypeSupported(candidate));
  if (!type) return refuse(words.noType);

  const { stream, frameDrawn } = streamOf(ctx.canvas);
  const recorder = new MediaRecorder(stream, { mimeType: type, videoBitsPerSecond: BIT_RATE });
  const pieces: Blob[] = [];
  recorder.ondataavailable = ({ data }) => {
    if (data.size) pieces.push(data);
  };
  const stopped = new Promise<void>((resolve) => {
    recorder.onstop = () => resolve();
  });
  const flight = new Flight(view, grid, ctx);
  recorder.start(DELIVER_EVERY);
  try {
    const start = performance.now();
    for (let progress = 0; progress < 1; ) {
      if (!app.view3dOpen) return null;
      progress = Math.min(1, (performance.now() - start) / duration);
      if (!(await flight.draw(progress))) return refuse(words.broken);
      frameDrawn();
      // Wait until the frame is painted, or a slow tablet would seem frozen.
      if (progress < 1) await Promise.all([sleep(TICK), yieldToPaint()]);
    }
  } finally {
    if (recorder.state !== "inactive") recorder.stop();
  }
  await stopped;
  for (const track of stream.getTracks()) track.stop();
  const blob = new Blob(pieces, { type: type.split(";")[0] });
  if (blob.size < (LEAST * duration) / WHOLE) return refuse(words.broken);
  return { blob, name: `qlm-prelet-3d.${type.includes("mp4") ? "mp4" : "webm"}` };
}

/** Captures each frame when it is drawn; in browsers that can't do that, at a fixed rate. */
function streamOf(canvas: HTMLCanvasElement): { stream: MediaStream; frameDrawn: () => void } {
  const asked = canvas.captureStream(0);
  const track = asked.getVideoTracks()[0];
  if ("requestFrame" in track) {
    return { stream: asked, frameDrawn: () => (track as CanvasCaptureMediaStreamTrack).requestFrame() };
  }
  return { stream: canvas.captureStream(FPS), frameDrawn: () => {} };
}

function refuse(reason: string): null {
  void QDlg.alert(reason);
  return null;
}
