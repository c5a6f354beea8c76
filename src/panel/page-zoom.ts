/** Resets the page's own zoom where it would push STOP off the screen. */

import { boatNeedsPage } from "../app/dialogs";
import { query } from "../base/dom";

const isZoomed = () => (window.visualViewport?.scale ?? 1) > 1;

export function setUpPageZoom(): void {
  window.visualViewport?.addEventListener("resize", () => {
    // A pinch that began before the boat was connected may still be under way.
    if (boatNeedsPage()) unzoom();
    document.body.classList.toggle("zoomed", isZoomed());
  });
}

/** Resets the zoom, or STOP could lie outside the screen. */
export function unzoom(): void {
  if (!isZoomed()) return;
  const viewport = query<HTMLMetaElement>("meta[name=viewport]")!;
  const { content } = viewport;
  // The browser applies the initial scale whenever its value changes.
  viewport.content = content.replace("initial-scale=1", "initial-scale=1.01");
  void document.body.offsetWidth;
  viewport.content = content;
  // Desktop browsers ignore the viewport tag: scroll STOP into view instead.
  query(".qstops")!.scrollIntoView({ block: "nearest", inline: "nearest", behavior: "instant" });
}
