/**
 * The buttons of the autopilot panel and of the boat mode's header. The folder that owns an action adds its button: icon,
 * text, order, and what it does.
 */

import { html, query, render } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";
import { closeSides } from "./screen";

/** Where the button stands: over the boat's map, under "Mission", "More" or the boat's commands, or in the header. */
type PanelPart = "map" | "mission" | "more" | "boat" | "header";

export interface PanelButton {
  id: string;
  part: PanelPart;
  /** The panel's own buttons have the order 0. */
  order: number;
  icon: IconName;
  text: string;
  tip?: string;
  /** Only in the advanced mode. */
  adv?: boolean;
  /** Closes the side panels of the boat mode first. */
  closesSides?: boolean;
  press(): void;
}

/** Parts where a button shows only its icon, with the CSS class for that. */
const ICON_ONLY: Partial<Record<PanelPart, string>> = { map: "over", header: "qround" };

export function addPanelButton({ id, part, order, text, tip, adv, ...button }: PanelButton): HTMLElement {
  const round = ICON_ONLY[part];
  const looks = [round, adv && "adv"].filter(Boolean).join(" ");
  const press = () => {
    if (button.closesSides) closeSides();
    button.press();
  };
  const fragment = document.createDocumentFragment();
  render(
    html`
      <button id=${id} class=${looks} type="button" title=${tip ?? (round ? text : "")} aria-label=${text} @click=${press}>
        ${icon(button.icon)} ${round ? "" : text}
      </button>
    `,
    fragment,
  );
  const element = fragment.querySelector("button")!;
  insertInOrder(query(`[data-buttons="${part}"]`)!, element, order);
  return element;
}
