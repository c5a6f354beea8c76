/** While fingers zoom the depths, the last picture is stretched along with them; a sharp one follows when they rest. */

import { zoomedDepths } from "./depth-range";
import { type EchoState, echo, isShown } from "./state";

/** The last built picture of each pane, and what they show. */
let built: { state: EchoState; pictures: (HTMLCanvasElement | null)[] } | null = null;
/** The stretched picture that is shown instead. */
let stretched: EchoState | null = null;
const canvases: HTMLCanvasElement[] = [];
/** Depths that the last picture didn't show look like a gap in the recording. */
const NOTHING_YET = "rgb(30,30,34)";

/** Stretches a picture that was built for an earlier zoom and has arrived late. */
export function keepStretched(): void {
  const state = echo.shown;
  if (!echo.zoomSpan || !state || state === stretched) return;
  if (state.zoomSpan !== echo.zoomSpan || state.zoomTop !== echo.zoomTop) stretchToZoom();
}

/** False when there is no picture, or when it is locked to the bottom and can't be stretched. */
export function stretchToZoom(): boolean {
  if (!echo.shown || echo.shown.range === "lock") return false;
  if (echo.shown !== stretched || !built) {
    built = { state: echo.shown, pictures: echo.panes.map(({ img }) => img) };
  }
  const { state, pictures } = built;
  const [y0, y1] = zoomedDepths(echo.zoomSpan, echo.zoomTop, state.deepest);
  echo.panes.forEach((pane, i) => {
    const picture = pictures[i];
    if (!picture || !isShown(pane)) return;
    canvases[i] ??= document.createElement("canvas");
    const rowsPerMetre = picture.height / (y1 - y0);
    const top = (state.y0 - y0) * rowsPerMetre;
    stretch(picture, state, canvases[i], top, (state.y1 - state.y0) * rowsPerMetre);
    pane.img = canvases[i];
  });
  stretched = { ...state, y0, y1 };
  echo.shown = stretched;
  return true;
}

function stretch(
  picture: HTMLCanvasElement,
  { from, colB }: EchoState,
  to: HTMLCanvasElement,
  top: number,
  rows: number,
): void {
  const { height } = picture;
  const width = colB.length;
  if (to.width !== width || to.height !== height) {
    to.width = width;
    to.height = height;
  }
  const ctx = to.getContext("2d")!;
  ctx.fillStyle = NOTHING_YET;
  ctx.fillRect(0, 0, width, height);
  ctx.drawImage(picture, from, 0, width, height, 0, top, width, rows);
}
