/** The releases that the app tells of, the newest first. Their texts are in `news/`, one file a language. */

import type { IconName } from "../base/icons";

export interface NewsRelease {
  /** Its day, with a letter when it wasn't the first of that day. */
  id: string;
  /** The start of that day where the reader is, in epoch ms. */
  day: number;
  /** One for each thing that is new. */
  icons: IconName[];
}

const release = (id: string, ...icons: IconName[]): NewsRelease => {
  const [year, month, day] = id.split("-").map((part) => Number.parseInt(part, 10));
  return { id, day: new Date(year, month - 1, day).getTime(), icons };
};

export const newsReleases: NewsRelease[] = [
  release(
    "2026-11-13",
    "book-open",
    "compass",
    "flag",
    "lightbulb",
    "sparkles",
    "sliders-horizontal",
    "house",
    "columns-2",
    "layers",
    "moon-star",
    "sun",
    "ruler",
    "palette",
    "waves",
    "share-2",
    "repeat",
    "radar",
    "box",
    "wifi-off",
    "hard-drive",
    "refresh-cw",
    "smartphone",
    "history",
    "route",
    "map-pin-plus",
    "wind",
    "locate-fixed",
    "pentagon",
    "target",
    "combine",
    "zoom-in",
  ),
  release("2026-11-09d", "mic", "hourglass", "lock", "bot", "volume-2", "pencil"),
  release("2026-11-09b", "box", "scissors", "video", "image"),
  release("2026-11-09", "download", "folder-open", "eye-off", "combine", "cloud-sun", "chart-area"),
  release("2026-11-07", "radar", "play", "save", "crosshair"),
  release("2026-11-06c", "notebook-pen"),
  release("2026-11-06b", "map-pinned"),
  release("2026-11-06", "navigation"),
  release("2026-11-05c", "battery-warning", "rotate-ccw"),
  release("2026-11-05b", "ban"),
  release("2026-11-05", "route"),
  release("2026-11-04b", "house"),
  release("2026-11-04", "scan-line"),
  release("2026-11-03", "sailboat", "wifi", "square", "gamepad-2", "volume-2"),
  release(
    "2026-11-02b",
    "layers",
    "mountain-snow",
    "triangle-right",
    "gem",
    "sprout",
    "target",
    "radar",
    "fish",
    "triangle-alert",
    "play",
    "ruler",
    "map-pin",
    "flag",
    "crosshair",
    "shapes",
    "layers-2",
    "palette",
    "upload",
    "satellite",
    "anchor",
    "user-plus",
  ),
];
