/** The boat's way over the lake: lanes in two directions that cross, with the stops of a real morning. */

import { between, type Random } from "./random";

/** A pause of the boat; both times in seconds. */
interface Stop {
  from: number;
  length: number;
  /** What goes on meanwhile: nothing is recorded, or depths are, but no sonar. */
  records: "nothing" | "depths";
}

export interface Route {
  /** Metres east and north of the survey's corner at a time in seconds; `lane` counts the lanes begun. */
  at(time: number): { x: number; y: number; lane: number };
  stopAt(time: number): Stop | null;
}

/** Metres a second: a bait boat on a survey. */
const SPEED = 1.2;
const LANE = 4.2;
const CROSS_LANE = 11;
/** Height of the surveyed area as a share of its width. */
const SHAPE = 0.7;

export function surveyRoute(duration: number, random: Random): Route {
  const stops: Stop[] = [
    { from: 0.22 * duration, length: Math.min(8, 0.02 * duration), records: "nothing" },
    { from: 0.71 * duration, length: Math.min(45, 0.05 * duration), records: "nothing" },
  ];
  // A short recording has no time to waste.
  if (duration >= 600) stops.splice(1, 0, { from: 0.48 * duration, length: 150, records: "depths" });
  const moving = duration - stops.reduce((sum, { length }) => sum + length, 0);

  const area = (SPEED * moving) / (1 / LANE + 1 / CROSS_LANE);
  const width = Math.sqrt(area / SHAPE);
  const height = width * SHAPE;
  const corners = [...lanes(width, height, LANE), ...crossed(lanes(height, width, CROSS_LANE))];
  const reached = [0];
  for (let i = 1; i < corners.length; i++) {
    const [x, y] = corners[i];
    reached.push(reached[i - 1] + Math.hypot(x - corners[i - 1][0], y - corners[i - 1][1]));
  }
  const speed = reached[reached.length - 1] / moving;
  const sway = between(random, 0, 2 * Math.PI);

  return {
    at(time) {
      const still = stops.reduce((sum, stop) => sum + limit(time - stop.from, stop.length), 0);
      const way = (time - still) * speed;
      const ahead = reached.findIndex((end) => end > way);
      const next = ahead > 0 ? ahead : corners.length - 1;
      const part = (way - reached[next - 1]) / (reached[next] - reached[next - 1]);
      const [fromX, fromY] = corners[next - 1];
      const [toX, toY] = corners[next];
      // Wind and waves push the boat about, also while it lies still.
      const off = 0.4 * Math.sin(time / 7 + sway);
      return {
        x: fromX + (toX - fromX) * part + off,
        y: fromY + (toY - fromY) * part + 0.4 * Math.sin(time / 9 + sway),
        lane: next >> 1,
      };
    },
    stopAt: (time) => stops.find(({ from, length }) => time >= from && time < from + length) ?? null,
  };
}

type Corner = [x: number, y: number];

/** Up and down the area, like a mown lawn. */
function lanes(length: number, width: number, distance: number): Corner[] {
  const count = Math.max(2, Math.round(width / distance) + 1);
  return Array.from({ length: count }, (_, lane): Corner[] => {
    const side = (lane * width) / (count - 1);
    const ends: Corner[] = [
      [0, side],
      [length, side],
    ];
    return lane % 2 ? ends.reverse() : ends;
  }).flat();
}

const crossed = (corners: Corner[]) => corners.map(([x, y]): Corner => [y, x]);

const limit = (value: number, most: number) => Math.min(most, Math.max(0, value));
