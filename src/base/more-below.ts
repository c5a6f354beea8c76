/** When a box scrolls, an arrow above its row of buttons shows that there is more to read. */

import "./more-below.css";

/** A hidden rest of this few pixels holds no line of text. */
const HARDLY = 8;

const sizes = new WeakMap<Element, ResizeObserver>();

/** Call it when the box has been made, and again when its content changes. */
export function tellMoreBelow(box: HTMLElement): void {
  const observer = sizes.get(box) ?? follow(box);
  for (const part of [box, ...box.children]) observer.observe(part);
}

function follow(box: HTMLElement): ResizeObserver {
  const show = () => {
    const below = box.scrollHeight - box.clientHeight - box.scrollTop;
    box.classList.toggle("more-below", below > HARDLY);
  };
  const observer = new ResizeObserver(show);
  sizes.set(box, observer);
  box.addEventListener("scroll", show, { passive: true });
  return observer;
}
