/** The spots as files for other tools: GPX for navigation devices, KML for globe viewers. */

import { handOn } from "../app/hand-over";
import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { byId } from "../base/dom";
import { texts } from "../texts";
import { pinName } from "./store";

/**
 * Turns the pins in memory, and the swim spot if there is one, into GPX or KML text. Pins first
 * become plain points with unescaped words; the writer of each format then escapes these and
 * writes the coordinates with seven decimals. Nothing is kept between exports: the text is built
 * from `app` when the callback given to `handOn` runs.
 */
interface ExportPoint {
  lat: number;
  lon: number;
  name: string;
  desc: string;
}

/**
 * Must be the very start of a file: XML allows nothing before the declaration, not even a space.
 */
export const XML = '<?xml version="1.0" encoding="UTF-8"?>\n';
/**
 * Leaves `kml` and `Document` open. Whoever starts with it must close both, as `kmlOf` does.
 */
export const KML = '<kml xmlns="http://www.opengis.net/kml/2.2"><Document>';

/** Characters that XML 1.0 doesn't allow at all, not even escaped. */
const FORBIDDEN = /[^\t\n\r\u{20}-\u{d7ff}\u{e000}-\u{fffd}\u{10000}-\u{10ffff}]/gu;

/**
 * The ampersand must be replaced before the others, or the "&lt;" made from "<" would become
 * "&amp;lt;".
 */
export const xmlEscape = (value: unknown) =>
  String(value)
    .replace(FORBIDDEN, "")
    .replaceAll("&", "&amp;")
    .replaceAll("<", "&lt;")
    .replaceAll(">", "&gt;")
    .replaceAll('"', "&quot;");

/**
 * A note "Log" and a depth of 2.345 give "Log · depth 2.35 m" in English. Escaping is left to the
 * writers, as doing it here, too, would double it.
 */
const describe = ({ note, d }: Pin) => `${note ? `${note} · ` : ""}${texts.map.depth} ${d.toFixed(2)} m`;

export const pinPoints = (): ExportPoint[] =>
  app.currentPins.map((pin, i) => ({ lat: pin.la, lon: pin.lo, name: pinName(pin, i), desc: describe(pin) }));

export function exportPoints(): ExportPoint[] {
  const swim = app.swimSpot;
  const word = texts.pins.swimWord;
  return swim
    ? [...pinPoints(), { lat: swim.la, lon: swim.lo, name: `QLM ${word}`, desc: word }]
    : pinPoints();
}

export function gpxOf(points: ExportPoint[]): string {
  // `toFixed` also avoids exponents: a plain 1e-7 would be written as "1e-7", which isn't a
  // decimal number in GPX.
  const lines = points.map(
    ({ lat, lon, name, desc }) =>
      `<wpt lat="${lat.toFixed(7)}" lon="${lon.toFixed(7)}"><name>${xmlEscape(name)}</name><desc>${xmlEscape(desc)}</desc></wpt>`,
  );
  const head = '<gpx version="1.1" creator="QLM Rize dur" xmlns="http://www.topografix.com/GPX/1/1">';
  return `${XML}${head}\n${lines.join("\n")}\n</gpx>\n`;
}

/** Longitude comes first. */
export const placemark = ({ lat, lon, name, desc }: ExportPoint) =>
  `<Placemark><name>${xmlEscape(name)}</name><description>${xmlEscape(desc)}</description><Point><coordinates>${lon.toFixed(7)},${lat.toFixed(7)},0</coordinates></Point></Placemark>`;

/** The same in every language, so that the list is recognised when it is imported again. */
const LIST_NAME = "QLM miesta";

export const kmlOf = (points: ExportPoint[]) =>
  `${XML}${KML}<name>${LIST_NAME}</name>\n${points.map(placemark).join("\n")}\n</Document></kml>\n`;

export function setUpExport(): void {
  const offer = (button: string, name: string, type: string, write: (points: ExportPoint[]) => string) =>
    byId(button).addEventListener("click", () =>
      handOn(name, () => new Blob([write(exportPoints())], { type })),
    );
  offer("pGpx", "qlm-miesta.gpx", "application/gpx+xml", gpxOf);
  offer("pKml", "qlm-miesta.kml", "application/vnd.google-earth.kml+xml", kmlOf);
}
