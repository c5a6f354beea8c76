/** Marks that stand in many places of a canvas: painted once as a picture, which is then only copied. */

/** What a mark takes up around its point, in CSS pixels. */
interface Reach {
  side: number;
  above: number;
  below: number;
}

const pictures = new Map<string, HTMLCanvasElement>();

/**
 * Puts a mark at a point. `look` names it apart from all others; `paint` draws it once, with its point at the origin. Gives the
 * point that it really stands at: on whole device pixels it stays sharp.
 */
export function stamp(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  look: string,
  { side, above, below }: Reach,
  paint: (ctx: CanvasRenderingContext2D) => void,
): [x: number, y: number] {
  const ratio = window.devicePixelRatio || 1;
  const key = `${look} ${ratio}`;
  let picture = pictures.get(key);
  if (!picture) {
    picture = document.createElement("canvas");
    picture.width = Math.ceil(2 * side * ratio);
    picture.height = Math.ceil((above + below) * ratio);
    const own = picture.getContext("2d")!;
    own.setTransform(ratio, 0, 0, ratio, side * ratio, above * ratio);
    paint(own);
    pictures.set(key, picture);
    // The system may have taken it while the app was in the background, and gives it back empty.
    picture.addEventListener("contextrestored", () => pictures.delete(key));
  }
  const left = Math.round((x - side) * ratio) / ratio;
  const top = Math.round((y - above) * ratio) / ratio;
  ctx.drawImage(picture, left, top, picture.width / ratio, picture.height / ratio);
  return [left + side, top + above];
}
