/**
 * A film of a flight around the lake. The platform's encoder takes the frames as fast as it can; where it is missing or
 * fails, the flight is recorded while it is shown.
 */

import { out } from "../app/hand-over";
import { app } from "../app/state";
import { sleep } from "../base/breathe";
import { byId, query, setText } from "../base/dom";
import { texts } from "../texts";
import type { BottomView } from "../view3d/bottom-view";
import { showInfo } from "../view3d/info";
import { bottomView } from "../view3d/view";
import { readyView, with3d } from "./capture";
import { Flight, type FlyoverClip, filmSize, LONGEST } from "./flight";
import { type Mp4Sample, mp4 } from "./mp4";
import { newPicture } from "./pictures";
import { recordShown } from "./recorded-film";

const FPS = 30;
const SECONDS = 32;
const FRAMES = SECONDS * FPS;
const BIT_RATE = 4_000_000;
/** Oldest and simplest first: every player knows them. */
const CODECS = ["avc1.42E028", "avc1.42E01F", "avc1.42001F"];
/** Frames that wait in the encoder. */
const MOST_WAITING = 6;
const PAUSE = 5;
const TELL_EVERY = 6;
const LEAST_ENCODED = 0.9;

/** The first codec that the encoder supports in this size; null for none. */
export async function mp4ok(width = LONGEST, height = 720): Promise<string | null> {
  if (!("VideoEncoder" in window) || !("VideoFrame" in window)) return null;
  try {
    for (const codec of CODECS) {
      const { supported } = await VideoEncoder.isConfigSupported(configuration(codec, width, height));
      if (supported) return codec;
    }
  } catch (error) {
    console.info("video encoder:", error);
  }
  return null;
}

const configuration = (codec: string, width: number, height: number): VideoEncoderConfig => ({
  codec,
  width,
  height,
  bitrate: BIT_RATE,
  framerate: FPS,
  avc: { format: "avc" },
  latencyMode: "quality",
});

/** Null when there is no encoder, when it fails, and when the angler closes the view meanwhile. */
export async function flyMp4(frames = FRAMES): Promise<FlyoverClip | null> {
  const view = bottomView();
  const { grid } = app;
  if (!view || !grid) return null;
  const { width, height } = view.stage.renderer.domElement;
  const size = filmSize(width, height);
  const codec = await mp4ok(...size);
  if (!codec) return null;
  const ctx = newPicture(...size);
  try {
    const blob = await whileFlying(view, () =>
      encode(new Flight(view, grid, ctx), ctx.canvas, codec, frames),
    );
    return blob && { blob, name: "qlm-prelet-3d.mp4" };
  } catch (error) {
    console.warn("mp4:", error);
    return null;
  }
}

async function encode(
  flight: Flight,
  picture: HTMLCanvasElement,
  codec: string,
  frames: number,
): Promise<Blob | null> {
  const samples: Mp4Sample[] = [];
  let description: Uint8Array | null = null;
  let failure: DOMException | null = null;
  const encoder = new VideoEncoder({
    output(chunk, metadata) {
      const data = new Uint8Array(chunk.byteLength);
      chunk.copyTo(data);
      samples.push({ data, key: chunk.type === "key" });
      const config = metadata?.decoderConfig?.description;
      if (config && !description) description = bytesOf(config);
    },
    error(error) {
      failure = error;
    },
  });
  try {
    encoder.configure(configuration(codec, picture.width, picture.height));
    for (let i = 0; i < frames && !failure; i++) {
      if (!app.view3dOpen) return null;
      while (!(await flight.draw(i / frames))) await readyView();
      const frame = new VideoFrame(picture, { timestamp: Math.round((i * 1e6) / FPS) });
      encoder.encode(frame, { keyFrame: i % FPS === 0 });
      frame.close();
      while (encoder.encodeQueueSize > MOST_WAITING && !failure) await sleep(PAUSE);
      if (i % TELL_EVERY) continue;
      showInfo(`${texts.share.recording} ${Math.round((100 * i) / frames)} %`);
      await sleep(0);
    }
    if (failure) throw failure;
    await encoder.flush();
  } finally {
    if (encoder.state !== "closed") encoder.close();
  }
  if (!description || samples.length < LEAST_ENCODED * frames) throw new Error("The film has holes.");
  return mp4(samples, description, picture.width, picture.height, FPS);
}

const bytesOf = (source: AllowSharedBufferSource) =>
  ArrayBuffer.isView(source)
    ? new Uint8Array(source.buffer, source.byteOffset, source.byteLength).slice()
    : new Uint8Array(source).slice();

/** Disables the camera's controls during the flight, and shows on the button that it is recorded. */
async function whileFlying<Result>(view: BottomView, fly: () => Promise<Result>): Promise<Result> {
  const { stage } = view;
  const button = byId<HTMLButtonElement>("o3Fly");
  const say = (text: string) => setText(query("#o3Fly span"), text);
  stage.controls.enabled = false;
  stage.keepSize(true);
  button.disabled = true;
  say(texts.share.recording);
  try {
    return await fly();
  } finally {
    stage.controls.enabled = true;
    stage.keepSize(false);
    button.disabled = false;
    say(texts.view3d.fly);
    showInfo("");
  }
}

/** Films the view as it is shown; null after a message, when there is nothing to film, and when the view is closed. */
async function recordFlyover(frames = FRAMES): Promise<FlyoverClip | null> {
  const view = bottomView();
  const { grid } = app;
  if (!view || !grid || grid.empty) return null;
  const clip = await flyMp4(frames);
  if (clip || !app.view3dOpen) return clip;
  return whileFlying(view, () => recordShown(view, grid, (frames / FPS) * 1000));
}

const handOver = ({ blob, name }: FlyoverClip) => out(blob, name, texts.share.film);

/** False when there is no film. */
export async function video(frames = FRAMES): Promise<boolean> {
  const clip = await with3d(() => recordFlyover(frames));
  return clip !== null && handOver(clip);
}

/** Films what the 3-D view shows, markers included. */
export async function filmView(): Promise<void> {
  try {
    const clip = await recordFlyover();
    if (clip) await handOver(clip);
  } catch (error) {
    console.warn("film:", error);
  }
}
