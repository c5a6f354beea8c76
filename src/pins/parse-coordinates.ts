/** Reads a position as anglers type it or paste it from a map, a message or a navigation device. */

import type { StoredPoint } from "../base/geo";

const NUMBER = String.raw`\d+(?:[.,]\d+)?`;
const ANGLE = [
  // Minutes and seconds may lack their marks, and the degrees theirs before marked minutes.
  String.raw`\d+(?:\s*°|\s+(?=${NUMBER}\s*'))(?:\s*\d+(?![.,]?\d|\s*°)\s*'?)?(?:\s*${NUMBER}(?!\d|\s*°)\s*['"]?)?`,
  String.raw`\d+[.,]\d+\s*°`,
  // A comma before three digits or more is a decimal one; before fewer it separates.
  String.raw`\d+(?:\.\d+|,\d{3,})?`,
].join("|");
const SIGNED = `(?<minus>-)?(?<angle>${ANGLE})`;
/** V and Z are east and west in Slovak and Czech, S is north and J south; small ones only as in "s. š., v. d." */
const LETTER = String.raw`(?<!\p{L})(?<letter>[NSEWnsewJVZ]|[jvz](?=\.))(?!\p{L})`;

const LETTERS_BEHIND = new RegExp(String.raw`${SIGNED}\s*(?:${LETTER})?`, "gu");
const LETTERS_BEFORE = new RegExp(String.raw`(?:${LETTER}[\s:]*)?${SIGNED}`, "gu");
const BEGINS_WITH_LETTER = new RegExp(String.raw`^\D*?${LETTER}`, "u");
/** Four numbers without a point are two with decimal commas: "48,12, 19,50". */
const DECIMAL_COMMAS = /^([^\d.]*\d+),(\d+[^\d.]+\d+),(\d+[^\d.]*)$/;
/** Some navigation devices write "N48 47.358". */
const DEGREES_BEHIND_LETTER = /(?<!\p{L})([NSEW]\s*\d+)\s+(?=\d)/gu;
/**
 * A point as other apps share it. A name or a zoom may follow, and the middle of the map stand before it. `spn` and `sspn` are sizes
 * of the map, and `id` begins with the longitude.
 */
const LINK = /^.*(?:geo:|[?&](?!(?:id|s?spn)=)\w+=)(-?\d+\.\d+)(?:,|%2C)(-?\d+\.\d+).*$/is;

/**
 * The first value is the latitude and the second the longitude, whatever their letters say. A third one may be the
 * altitude. Any other line gives null.
 */
export function parseCoords(value: unknown): StoredPoint | null {
  const text = plainMarks(String(value ?? ""))
    .replace(LINK, "$1 $2")
    .replace(DECIMAL_COMMAS, "$1.$2.$3")
    .replace(DEGREES_BEHIND_LETTER, "$1°");
  const pattern = BEGINS_WITH_LETTER.test(text) ? LETTERS_BEFORE : LETTERS_BEHIND;
  const found = [...text.matchAll(pattern)].map(({ groups }) => groups!);
  if (found.length < 2 || found.length > 3) return null;
  const [first, second, altitude] = found;
  // After a whole number the third one is more likely the decimals of "19,5" than an altitude.
  const whole = isWhole(first.angle) || isWhole(second.angle);
  if (altitude && (whole || altitude.letter || !isNumber(altitude.angle))) return null;

  const slovak = found.some(({ letter }) => /[VZ]/i.test(letter));
  const negative = slovak ? /[JZ]/i : /[SW]/i;
  const [la, lo] = [first, second].map(({ angle, letter, minus }) => {
    const size = degreesOf(angle);
    return (letter ? negative.test(letter) : minus) ? -size : size;
  });
  return Number.isNaN(la + lo) ? null : { la, lo };
}

const isWhole = (angle: string) => /^\d+$/.test(angle);
const isNumber = (angle: string) => /^[\d.,]+$/.test(angle);

/** Writing programs change the marks for degrees, minutes and seconds: this gives each one a single character again. */
const plainMarks = (text: string) =>
  text
    .replace(/[′’‘´`ʹʼ]/g, "'")
    .replace(/[″”“„ʺ˝]|''/g, '"')
    .replace(/[º˚]/g, "°")
    .replace(/−/g, "-");

/** NaN for more than 59 minutes or seconds. */
function degreesOf(angle: string): number {
  const figures = angle.match(/\d+(?:[.,]\d+)?/g) ?? [];
  const [degrees, minutes = 0, seconds = 0] = figures.map((figure) => Number(figure.replace(",", ".")));
  return minutes < 60 && seconds < 60 ? degrees + minutes / 60 + seconds / 3600 : Number.NaN;
}
