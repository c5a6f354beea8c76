/** What a page tells of its controls, and what a hand needs to work them. This folder runs in the browser. */

import { pause, remember } from "./appearance";
import { find, isField, type Kind, keyOf, kindOf, labelOf, nameOf, shown, targetOf } from "./controls";

export { changes, rests } from "./appearance";
export { aimAt, hasReached, secondHeard, tapsAgain } from "./presses";
export { outOfReach } from "./reach";

export interface Control {
  /** Finds it again, also at the next start of the page. */
  key: string;
  kind: Kind;
  name: string;
  /** The control was worked last: a button that says "Copied" now isn't a new one. */
  worked: boolean;
}

/** Where a hand finds a control, and what it finds there. */
export interface Hold {
  /** Its middle. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** The control slides in with its menu: nobody can aim at it yet. */
  moving: boolean;
  /** Of a slider, select or field. */
  value: string;
  /** Where a slider or switch stands on its way from 0 to 1, or the number of a select's choice. */
  at: number;
  /** The next press undoes this one. */
  toggles: boolean;
  /** Another choice of its group, while this one is chosen and a press changes nothing. */
  rival: string | null;
}

/** Why a control can't be pressed; `gone` when it isn't shown at all. */
export interface Missed {
  reason: string;
  gone?: boolean;
}

let worked: Element | undefined;

export async function list(): Promise<Control[]> {
  await read();
  return shown().map((element) => ({
    key: keyOf(element),
    kind: kindOf(element),
    name: nameOf(element),
    worked: element === worked,
  }));
}

/** Brings a control into sight and looks whether a finger would hit it. */
export async function hold(key: string): Promise<Hold | Missed> {
  await read();
  // A real hand takes longer between two presses: make the app forget the last one, or this would be a second tap.
  window.dispatchEvent(new PointerEvent("pointerup", { isPrimary: true, clientX: -innerWidth }));
  const element = find(key);
  if (!element) return { reason: "isn't there any more", gone: true };
  const target = targetOf(element);
  target.scrollIntoView({ block: "center", behavior: "instant" });
  const { left, top, width, height } = target.getBoundingClientRect();
  const x = left + width / 2;
  const y = top + height / 2;
  const hit = document.elementFromPoint(x, y);
  if (!hit) return { reason: "can't be scrolled into sight" };
  if (!target.contains(hit)) {
    return { reason: `lies under <${hit.localName} id="${hit.id}" class="${hit.className}">` };
  }
  const others = othersOf(element);
  const rival = element.ariaPressed === "true" && others[0];
  return {
    x,
    y,
    width,
    height,
    moving: isMoving(target),
    value: isField(element) ? element.value : "",
    at: positionOf(element),
    toggles: kindOf(element) === "switch" || (element.ariaPressed !== null && !others.length),
    rival: rival ? keyOf(rival) : null,
  };
}

/** Waits until a dialog that has just opened takes presses: it ignores them until somebody could have read it. */
async function read(): Promise<void> {
  while (document.querySelector(".unread")) await pause(10);
}

const isMoving = (target: Element) =>
  document.getAnimations().some(({ playState, effect }) => {
    const moved = effect instanceof KeyframeEffect && effect.target?.contains(target);
    return playState === "running" && moved && effect.getComputedTiming().endTime !== Infinity;
  });

function positionOf(element: Element): number {
  if (element instanceof HTMLSelectElement) return element.selectedIndex;
  if (!(element instanceof HTMLInputElement)) return 0;
  if (element.type !== "range") return Number(element.checked);
  const min = Number(element.min);
  return (element.valueAsNumber - min) / (Number(element.max || 100) - min);
}

/** The other choices of a group of which one is chosen. */
const othersOf = (element: Element) =>
  element.ariaPressed
    ? [...element.parentElement!.querySelectorAll("[aria-pressed]")].filter(
        (other) => other !== element && other.checkVisibility(),
      )
    : [];

/** The button that closes what is in front; a card of the page itself isn't. */
export function closing(): string | null {
  const button = shown().findLast((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    const hit = document.elementFromPoint(left + width / 2, top + height / 2);
    const closes = /^(close\b(?! message)|zavrieť)/i.test(nameOf(element));
    return closes && !element.closest("main") && element.contains(hit);
  });
  return button ? keyOf(button) : null;
}

export const focus = (key: string) => find(key)?.focus({ preventScroll: true });

/** Whether the focus makes a difference. The last thing pressed must have been a key. */
export function showsFocus(key: string): boolean {
  const element = find(key);
  element?.blur();
  const without = element && styleOf(element);
  element?.focus({ preventScroll: true });
  return !element || document.activeElement !== element || styleOf(element) !== without;
}

/** The styles that a focus ring can be made of. */
function styleOf(element: Element): string {
  return [element, labelOf(element), element.parentElement]
    .flatMap((part) =>
      part ? [null, "::before", "::after"].map((inner) => getComputedStyle(part, inner)) : [],
    )
    .map((style) => [style.outline, style.boxShadow, style.border, style.background, style.color])
    .join();
}

/** The control is going to be worked: remembers how the rest of the page looks. */
export function look(key: string): void {
  const control = find(key);
  remember(control);
  worked = control ?? worked;
}
