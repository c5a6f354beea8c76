/** Keeps Tab inside a layer that covers the page. Call it with each keydown event while the layer is open. */
export function keepFocusInside(layer: HTMLElement, event: KeyboardEvent): void {
  if (event.key !== "Tab") return;
  const controls = [...layer.querySelectorAll<HTMLElement>("a, button, input, select, summary")].filter(
    (control) => control.getClientRects().length > 0 && !control.matches(":disabled"),
  );
  const at = document.activeElement;
  const outside = at === layer || !layer.contains(at);
  const [edge, next] = event.shiftKey ? [controls[0], controls.at(-1)] : [controls.at(-1), controls[0]];
  if (!outside && at !== edge) return;
  event.preventDefault();
  next?.focus();
}
