/** What is known of a scan, as lines of text. */

import { app } from "../app/state";
import { distKm } from "../base/geo";
import { fmtExactMoment } from "../base/moments";
import { figure, U } from "../base/units";
import { centroid } from "../scan/intake";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { extremes } from "./extremes";

/** A longer time without a point is a pause, in ms. */
const PAUSE = 30_000;

/**
 * The texts are gathered in one pass and joined with line breaks. Lines that don't apply, such as
 * the distance or the key, are spread from an empty array, so they leave no blank line behind.
 */
export function scanInfo(scan: LoadedScan): string {
  const words = texts.places.onMap;
  const { pts, dropGps, dropSpike, dropIdle = 0 } = scan.prep;
  // Has to come before the first and last point are read, as an empty array has neither.
  if (!pts.length) return `${scan.name}\n\n${words.noPoints}`;

  const from = pts[0].t;
  const to = pts[pts.length - 1].t;
  // The first point has none before it, so it can't end a pause. Points at 0, 10 and 45 s give one
  // pause; a gap of exactly 30 s gives none.
  const pauses = pts.filter(({ t }, i) => i > 0 && t - pts[i - 1].t > PAUSE).length;
  const range = (of: "la" | "lo") =>
    extremes(pts, (point) => point[of])
      .map((value) => figure(value, 5))
      .join("…");
  const [shallowest, deepest] = extremes(pts, ({ d }) => d);
  const yesNo = (is: boolean) => (is ? words.yes : words.no);
  // The first scan has no distance from itself. NaN fails the isFinite test below, which leaves
  // the line out.
  const away = app.scans[0] === scan ? Number.NaN : distKm(centroid(scan.prep), centroid(app.scans[0].prep));
  return [
    scan.name,
    "",
    `${words.pointsOnMap} ${pts.length}`,
    words.dropped(dropGps, dropSpike, dropIdle),
    `${words.from} ${fmtExactMoment(from)}`,
    `${words.to} ${fmtExactMoment(to)}`,
    words.duration(Math.round((to - from) / 60_000), pauses),
    `${words.depth} ${U.n(shallowest, 2)} – ${U.d(deepest, 2)}`,
    `${words.position} ${range("la")}, ${range("lo")}`,
    ...(Number.isFinite(away) ? [`${figure(away, 2)} ${words.fromFirst}`] : []),
    `${words.shown} ${yesNo(scan.on)} · ${words.sonar} ${yesNo(scan.sonar !== null)}`,
    ...(scan.key ? [`${words.key} ${scan.key}`] : []),
  ].join("\n");
}
