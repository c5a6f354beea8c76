/** The controls of the page: which are shown, what they are called, and how to find each of them again. */

export type Kind = "button" | "switch" | "select" | "slider" | "field" | "canvas";

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

export const CONTROLS =
  "button, a[href], summary, input, select, textarea, canvas, [role=button], [role=switch]";

export const isField = (element: Element): element is Field => element.matches("input, select, textarea");
export const labelOf = (element: Element) => (isField(element) ? element.labels?.[0] : null);

export function textOf(element: Element | null | undefined): string {
  const copy = element?.cloneNode(true) as Element | undefined;
  for (const inner of copy?.querySelectorAll("input, select, textarea, output") ?? []) inner.remove();
  return copy?.textContent?.replace(/\s+/g, " ").trim() ?? "";
}

/** As a screen reader says it. */
export function nameOf(element: Element): string {
  const named = element.getAttribute("aria-labelledby")?.split(/\s+/) ?? [];
  return (
    named.map((id) => textOf(document.getElementById(id))).join(" ") ||
    element.ariaLabel ||
    textOf(labelOf(element)) ||
    (isField(element) ? "" : textOf(element)) ||
    element.getAttribute("title") ||
    element.getAttribute("placeholder") ||
    ""
  );
}

export function kindOf(element: Element): Kind {
  if (element instanceof HTMLCanvasElement) return "canvas";
  if (element instanceof HTMLSelectElement) return "select";
  if (element instanceof HTMLTextAreaElement) return "field";
  if (!(element instanceof HTMLInputElement)) return "button";
  if (element.type === "range") return "slider";
  if (element.type === "checkbox") return "switch";
  return ["radio", "file", "button", "submit"].includes(element.type) ? "button" : "field";
}

/** Its id, or else its kind, name and surroundings: the same at the next start of the page. */
export function keyOf(element: Element): string {
  if (element.id) return `#${element.id}`;
  const name =
    isField(element) || element.ariaLabel ? nameOf(element) : firstText(element) || nameOf(element);
  return `${kindOf(element)} "${name}" in ${surroundingsOf(element)}`;
}

/** Without the count or state that may follow the name: they change. */
function firstText(element: Element): string {
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode.textContent?.trim();
    if (text) return text;
  }
  return "";
}

function surroundingsOf(element: Element): string {
  for (let at = element.parentElement; at; at = at.parentElement) {
    const name = at.id ? `#${at.id}` : at.ariaLabel || textOf(at.querySelector(":scope > :is(h1, h2, h3)"));
    if (name) return name;
  }
  return "the page";
}

export const shown = (selector = CONTROLS) =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter(
    (element) =>
      element.checkVisibility({ visibilityProperty: true }) &&
      !element.matches(":disabled, [inert], [inert] *") &&
      getComputedStyle(element).pointerEvents !== "none",
  );

export const find = (key: string) =>
  shown(key.startsWith("#") ? key : CONTROLS).find((element) => keyOf(element) === key);

/** What a finger presses to work a control: of a switch or a choice, that is its label. */
export function targetOf(element: Element): Element {
  const kind = kindOf(element);
  return (kind === "switch" || kind === "button" ? labelOf(element) : null) ?? element;
}
