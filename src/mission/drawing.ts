/** What the editor's files share: a changed drawing reaches the route and the map, and what there is to say stands over the map for a while. */

import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { boatRemark } from "../boat/messages";
import { holdAtEnd } from "./lanes";
import { Ed, Go } from "./members";
import { planScan } from "./plan";

const SHOWN_FOR = 4000;

export const remark = (text: string) => boatRemark(text, SHOWN_FOR);

export function drawingChanged(): void {
  if (Ed.mode === "poly") Ed.polyGen();
  else if (Ed.mode === "route") planRoute();
  else {
    if (Ed.mode === "goto") Go.info();
    Ed.txt();
    requestBoatMap();
  }
}

/** The boat follows the points, and stays at the last one. */
function planRoute(): void {
  Auto.rect = null;
  planScan(holdAtEnd((Ed.pts ?? []).map(({ lat, lon }) => ({ lat, lon, action: 0 }))));
}
