/** The dialog that sends the boat to a point: the target's figures, and what the boat does there. */

import { PASSING } from "../app/panel";
import { byId, query, setText, swallow } from "../base/dom";
import { openLayer } from "../base/layer";
import { tellMoreBelow } from "../base/more-below";
import { news } from "../base/operation";
import { unbroken } from "../base/unbroken";
import { coordinates, U, wayText } from "../base/units";
import { depthOnBoatMap, requestBoatMap } from "../boat/am";
import { Auto, type Release } from "../boat/auto";
import { Ed, Go } from "../boat/drawing";
import { boatRemark, panelMessage } from "../boat/messages";
import { closeSides } from "../boat/screen";
import { texts } from "../texts";
import { ownRouteTo } from "./chosen-way-home";
import { minutesFor, routeLength } from "./estimate";
import type { TripChoices } from "./trip-route";

const REMARK = 4000;
/** The target's figures are updated every so many ms, as the boat moves. */
const REFRESH = 1000;

const boxes = { L: "goL", R: "goR", H: "goH" } as const;

/** A choice has changed, or the dialog was closed while the editor places the target. */
export const choicesShown = news();

export function setUpTripDialog(): void {
  tellMoreBelow(byId("apGo"));
  byId("apGo").addEventListener("change", () => {
    showWaysBack();
    choicesShown();
  });
  byId("goBack").addEventListener("change", refuseMissingRoute);
  byId("goX").addEventListener("click", leave);
  document.addEventListener("pointerdown", pressOutside, true);
  setInterval(() => !byId("apGo").hidden && showTarget(), REFRESH);
}

/** Closes the dialog. The target is dropped, too, unless the editor is placing it. */
function leave(): void {
  if (Ed.mode !== "goto") {
    dropTarget();
    return;
  }
  hideTripDialog();
  choicesShown();
}

/** Drops the chosen target. A trip under way isn't affected. */
export function dropTarget(): void {
  Go.target = null;
  hideTripDialog();
  requestBoatMap();
}

function pressOutside(event: PointerEvent): void {
  const dialog = byId("apGo");
  const target = event.target as Element;
  if (dialog.hidden || dialog.contains(target) || target.closest(PASSING)) return;
  swallow(event);
  leave();
}

let closeLayer = () => {};

export function showTripDialog(): void {
  const dialog = byId("apGo");
  tellOfTrip("");
  closeSides();
  showWaysBack();
  showTarget();
  closeLayer();
  closeLayer = openLayer(dialog, {
    onEscape: leave,
    focus: () => dialog.focus({ preventScroll: true }),
    // In the boat mode's side panel, where it was made, it would be cut off.
    staysVisible: true,
  });
  dialog.scrollTop = 0;
  requestBoatMap();
}

export const hideTripDialog = () => closeLayer();

export function tickBoxes(choices: Omit<TripChoices, "way">): void {
  for (const [release, id] of Object.entries(boxes)) {
    byId<HTMLInputElement>(id).checked = choices[release as Release];
  }
  const end = choices.end === "home" ? "home" : "hold";
  query<HTMLInputElement>(`#apGo [name="goEnd"][value="${end}"]`)!.checked = true;
  showWaysBack();
}

export function tripChoices(): TripChoices {
  const isTicked = (id: string) => byId<HTMLInputElement>(id).checked;
  const goesHome = query<HTMLInputElement>('#apGo [value="home"]')!.checked;
  const way = byId<HTMLSelectElement>("goBack").value;
  return {
    L: isTicked("goL"),
    R: isTicked("goR"),
    H: isTicked("goH"),
    end: goesHome ? "home" : "hold",
    way: goesHome && (way === "arc" || way === "route") ? way : "classic",
  };
}

export function showWaysBack(): void {
  const isHome = tripChoices().end === "home";
  byId("goBackRow").hidden = !isHome;
  if (!isHome) byId<HTMLSelectElement>("goBack").value = "classic";
}

function refuseMissingRoute(): void {
  const ways = byId<HTMLSelectElement>("goBack");
  if (ways.value !== "route" || (Auto.homePt && ownRouteTo(Auto.homePt))) return;
  ways.value = "classic";
  tellInDialog(texts.mission.trip.routeFirst);
}

function tellInDialog(text: string): void {
  const line = byId("goMsg");
  setText(line, text);
  line.hidden = !text;
}

/** Shows a message in the dialog and in the panel, and over the map while the dialog is closed. */
export function tellOfTrip(text: string): void {
  tellInDialog(text);
  panelMessage(text);
  if (text && byId("apGo").hidden) boatRemark(text, REMARK);
}

export function showTarget(): void {
  const { target } = Go;
  if (!target) return;
  const words = texts.mission.trip;
  const depth = depthOnBoatMap(target.lat, target.lon);
  const name = target.note ? words.targetNamed(target.note) : words.target;
  const parts = [`${name}: ${coordinates(target.lat, target.lon)}`];
  if (!Number.isNaN(depth)) parts.push(`${texts.map.depth} ${U.d(depth, 2)}`);
  if (Auto.boat) {
    const metres = routeLength([Auto.boat, target]);
    const minutes = Math.max(1, Math.round(minutesFor(metres)));
    parts.push(`${words.fromBoat} ${wayText(metres)} (~${minutes} min)`);
  }
  setText(byId("goInfo"), unbroken(parts.join(" · ")));
}
