import { after } from "./beat";

/** Lets the page handle what has come meanwhile: fingers, the boat, a frame. For work that comes in pieces. */
export const breathe = () => new Promise<void>((resolve) => after(0, resolve));
