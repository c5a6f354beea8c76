/** The buttons of the page's header say what they do in words where there is room for these, else with their icons. */

import { query } from "../base/dom";

/** Higher than this are two rows of them, in px. */
const ROW = 60;
/** An upright tablet has the height for two. */
const UPRIGHT = "(orientation: portrait) and (min-width: 641px)";

export function setUpHeader(): void {
  fitHeader();
  // Sizes that change while sizes are being told are an error.
  new ResizeObserver(() => requestAnimationFrame(fitHeader)).observe(query(".top")!);
}

/** The language and large text matter as much as the width, so it is measured. */
function fitHeader(): void {
  const header = query(".top")!;
  header.classList.remove("icons");
  const rows = matchMedia(UPRIGHT).matches ? 2 : 1;
  header.classList.toggle("icons", query(".actions")!.offsetHeight > rows * ROW);
}
