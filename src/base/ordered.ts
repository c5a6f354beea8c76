/** Contributions of several rooms to one place on the page: each stands by its number, whenever it comes. */

const places = new WeakMap<Element, number>();

/** Elements without a number stand before all others. */
export function insertInOrder(parent: Element, element: Element, place: number): void {
  places.set(element, place);
  const next = [...parent.children].find((child) => (places.get(child) ?? 0) > place);
  parent.insertBefore(element, next ?? null);
}
