/** Fingers may zoom the page itself: never STOP off the screen, and never to where no finger leads back. */

import { boatNeedsPage } from "../app/dialogs";
import { query } from "../base/dom";

const isZoomed = () => (window.visualViewport?.scale ?? 1) > 1;

export function setUpPageZoom(): void {
  window.visualViewport?.addEventListener("resize", () => {
    // Fingers that began before the boat came go on.
    if (boatNeedsPage()) unzoom();
    document.body.classList.toggle("zoomed", isZoomed());
  });
}

/** Fingers may have zoomed the page before, and STOP would lie outside the screen. */
export function unzoom(): void {
  if (!isZoomed()) return;
  const viewport = query<HTMLMetaElement>("meta[name=viewport]")!;
  const { content } = viewport;
  // The page takes the scale of its beginning whenever that changes.
  viewport.content = content.replace("initial-scale=1", "initial-scale=1.01");
  void document.body.offsetWidth;
  viewport.content = content;
  // The browser of a computer with a touchscreen heeds none of this.
  query(".qstops")!.scrollIntoView({ block: "nearest", inline: "nearest", behavior: "instant" });
}
