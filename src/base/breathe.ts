/** How work that takes long leaves room for the rest of the page. */

import { after } from "./beat";

/** In ms. */
export const sleep = (ms: number) => new Promise<void>((resolve) => after(ms, resolve));

/** Lets the page handle what has come meanwhile: fingers, the boat, a frame. For work that comes in pieces. */
export const breathe = () => sleep(0);
