/** The buttons that open guides stand together in the menu. */

import { html, query, render } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";

/** After the manual and the tour; the lakes come last. */
const orders = { newsBtn: 60, wizBtn: 70, hintBtn: 80 };

export function addGuideButton(
  id: keyof typeof orders,
  drawing: IconName,
  text: string,
  press: () => void,
): void {
  const group = query(".drw-help");
  if (!group) return;
  const button = document.createElement("button");
  button.id = id;
  button.type = "button";
  button.addEventListener("click", press);
  render(html`${icon(drawing)} ${text}`, button);
  insertInOrder(group, button, orders[id]);
}
