/*
 * Paints small pictures with `ColumnImage` and reads strengths back by looking up each pixel's
 * colour in the table it was painted with. The tests share `echoSettings` and none resets it, so
 * the palette set first also serves the later ones.
 */
import { expect, test, vi } from "vitest";
import { ColumnImage, echoLut } from "./column-image";
import { echoSettings } from "./settings";

/** A canvas that keeps what is put on it. */
class Picture {
  readonly data: Uint8ClampedArray;
  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.data = new Uint8ClampedArray(4 * width * height);
  }
}
vi.stubGlobal("ImageData", Picture);

const WIDTH = 4;

/** A picture of so many rows, and the strengths in one of its columns. */
function pictureOf(rows: number) {
  let pixels: Uint32Array = new Uint32Array();
  const ctx = {
    canvas: { width: WIDTH, height: rows },
    putImageData: ({ data }: Picture) => {
      pixels = new Uint32Array(data.buffer);
    },
  } as unknown as CanvasRenderingContext2D;
  // Gives the first strength with a pixel's colour, which is too low where neighbouring strengths
  // share one.
  const strengths = (x: number) =>
    Array.from({ length: rows }, (_, y) => echoLut().indexOf(pixels[WIDTH * y + x]));
  return { ctx, image: new ColumnImage(), strengths };
}

const even = (strength: number) => ({ fv: new Uint8Array(512).fill(strength), maxD: 8 });

test("each row shows the strength at its depth, nothing below the end of the ping", () => {
  echoSettings.pal = "blue";
  const deeper = { fv: Uint8Array.from({ length: 512 }, (_, bin) => bin / 2), maxD: 8 };
  const { ctx, image, strengths } = pictureOf(4);
  // The four rows have their centres at 5, 7, 9 and 11 m. At 5 m the position is 5 * 512 / 8 - 0.5
  // = 319.5, between strengths 159 and 160.
  image.paint(ctx, [deeper], 0, 1, { top: 4, metres: 8 });
  const [at5, at7, at9, at11] = strengths(WIDTH - 1);
  expect([at5, at7]).toEqual([expect.closeTo(160, -1), expect.closeTo(224, -1)]);
  expect([at9, at11]).toEqual([0, 0]);
});

test("new columns come in at the right, and the rest moves on", () => {
  const columns = [50, 100, 150, 200, 250].map(even);
  const { ctx, image, strengths } = pictureOf(2);
  image.paint(ctx, columns, 0, 3, { top: 0, metres: 4 });
  // Before this the row is black, 50, 100, 150; it moves by two.
  image.append(ctx, columns, 3, 5);
  expect([0, 1, 2, 3].map((x) => strengths(x)[1])).toEqual([100, 150, 200, 250]);
});

test("a higher sensitivity reaches the last colour sooner", () => {
  const last = () => echoLut().indexOf(echoLut()[255]);
  echoSettings.sens = 78;
  const usual = last();
  // Full colour now comes from 255 * 78 / 100, about strength 199.
  echoSettings.sens = 100;
  expect(last()).toBeLessThan(usual);
});
