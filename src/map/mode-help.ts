/** How to read each map mode. The page keeps the box hidden. */

import type { MapMode } from "../app/state";
import { byId, html, render } from "../base/dom";
import { texts } from "../texts";

/**
 * Renders the texts of one mode into the element `help`. A point is split at its first colon:
 * "Red: deep: 5 m" becomes a bold "Red" and then ": deep: 5 m"; without a colon the whole point is
 * bold.
 */
export function showModeHelp(mode: MapMode): void {
  const { title, points, note } = texts.map.help[mode];
  render(
    html`
      <h3>${title}</h3>
      <ul>
        ${points.map((point) => {
          // What stands before the colon is the key phrase.
          const [key, ...rest] = point.split(":");
          return html`<li><b>${key}</b>${rest.length ? `:${rest.join(":")}` : ""}</li>`;
        })}
      </ul>
      <p class="hint">${note}</p>
      <p class="hint">${texts.map.baseMapNote}</p>
    `,
    byId("help"),
  );
}
