/** The boat's interface of the native shell. It is looked up at each call: the simulator takes its place. */

import { boatHost } from "../app/settings";
import { attempt } from "../base/guard";
import { Auto } from "./auto";
import { toHex } from "./frames";

const PORT = 50007;
export const BOAT_ADDRESS = `${boatHost()}:${PORT}`;

export const canConnect = () => typeof window.DozirizArer?.connect === "function";

/** Fails when the shell does. */
export const openLink = () => window.DozirizArer?.connect?.(boatHost(), PORT);
export const closeLink = () => void attempt("boat: disconnect", () => window.DozirizArer?.disconnect?.());

/** Hands one frame over; fails when it didn't go out. Nothing is left for a later link to deliver. */
export function sendFrame(frame: Uint8Array | string): void {
  const link = window.DozirizArer;
  if (!Auto.connected || typeof link?.send !== "function") throw new Error("There is no link to the boat.");
  link.send(typeof frame === "string" ? frame : toHex(frame));
}

/** For frames that are repeated, or that nothing depends on: tells whether it went out. */
export function trySend(frame: Uint8Array | string): boolean {
  try {
    sendFrame(frame);
    return true;
  } catch (error) {
    console.info("boat: not sent:", error);
    return false;
  }
}
