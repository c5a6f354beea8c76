/** Writes a document of full-page pictures. */

export interface PdfPage {
  /** In points, 72 an inch. */
  w: number;
  h: number;
  jpg: Uint8Array<ArrayBuffer>;
  /** The picture's size in pixels. */
  iw: number;
  ih: number;
}

const MARGIN = 24;
/** Bytes above 127 tell other programs that this is no text. */
const BINARY = Uint8Array.of(0x25, 0xe2, 0xe3, 0xcf, 0xd3, 0x0a);

/**
 * Rounds halves up. The 1e-9 lifts products that floating point leaves just below a half: 1.005 *
 * 100 gives 100.49999999999999, which still becomes 1.01.
 */
const twoDecimals = (value: number) => (Math.floor(value * 100 + 0.5 + 1e-9) / 100).toFixed(2);

/** As large as the margins allow, in the middle. */
function placing({ w, h, iw, ih }: PdfPage): string {
  const scale = Math.min((w - 2 * MARGIN) / iw, (h - 2 * MARGIN) / ih);
  const [width, height] = [twoDecimals(iw * scale), twoDecimals(ih * scale)];
  // Worked out from the rounded size, so the figures in the file agree with each other.
  const [x, y] = [twoDecimals((w - Number(width)) / 2), twoDecimals((h - Number(height)) / 2)];
  return `q ${width} 0 0 ${height} ${x} ${y} cm /Im0 Do Q`;
}

export function pdf(pages: readonly PdfPage[]): Blob {
  const pieces: BlobPart[] = [];
  const offsets: number[] = [];
  let length = 0;
  const write = (...parts: (string | Uint8Array<ArrayBuffer>)[]) => {
    for (const part of parts) {
      pieces.push(part);
      // The length of a string counts characters, which are bytes only in ASCII. Other characters
      // in the strings would shift every later offset.
      length += part.length;
    }
  };
  const object = (...body: (string | Uint8Array<ArrayBuffer>)[]) => {
    // Noted before the object's first byte is written; the length after the push is the object's
    // number.
    offsets.push(length);
    write(`${offsets.length} 0 obj\n`, ...body, "endobj\n");
  };

  write("%PDF-1.4\n", BINARY);
  object("<</Type/Catalog/Pages 2 0 R>>\n");
  object(
    `<</Type/Pages/Count ${pages.length}/Kids[${pages.map((_, i) => `${3 + 3 * i} 0 R`).join(" ")}]>>\n`,
  );
  pages.forEach((page, i) => {
    const { w, h, jpg, iw, ih } = page;
    // The references are written before their objects exist, so the order of the calls below must
    // match: page, drawing, picture. The second page has the objects 6, 7 and 8.
    const [content, image] = [4 + 3 * i, 5 + 3 * i];
    object(
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${w} ${h}]/Resources<</XObject<</Im0 ${image} 0 R>>>>/Contents ${content} 0 R>>\n`,
    );
    const drawing = placing(page);
    object(`<</Length ${drawing.length}>>\nstream\n${drawing}\nendstream\n`);
    object(
      `<</Type/XObject/Subtype/Image/Width ${iw}/Height ${ih}/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode/Length ${jpg.length}>>\nstream\n`,
      jpg,
      "\nendstream\n",
    );
  });

  const table = length;
  // One more than the objects, for the free entry 0 at the head of the table.
  const size = offsets.length + 1;
  // An entry must be exactly 20 bytes long, hence the space before the line break.
  const entries = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n \n`);
  write(`xref\n0 ${size}\n0000000000 65535 f \n`, ...entries);
  write(`trailer\n<</Size ${size}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`);
  return new Blob(pieces, { type: "application/pdf" });
}
