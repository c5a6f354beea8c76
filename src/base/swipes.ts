/**
 * A finger that lands on a slider moves its thumb at once, and may then turn out to scroll the page, or its press is ignored as a
 * second tap. So the slider's first input event is held back until the finger goes on or lifts; after a swipe or an ignored press
 * the slider gets its old value back.
 */

interface Touch {
  press: PointerEvent;
  slider: HTMLInputElement;
  before: string;
  /** The first input event is held back. */
  isHeldBack: boolean;
}

export function keepSlidersFromSwipes(): void {
  let touch: Touch | null = null;

  const begin = (press: PointerEvent) => {
    const { target, pointerType } = press;
    const slider = pointerType === "touch" && target instanceof HTMLInputElement && target.type === "range";
    touch = slider ? { press, slider: target, before: target.value, isHeldBack: false } : null;
  };
  window.addEventListener("pointerdown", begin, true);
  const onInput = (event: Event) => {
    if (event.target !== touch?.slider) return;
    if (touch.isHeldBack) touch = null;
    else {
      touch.isHeldBack = true;
      event.stopImmediatePropagation();
    }
  };
  document.addEventListener("input", onInput, true);
  document.addEventListener("pointerup", () => {
    const lifted = touch;
    touch = null;
    if (lifted?.press.defaultPrevented) lifted.slider.value = lifted.before;
    else if (lifted?.isHeldBack) lifted.slider.dispatchEvent(new Event("input", { bubbles: true }));
  });
  // The browser has taken the finger for scrolling.
  document.addEventListener("pointercancel", () => {
    if (touch) touch.slider.value = touch.before;
    touch = null;
  });
}
