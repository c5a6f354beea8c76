/**
 * The rail of buttons at the screen's edge. Other folders add theirs; the order is: card under the map 10, 3-D view 20, cards of
 * the side column from 30 on, voice 80, advanced mode 90.
 */

import "./rail.css";
import { html, nothing, query, render } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";

interface RailButton {
  order: number;
  icon: IconName | Node | null;
  /** Stands under the icon. */
  label: string;
  /** What the button opens, in full. */
  title: string;
  press?(): void;
}

export function buildRail(): void {
  const rail = document.createElement("nav");
  rail.className = "frail";
  document.body.append(rail);
  document.body.classList.add("frail-on");
  new ResizeObserver(() => {
    const { offsetWidth, offsetHeight } = rail;
    // At the bottom the rail is as wide as the screen. That width isn't passed on: when the device is turned, it would push the
    // windows out.
    document.body.style.setProperty("--rail", offsetHeight > offsetWidth ? `${offsetWidth}px` : "0px");
  }).observe(rail);
}

export function addRailButton({ order, icon: drawing, label, title, press }: RailButton): HTMLButtonElement {
  const button = document.createElement("button");
  button.type = "button";
  button.title = title;
  render(
    html`${typeof drawing === "string" ? icon(drawing) : (drawing ?? nothing)}<span>${label}</span>`,
    button,
  );
  if (press) button.addEventListener("click", press);
  joinRail(button, order);
  return button;
}

/** Moves a button that the page has already into the rail. */
export function joinRail(button: HTMLElement, order: number): void {
  button.className = "frb";
  insertInOrder(query(".frail")!, button, order);
}
