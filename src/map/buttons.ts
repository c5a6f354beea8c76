/** The column of buttons over the bottom map. Each folder adds its own. Order: zoom 10–40, spots 50, base map 60, ruler 70. */

import { byId, html, render } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";

interface MapButton {
  id: string;
  order: number;
  icon: IconName;
  name: string;
  /** The tooltip; defaults to the name. */
  tip?: string;
  press(): void;
}

export function addMapButton({ id, order, icon: drawing, name, tip = name, press }: MapButton): HTMLElement {
  const fragment = document.createDocumentFragment();
  const button = html`
    <button id=${id} class="over" type="button" title=${tip} aria-label=${name} @click=${press}>${icon(drawing)}</button>
  `;
  render(button, fragment);
  const element = fragment.querySelector("button")!;
  insertInOrder(byId("zoomctl"), element, order);
  return element;
}

/** Width that the buttons cover at the map's left edge, below the height `top`. */
export function buttonsReach(top: number): number {
  const column = byId("zoomctl");
  let reach = 0;
  for (const button of column.children) {
    if (!(button instanceof HTMLElement) || column.offsetTop + button.offsetTop + button.offsetHeight <= top)
      continue;
    reach = Math.max(reach, column.offsetLeft + button.offsetLeft + button.offsetWidth);
  }
  return reach;
}
