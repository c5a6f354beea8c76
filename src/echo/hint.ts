/** The line under the sonar: what the picture was made from, and how many fish it shows. */

import { byId, html, nothing, render } from "../base/dom";
import { icon } from "../base/icons";
import type { Trip } from "../scan/records";
import { texts } from "../texts";
import { awaited, detectFish, silenced } from "./findings";

/** There is no picture. */
export const clearHint = () => render(nothing, byId("echoHint"));

export function showHint(trip: Trip, source: "recorded" | "computed" | "none"): void {
  const words = texts.echo.hint;
  // Beside the map only what the picture lacks is told.
  byId("echoHint").dataset.source = source;
  if (source === "none") render(words.none, byId("echoHint"));
  else if (trip.sc && silenced.has(trip.sc)) render(texts.echo.lost, byId("echoHint"));
  else if (trip.sc && source === "computed" && awaited.has(trip.sc)) clearHint();
  else if (source === "computed") {
    const [what, why] = texts.echo.computed;
    render(html`<b>${what}</b> – ${why}`, byId("echoHint"));
  } else {
    const fish = trip.sc ? detectFish(trip.sc).filter(({ t }) => t >= trip.t0 && t <= trip.t1) : [];
    const near = fish.filter(({ nb }) => nb).length;
    const large = fish.filter(({ sz }) => sz === 2).length;
    const where = fish.length ? words.where(near, fish.length - near, large) : "";
    render(html`${icon("fish")} <b>${words.fish} ${fish.length}</b> ${where}`, byId("echoHint"));
  }
}
