/** Writes a film: encoded frames of one track, all of the same length, behind the tables that describe them. */

export interface Mp4Sample {
  data: Uint8Array;
  /** It can be shown without the frames before it. */
  key: boolean;
}

/** Ticks of the film's clock in a frame. */
const FRAME = 1000;
const FTYP_SIZE = 32;
const HEADER_SIZE = 8;

/** 1.0 on the diagonal, each row in its own fixed-point form. */
const MATRIX = [0x10000, 0, 0, 0, 0x10000, 0, 0, 0, 0x40000000];

const ascii = (text: string) => Uint8Array.from(text, (character) => character.charCodeAt(0));
const zeros = (length: number) => new Uint8Array(length);

export function w32(...values: number[]): Uint8Array {
  const view = new DataView(new ArrayBuffer(4 * values.length));
  values.forEach((value, i) => {
    view.setUint32(4 * i, value);
  });
  return new Uint8Array(view.buffer);
}

export function w16(...values: number[]): Uint8Array {
  const view = new DataView(new ArrayBuffer(2 * values.length));
  values.forEach((value, i) => {
    view.setUint16(2 * i, value);
  });
  return new Uint8Array(view.buffer);
}

function joined(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const all = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0));
  let at = 0;
  for (const part of parts) {
    all.set(part, at);
    at += part.length;
  }
  return all;
}

/** One box of the file format: its length, its name of four letters, and its content. */
export function box(type: string, ...parts: Uint8Array[]): Uint8Array {
  const size = parts.reduce((sum, { length }) => sum + length, HEADER_SIZE);
  return joined([w32(size), ascii(type), ...parts]);
}

/** `avcC` is the encoder's description of its stream, `fps` whole frames a second. */
export function mp4(
  samples: readonly Mp4Sample[],
  avcC: Uint8Array,
  width: number,
  height: number,
  fps: number,
): Blob {
  const count = samples.length;
  const duration = Math.round((count / fps) * 1000);
  const keys = samples.flatMap(({ key }, i) => (key ? [i + 1] : []));
  const sizes = samples.map(({ data }) => data.length);
  const picture = box(
    "avc1",
    zeros(6),
    w16(1),
    zeros(16),
    w16(width, height),
    // 72 dots an inch.
    w32(0x480000, 0x480000, 0),
    w16(1),
    zeros(32),
    w16(24, 0xffff),
    box("avcC", avcC),
  );

  const moov = (offset: number) =>
    box(
      "moov",
      box(
        "mvhd",
        w32(0, 0, 0, 1000, duration, 0x10000),
        w16(0x100, 0),
        zeros(8),
        w32(...MATRIX),
        zeros(24),
        w32(2),
      ),
      box(
        "trak",
        box(
          "tkhd",
          w32(7, 0, 0, 1, 0, duration),
          zeros(8),
          w16(0, 0, 0, 0),
          w32(...MATRIX, width * 65_536, height * 65_536),
        ),
        box(
          "mdia",
          box("mdhd", w32(0, 0, 0, fps * FRAME, count * FRAME), w16(0x55c4, 0)),
          box("hdlr", w32(0, 0), ascii("vide"), zeros(12), ascii("VideoHandler\0")),
          box(
            "minf",
            box("vmhd", w32(1), w16(0, 0, 0, 0)),
            box("dinf", box("dref", w32(0, 1), box("url ", w32(1)))),
            box(
              "stbl",
              box("stsd", w32(0, 1), picture),
              box("stts", w32(0, 1, count, FRAME)),
              box("stss", w32(0, keys.length, ...keys)),
              box("stsc", w32(0, 1, 1, count, 1)),
              box("stsz", w32(0, 0, count, ...sizes)),
              box("stco", w32(0, 1, offset)),
            ),
          ),
        ),
      ),
    );

  // Where the frames begin depends on the length of the tables, but not the other way round.
  const offset = FTYP_SIZE + moov(0).length + HEADER_SIZE;
  const bytes = sizes.reduce((sum, size) => sum + size, HEADER_SIZE);
  const film = [
    box("ftyp", ascii("isom"), w32(0x200), ascii("isomiso2avc1mp41")),
    moov(offset),
    w32(bytes),
    ascii("mdat"),
    ...samples.map(({ data }) => data),
  ];
  return new Blob([joined(film)], { type: "video/mp4" });
}
