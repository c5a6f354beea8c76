/** Medians and percentiles without sorting: they give the very element that an ascending sort would put there. */

/** Up to this many values, plain sorting is faster. */
const FEW = 24;
const BINS = 128;
const counts = new Int32Array(BINS);

/**
 * The element that would stand at index `at` if values[from] to values[to − 1] were in ascending order; NaN for an
 * empty range. Reorders the range, which must hold no NaN.
 */
export function elementAt(values: Float64Array, from: number, to: number, at: number): number {
  if (from >= to) return Number.NaN;
  let end = to;
  let wanted = at;
  // The values are counted in bins of equal width; only those of the element's bin are looked at again.
  while (end - from > FEW) {
    let least = values[from];
    let greatest = least;
    for (let i = from; i < end; i++) {
      if (values[i] < least) least = values[i];
      if (values[i] > greatest) greatest = values[i];
    }
    const scale = (BINS - 1) / (greatest - least);
    // No bins can be made of equal or infinite values.
    if (!(scale > 0 && scale < Number.POSITIVE_INFINITY))
      return values.subarray(from, end).sort()[wanted - from];
    counts.fill(0);
    for (let i = from; i < end; i++) counts[((values[i] - least) * scale) | 0]++;
    let bin = 0;
    while (wanted - from >= counts[bin]) wanted -= counts[bin++];
    const binEnd = from + counts[bin];
    for (let i = from, next = from; next < binEnd; i++) {
      const value = values[i];
      if ((((value - least) * scale) | 0) !== bin) continue;
      values[i] = values[next];
      values[next++] = value;
    }
    end = binEnd;
  }
  sortFew(values, from, end);
  return values[wanted];
}

/** In ascending order, without the NaN: several times as fast as `sort` where there are many and none lie far off. */
export function ascending(values: Float64Array): Float64Array {
  const known = knownValues(values);
  let least = Number.POSITIVE_INFINITY;
  let greatest = Number.NEGATIVE_INFINITY;
  for (let i = 0; i < known.length; i++) {
    if (known[i] < least) least = known[i];
    if (known[i] > greatest) greatest = known[i];
  }
  const scale = (known.length >> 2) / (greatest - least);
  if (!(scale > 0 && scale < Number.POSITIVE_INFINITY)) return known.sort();
  // A bucket sort: each bin's values go to their final range, and only values of one bin are compared with each other.
  const ends = new Int32Array((known.length >> 2) + 2);
  for (let i = 0; i < known.length; i++) ends[(((known[i] - least) * scale) | 0) + 1]++;
  for (let bin = 1; bin < ends.length; bin++) ends[bin] += ends[bin - 1];
  const sorted = new Float64Array(known.length);
  for (let i = 0; i < known.length; i++) sorted[ends[((known[i] - least) * scale) | 0]++] = known[i];
  for (let bin = 0, from = 0; bin < ends.length; from = ends[bin++]) {
    if (ends[bin] - from > FEW) sorted.subarray(from, ends[bin]).sort();
    else sortFew(sorted, from, ends[bin]);
  }
  return sorted;
}

function sortFew(values: Float64Array, from: number, to: number): void {
  for (let i = from + 1; i < to; i++) {
    const value = values[i];
    let hole = i;
    for (; hole > from && values[hole - 1] > value; hole--) values[hole] = values[hole - 1];
    values[hole] = value;
  }
}

/** The upper median of a range: the higher of the two middle values when their number is even. */
export const medianOf = (values: Float64Array, from: number, to: number) =>
  elementAt(values, from, to, from + ((to - from) >> 1));

/** The element a share of the way up, 0 to below 1; NaN without values. Reorders the values, which must hold no NaN. */
export const percentile = (values: Float64Array, share: number) =>
  elementAt(values, 0, values.length, Math.floor(values.length * share));

/** A copy without the NaN. */
export function knownValues(values: Float64Array): Float64Array {
  const known = new Float64Array(values.length);
  let n = 0;
  for (let i = 0; i < values.length; i++) {
    if (!Number.isNaN(values[i])) known[n++] = values[i];
  }
  return known.subarray(0, n);
}
