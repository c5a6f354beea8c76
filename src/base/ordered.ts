/** Contributions of several rooms to one part of the page: each stands by its number, whenever it comes. */

const orders = new WeakMap<Element, number>();

/** Elements without a number stand before all others. */
export function insertInOrder(parent: Element, element: Element, order: number): void {
  orders.set(element, order);
  const next = [...parent.children].find((child) => (orders.get(child) ?? 0) > order);
  parent.insertBefore(element, next ?? null);
}
