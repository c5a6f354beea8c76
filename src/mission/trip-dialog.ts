/** The dialog that sends the boat to a point: the target's figures, and what the boat does there. */

import { hostOfLayers } from "../app/dialogs";
import { PASSING } from "../app/panel";
import { depthOnBoatMap } from "../automap/bottom";
import { byId, query, setText } from "../base/dom";
import { letRead } from "../base/glance";
import { takeKeys } from "../base/keys";
import { coordinates, U, wayText } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { Auto, type Release } from "../boat/auto";
import { closeSides } from "../boat/buttons";
import { boatRemark, panelMessage } from "../boat/messages";
import { texts } from "../texts";
import { lengthOf, minutesFor } from "./estimate";
import { Back, Ed, Go } from "./members";
import type { TripChoices } from "./trip-route";

const REMARK = 4000;
/** The boat goes on while the dialog is open. */
const REFRESH = 1000;

const boxes = { L: "goL", R: "goR", H: "goH" } as const;

export function setUpTripDialog(): void {
  Go.show.perform(show);
  Go.hide.perform(hide);
  Go.info.perform(info);
  Go.msg.perform(msg);
  byId("apGo").addEventListener("change", () => {
    showWaysBack();
    Ed.txt();
  });
  byId("goBack").addEventListener("change", refuseMissingRoute);
  byId("goSend").addEventListener("click", () => void (isPlacing() ? Ed.ok() : Go.send()));
  byId("goCancel").addEventListener("click", () => (isPlacing() ? Ed.end(true) : Go.cancel()));
  byId("goX").addEventListener("click", leave);
  document.addEventListener("pointerdown", pressOutside, true);
  setInterval(() => !byId("apGo").hidden && info(), REFRESH);
}

/** The editor has the target in hand: the dialog is only the list of what to do there. */
const isPlacing = () => Ed.mode === "goto";

function leave(): void {
  if (!isPlacing()) {
    Go.cancel();
    return;
  }
  hide();
  Ed.txt();
}

function pressOutside(event: PointerEvent): void {
  const dialog = byId("apGo");
  const target = event.target as Element;
  if (dialog.hidden || dialog.contains(target) || target.closest(PASSING)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  leave();
}

let releaseKeys = () => {};

function show(): void {
  const dialog = byId("apGo");
  // Shown where it was made, the boat mode's panel would cut it off.
  hostOfLayers().append(dialog);
  msg("");
  closeSides();
  showWaysBack();
  dialog.hidden = false;
  letRead(dialog);
  info();
  releaseKeys();
  releaseKeys = takeKeys(({ key }) => key === "Escape" && leave());
  dialog.focus({ preventScroll: true });
  requestBoatMap();
}

function hide(): void {
  byId("apGo").hidden = true;
  releaseKeys();
}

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

function showWaysBack(): void {
  const isHome = tripChoices().end === "home";
  byId("goBackRow").hidden = !isHome;
  if (!isHome) byId<HTMLSelectElement>("goBack").value = "classic";
}

function refuseMissingRoute(): void {
  const ways = byId<HTMLSelectElement>("goBack");
  if (ways.value !== "route" || (Auto.homePt && Back.route(Auto.homePt))) return;
  ways.value = "classic";
  tellInDialog(texts.mission.trip.routeFirst);
}

function tellInDialog(text: string): void {
  const line = byId("goMsg");
  setText(line, text);
  line.hidden = !text;
}

function msg(text: string): void {
  tellInDialog(text);
  panelMessage(text);
  if (text && byId("apGo").hidden) boatRemark(text, REMARK);
}

function info(): void {
  const { target } = Go;
  if (!target) return;
  const words = texts.mission.trip;
  const depth = depthOnBoatMap(target.lat, target.lon);
  const name = target.note ? words.targetNamed(target.note) : words.target;
  const parts = [`${name}: ${coordinates(target.lat, target.lon)}`];
  if (!Number.isNaN(depth)) parts.push(`${texts.pins.depth} ${U.d(depth, 2)}`);
  if (Auto.boat) {
    const metres = lengthOf([Auto.boat, target], AM);
    const minutes = Math.max(1, Math.round(minutesFor(metres)));
    parts.push(`${words.fromBoat} ${wayText(metres)} (~${minutes} min)`);
  }
  setText(byId("goInfo"), parts.join(" · "));
}
