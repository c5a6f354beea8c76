/** Saves what the angler points at in the sonar as a spot: where the boat was at that moment, and how high it lay. */

import { showMessage } from "../app/message";
import { app } from "../app/state";
import { fmtClockSeconds } from "../base/moments";
import { U } from "../base/units";
import { echoPressed } from "../echo/gestures";
import { PaneView } from "../echo/pane-view";
import { pointIndexAt } from "../echo/replay";
import { type EchoPane, echo } from "../echo/state";
import type { ScreenPoint } from "../map/view";
import { texts } from "../texts";
import { addPin, tellNotStored } from "./store";

/** An echo less than this above the bottom, in metres, counts as the bottom itself. */
const ON_BOTTOM = 0.15;

export function setUpPinsFromEcho(): void {
  echoPressed.also(savePin);
}

function savePin(pane: EchoPane, { clientX, clientY }: ScreenPoint): void {
  const { grid } = app;
  const state = echo.shown;
  // The pane may still show the picture of the last trip.
  if (!grid || !state || state.r !== grid.trips[app.sel]) return;
  const view = new PaneView(pane, state);
  const { left, top } = pane.cv.getBoundingClientRect();
  const x = clientX - left;
  const y = clientY - top;
  if (x < 0 || x > view.pw || y < 0 || y > view.ph) return;

  const words = texts.pins.fromEcho;
  const t = Math.round(view.timeAt(x));
  const column = view.columnAt(x);
  const bottom = state.colB[column];
  const depth = view.depthAt(y, column);
  const above = bottom - depth;
  const target = above > ON_BOTTOM ? words.target(U.d(depth, 1), U.d(above, 1)) : "";
  const note = words.note(fmtClockSeconds(t)) + target;
  const { la, lo } = grid.pts[pointIndexAt(t)];
  if (addPin({ la, lo, d: Math.round(100 * bottom) / 100, t, note })) {
    showMessage(words.saved(app.currentPins.length, note));
  } else tellNotStored();
}
