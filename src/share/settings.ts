/** The angler's settings for shared pictures. */

import { readText } from "../base/store";

/** Width and height in pixels; the picture of the screen has the size that the screen gives it. */
export const sizes = {
  view: [0, 0],
  pt: [1080, 1350],
  sq: [1080, 1080],
  ls: [1350, 1080],
} as const;
export type PictureFormat = keyof typeof sizes;

export const stored = {
  fmt: "qlm-share-fmt",
  title: "qlm-share-title",
  cont: "qlm-share-cont",
  nums: "qlm-share-nums",
} as const;

export function fmt(): PictureFormat {
  const format = readText(stored.fmt) ?? "";
  return Object.hasOwn(sizes, format) ? (format as PictureFormat) : "view";
}

export const title = () => (readText(stored.title) ?? "").trim();
export const cont = () => readText(stored.cont) !== "0";
export const nums = () => readText(stored.nums) !== "0";
