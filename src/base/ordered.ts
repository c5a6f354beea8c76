/** Elements that several folders add to one part of the page: they are sorted by their numbers, whenever they are added. */

const orders = new WeakMap<Element, number>();

/** Elements without a number stand before all others. */
export function insertInOrder(parent: Element, element: Element, order: number): void {
  orders.set(element, order);
  const next = [...parent.children].find((child) => (orders.get(child) ?? 0) > order);
  parent.insertBefore(element, next ?? null);
}
