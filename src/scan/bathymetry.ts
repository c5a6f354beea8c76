/** Reads depth samples: the sonar's `bathymetry.csv`, and the "Scan data" export with named columns. */

import { COMMA, eachLineSpan, readCell, readCellBytes } from "./lines";
import type { ScanMessages } from "./messages";
import type { DepthRow } from "./records";

const MIN_ROWS = 5;
/** Further cells of a line only have to be numbers. */
const CELLS = 5;

const byTime = (a: DepthRow, b: DepthRow) => a.t - b.t;

/** Lines of latitude, longitude, depth, then temperature and time or only the time. Other lines are skipped. */
export function parseBath(bytes: Uint8Array, messages: ScanMessages): DepthRow[] {
  const rows: DepthRow[] = [];
  const cells = new Float64Array(CELLS);
  eachLineSpan(bytes, (from, to) => {
    let count = 0;
    for (let at = from; at <= to; count++) {
      let end = at;
      while (end < to && bytes[end] !== COMMA) end++;
      const value = readCellBytes(bytes, at, end);
      if (Number.isNaN(value)) return;
      if (count < CELLS) cells[count] = value;
      at = end + 1;
    }
    if (count < 4) return;
    const [la, lo, d, temp, t] = cells;
    rows.push({
      t: count === 4 ? temp : t,
      d,
      la: la || Number.NaN,
      lo: lo || Number.NaN,
      temp: count === 4 ? Number.NaN : temp,
    });
  });
  if (rows.length < MIN_ROWS) throw new Error(messages.bathymetry);
  return rows.sort(byTime);
}

/** Also reads the scans that the app records itself; their header says "longtitude". */
export function parseScanDataCsv(text: string, messages: ScanMessages): DepthRow[] {
  const [header, ...lines] = text.trim().split(/\r?\n/);
  const names = header.split(",").map((name) => name.trim().toLowerCase());
  const la = names.indexOf("latitude");
  const lo = names.findIndex((name) => name === "longitude" || name === "longtitude");
  const d = names.indexOf("depth");
  const t = names.indexOf("time");
  const temp = names.indexOf("temperature");
  if (Math.min(la, lo, d, t) < 0) throw new Error(messages.columns);

  const rows: DepthRow[] = [];
  for (const line of lines) {
    const cells = line.split(",", names.length);
    const number = (column: number) => (column in cells ? readCell(cells[column]) : Number.NaN);
    const degrees = (column: number) => (cells[column] ? readCell(cells[column]) : Number.NaN);
    const row = { t: number(t), d: number(d), la: degrees(la), lo: degrees(lo), temp: number(temp) };
    if (Number.isFinite(row.t) && Number.isFinite(row.d)) rows.push(row);
  }
  return rows.sort(byTime);
}
