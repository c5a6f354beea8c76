/** Marks that a canvas shows many times: each is painted once into a picture, which is then copied. */

/** How far a mark reaches from its point, in CSS pixels. */
interface Reach {
  side: number;
  above: number;
  below: number;
}

const pictures = new Map<string, HTMLCanvasElement>();

/**
 * Draws a mark at a point. `look` is its key in the cache; `paint` draws it with its point at the origin. Returns the point where
 * the mark really is: it is moved to whole device pixels, so that it stays sharp.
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
    // The system may free a canvas while the app is in the background, and then restores it empty.
    picture.addEventListener("contextrestored", () => pictures.delete(key));
  }
  const left = Math.round((x - side) * ratio) / ratio;
  const top = Math.round((y - above) * ratio) / ratio;
  ctx.drawImage(picture, left, top, picture.width / ratio, picture.height / ratio);
  return [left + side, top + above];
}
