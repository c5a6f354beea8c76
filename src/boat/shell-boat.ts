/** The native shell's interface to the boat. It is looked up at each call, because the simulator replaces it. */

import { boatHost } from "../app/settings";
import { attempt } from "../base/guard";
import { Auto } from "./auto";
import { toHex } from "./frames";

const PORT = 50007;
export const BOAT_ADDRESS = `${boatHost()}:${PORT}`;

export const canConnect = () => typeof window.DozirizArer?.connect === "function";

/** Throws when the shell does. */
export const openLink = () => window.DozirizArer?.connect?.(boatHost(), PORT);
export const closeLink = () => void attempt("boat: disconnect", () => window.DozirizArer?.disconnect?.());

/** Sends one frame; throws when it didn't go out. Nothing is queued for a later link. */
export function sendFrame(frame: Uint8Array | string): void {
  const link = window.DozirizArer;
  if (!Auto.connected || typeof link?.send !== "function") throw new Error("There is no link to the boat.");
  link.send(typeof frame === "string" ? frame : toHex(frame));
}

/** Sends one frame, and tells whether it went out. */
export function trySend(frame: Uint8Array | string): boolean {
  try {
    sendFrame(frame);
    return true;
  } catch (error) {
    console.info("boat: not sent:", error);
    return false;
  }
}
