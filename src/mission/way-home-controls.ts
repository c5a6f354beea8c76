/** The panel's controls for the way home. The angler's own route is drawn on the boat's map. */

import { query } from "../base/dom";
import { writeText } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { closeSides } from "../boat/screen";
import { chosenWayBack, MODE, ownRouteTo, RADIUS, ROUTE, showWayBack } from "./chosen-way-home";
import { beginEditor } from "./editor";

export function setUpWayHomeControls(): void {
  showWayBack();
  storedChanged.also((keys) => {
    if (![MODE, RADIUS, ROUTE].some((key) => keys.includes(key))) return;
    showWayBack();
    requestBoatMap();
  });
  query("#autoBack")?.addEventListener("change", choose);
  query("#autoBackR")?.addEventListener("change", (event) => {
    writeText(RADIUS, (event.currentTarget as HTMLSelectElement).value);
  });
  query("#apBackSet")?.addEventListener("click", () => {
    closeSides();
    beginEditor("back");
  });
}

/** Keeps the choice. Opens the editor when the angler chooses his own route and has drawn none for this home. */
function choose(event: Event): void {
  writeText(MODE, (event.currentTarget as HTMLSelectElement).value);
  showWayBack();
  requestBoatMap();
  if (chosenWayBack() === "route" && !(Auto.homePt && ownRouteTo(Auto.homePt))) beginEditor("back");
}
