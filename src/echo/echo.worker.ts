/** Does the heavy work of the sonar away from the page, one request after another. */

import { readPings, storePings } from "../scan/pings";
import { search } from "./detection";
import { readWater } from "./fish";
import { paintPx } from "./paint";
import { makeSlice } from "./slice";
import { synthEcho } from "./synthetic";
import type { Requests, WorkerRequest } from "./workers";

/** Slices of the newest picture, by their first column: they are painted once for each palette. */
let picture = 0;
const slices = new Map<number, Float32Array>();

type Answer<Gives> = Gives | Promise<Gives>;

const answers: {
  [Name in keyof Requests]: (request: Requests[Name]["asks"]) => Answer<Requests[Name]["gives"]>;
} = {
  async values({ picture: number, log, params, x0, x1 }) {
    if (number < picture) return null;
    if (number > picture) slices.clear();
    picture = number;
    const [slice, values] = await makeSlice(log, params, x0, x1);
    slices.set(x0, values);
    return slice;
  },
  paint({ picture: number, x0, ...job }) {
    const V = number === picture ? slices.get(x0) : undefined;
    return V ? paintPx({ ...job, V, x0 }) : null;
  },
  water: ({ log, track }) => readWater(log, track),
  search: async ({ log, wanted }) => search(await readPings(log), wanted),
  synthesise(track) {
    const pings = synthEcho(track);
    return pings && storePings(pings);
  },
};

async function answer({ id, name, asks }: WorkerRequest): Promise<void> {
  try {
    const gives = await (answers[name] as (request: unknown) => unknown)(asks);
    postMessage({ id, gives }, { transfer: gives instanceof Uint8ClampedArray ? [gives.buffer] : [] });
  } catch (error) {
    // Without an answer the page does the work itself, and gets the error that way.
    console.info("sonar worker:", error);
    postMessage({ id });
  }
}

let last = Promise.resolve();

self.onmessage = ({ data }: MessageEvent<WorkerRequest>) => {
  last = last.then(() => answer(data));
};
