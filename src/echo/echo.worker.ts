/** Does the heavy work of the sonar away from the page, one request after another. */

import { buffersOf, cutPings, joinPings, type PackedPings, pingsOf } from "../scan/pings";
import { search } from "./detection";
import { paintPx } from "./paint";
import { synthEcho } from "./synthetic";
import { echoV } from "./values";
import { levelsOf } from "./white-point";
import type { Requests, WorkerRequest } from "./workers";

/** Slices of the newest picture, by their first column: they are painted once for each palette. */
let picture = 0;
const slices = new Map<number, Float32Array>();
/** The stretches of the recording that the next search looks through. */
let recording: PackedPings[] = [];

const answers: { [Name in keyof Requests]: (request: Requests[Name]["asks"]) => [unknown, Transferable[]?] } =
  {
    values({ picture: number, pings, ...slice }) {
      if (number < picture) return [null];
      if (number > picture) slices.clear();
      picture = number;
      const params = { ...slice, T: pings.t, A: pingsOf(pings) };
      const values = echoV(params);
      slices.set(slice.x0, values);
      return [levelsOf(values, params)];
    },
    paint({ picture: number, x0, ...job }) {
      const V = number === picture ? slices.get(x0) : undefined;
      if (!V) return [null];
      const pixels = paintPx({ ...job, V, x0 });
      return [pixels, [pixels.buffer]];
    },
    record(pings) {
      recording.push(pings);
      return [null];
    },
    search({ scale, ...wanted }) {
      const pings = joinPings(recording);
      recording = [];
      return [search({ ...scale, ...pings }, wanted)];
    },
    synthesise(track) {
      const log = synthEcho(track);
      const pings = log && cutPings(log, 0, log.t.length);
      return [pings, pings ? buffersOf(pings) : []];
    },
  };

self.onmessage = ({ data: { id, name, asks } }: MessageEvent<WorkerRequest>) => {
  const answer = answers[name] as (request: unknown) => [unknown, Transferable[]?];
  const [gives, transfer = []] = answer(asks);
  postMessage({ id, gives }, { transfer });
};
