/** Pauses in long work, which let the page do other things meanwhile. */

import { after } from "./beat";

export const sleep = (ms: number) => new Promise<void>((resolve) => after(ms, resolve));

/** Lets the page handle waiting events and draw a frame. Call it between the steps of long work. */
export const breathe = () => sleep(0);
