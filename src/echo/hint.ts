/** The line under the map and the sonar that says what the picture lacks. */

import { byId, html, nothing, render } from "../base/dom";
import type { RecordedTrip } from "../scan/records";
import { texts } from "../texts";
import { awaited, silenced } from "./findings";

const show = (hint: unknown, hasPicture = true) => {
  const line = byId("echoHint");
  render(hint, line);
  line.toggleAttribute("data-without", !hasPicture);
};

/** Call it when there is no picture. */
export const clearHint = () => show(nothing, false);

export function showHint(trip: RecordedTrip, source: "recorded" | "computed" | "none"): void {
  if (source === "none") show(texts.echo.hint);
  else if (source === "recorded") show(nothing);
  else if (trip.sc && silenced.has(trip.sc)) show(texts.echo.lost);
  else if (trip.sc && awaited.has(trip.sc)) clearHint();
  else {
    const [what, why] = texts.echo.computed;
    show(html`<b>${what}</b> – ${why}`);
  }
}
