/** The buttons of the page's header say what they do in words where these fit, else with their icons. */

import { query } from "../base/dom";

/** Buttons that are higher than this take two rows, in px. */
const ROW = 60;
/** An upright tablet has the height for two rows. */
const UPRIGHT = "(orientation: portrait) and (min-width: 641px)";

export function setUpHeader(): void {
  fitHeader();
  // An observer that changes sizes in its own callback causes an error, so this waits for the next frame.
  new ResizeObserver(() => requestAnimationFrame(fitHeader)).observe(query(".top")!);
}

/** Measures the buttons, because the language and the text size matter as much as the screen's width. */
function fitHeader(): void {
  const header = query(".top")!;
  header.classList.remove("icons");
  const rows = matchMedia(UPRIGHT).matches ? 2 : 1;
  header.classList.toggle("icons", query(".actions")!.offsetHeight > rows * ROW);
}
