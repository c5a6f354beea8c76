/** Makes passes of the boat comparable: attributes lose their dependence on depth, and passes agree where they cross. */

import { knownValues, medianOf, percentile } from "./order";

/** Depth classes are 0.1 m wide; one with fewer values has no median of its own. */
const CLASSES_PER_METRE = 10;
const MIN_CLASS = 80;

/** A pass ends at a break, at a pause, and after half a minute: until then the water level and the echo hold still. */
const LONGEST_PAUSE = 3000;
const LONGEST_PASS = 30_000;
/** Soundings of two passes are compared when they lie this close together, in metres. */
const CROSSING_DISTANCE = 1.5;
/**
 * To save time, only every sixth sounding is compared with its neighbours, with every third of those, and with this many at
 * most.
 */
const FOUND_STEP = 3;
const SEARCH_STEP = 6;
const MOST_NEIGHBOURS = 16;
/** A pass with fewer comparisons stays where it is: their median would be noise. */
const MIN_RESIDUALS = 15;
const ITERATIONS = 6;

/** The values of a bottom attribute with the typical value at each depth taken out; NaN stays. */
export function normaliseByDepth(depths: Float64Array, values: Float64Array): Float64Array {
  const known = knownValues(values);
  const overall = percentile(known, 0.5);
  const classes = new Map<number, number>();
  const sizes: number[] = [];
  const classOf = new Int32Array(values.length).fill(-1);
  let lastKey = Number.NaN;
  let number = -1;
  for (let i = 0; i < values.length; i++) {
    if (Number.isNaN(values[i])) continue;
    const key = Math.round(depths[i] * CLASSES_PER_METRE);
    // Saves most look-ups: the bottom seldom changes from one sounding to the next.
    if (key !== lastKey) {
      lastKey = key;
      number = classes.get(key) ?? sizes.length;
      if (number === sizes.length) {
        classes.set(key, number);
        sizes.push(0);
      }
    }
    classOf[i] = number;
    sizes[number]++;
  }

  const ends = startsOf(sizes);
  for (let i = 0; i < values.length; i++) {
    if (classOf[i] >= 0) known[ends[classOf[i]]++] = values[i];
  }
  const medians = new Map<number, number>();
  for (const [key, number] of [...classes].sort((a, b) => a[0] - b[0])) {
    const end = ends[number];
    if (sizes[number] >= MIN_CLASS) medians.set(key, medianOf(known, end - sizes[number], end));
  }
  const typical = Float64Array.from(classes.keys(), (key) => medians.get(key) ?? nearest(medians, key));

  const result = new Float64Array(values.length).fill(Number.NaN);
  for (let i = 0; i < values.length; i++) {
    if (classOf[i] >= 0) result[i] = values[i] - typical[classOf[i]] + overall;
  }
  return result;
}

/** The median of the nearest class, the shallower of two; `medians` is in ascending order of depth. */
function nearest(medians: Map<number, number>, key: number): number {
  let found = Number.NaN;
  let distance = Number.POSITIVE_INFINITY;
  for (const [other, median] of medians) {
    if (Math.abs(other - key) >= distance) continue;
    distance = Math.abs(other - key);
    found = median;
  }
  return found;
}

/** Where each group begins when groups of these sizes lie one after another. */
function startsOf(sizes: ArrayLike<number>): Int32Array {
  const starts = new Int32Array(sizes.length);
  for (let i = 1; i < sizes.length; i++) starts[i] = starts[i - 1] + sizes[i - 1];
  return starts;
}

/**
 * The values of all points with each pass shifted by a constant so that crossing passes agree. Values that differ by
 * more than `limit` aren't compared: such a difference is the bottom's.
 */
export function levelA(
  xs: Float64Array,
  ys: Float64Array,
  ts: Float64Array,
  br: Uint8Array,
  values: Float64Array,
  limit = Number.POSITIVE_INFINITY,
): Float64Array {
  const { passOf, passes } = splitPasses(ts, br);
  const offsets = passOffsets(values, passOf, passes, findCrossings(xs, ys, values, passOf, limit));
  const level = passes ? percentile(offsets.slice(), 0.5) : 0;
  const levelled = new Float64Array(values.length);
  for (let i = 0; i < values.length; i++) levelled[i] = values[i] - (offsets[passOf[i]] - level);
  return levelled;
}

function splitPasses(ts: Float64Array, br: Uint8Array): { passOf: Int32Array; passes: number } {
  const passOf = new Int32Array(ts.length);
  let passes = 0;
  let begun = 0;
  for (let i = 0; i < ts.length; i++) {
    if (i === 0 || br[i] || ts[i] - ts[i - 1] > LONGEST_PAUSE || ts[i] - begun > LONGEST_PASS) {
      passes++;
      begun = ts[i];
    }
    passOf[i] = passes - 1;
  }
  return { passOf, passes };
}

/** Pairs of points of different passes, one after the other: the searched point, then its neighbour. */
function findCrossings(
  xs: Float64Array,
  ys: Float64Array,
  values: Float64Array,
  passOf: Int32Array,
  limit: number,
): Int32Array {
  const n = values.length;
  const columns = new Int32Array(n);
  const rows = new Int32Array(n);
  for (let i = 0; i < n; i += FOUND_STEP) {
    columns[i] = Math.floor(xs[i] / CROSSING_DISTANCE);
    rows[i] = Math.floor(ys[i] / CROSSING_DISTANCE);
  }

  // Cells share buckets; each bucket is a chain of points in ascending order.
  const mask = 2 ** Math.ceil(Math.log2(n + 1)) - 1;
  const firsts = new Int32Array(mask + 1).fill(-1);
  const nexts = new Int32Array(n);
  for (let i = n - 1 - ((n - 1) % FOUND_STEP); i >= 0; i -= FOUND_STEP) {
    if (Number.isNaN(values[i])) continue;
    const bucket = bucketOf(columns[i], rows[i]) & mask;
    nexts[i] = firsts[bucket];
    firsts[bucket] = i;
  }

  const pairs = new Int32Array(2 * MOST_NEIGHBOURS * Math.ceil(n / SEARCH_STEP));
  let end = 0;
  for (let q = 0; q < n; q += SEARCH_STEP) {
    if (Number.isNaN(values[q])) continue;
    const full = end + 2 * MOST_NEIGHBOURS;
    for (let cell = 0; cell < 9 && end < full; cell++) {
      const column = columns[q] + ((cell / 3) | 0) - 1;
      const row = rows[q] + (cell % 3) - 1;
      for (let c = firsts[bucketOf(column, row) & mask]; c >= 0 && end < full; c = nexts[c]) {
        if (passOf[c] === passOf[q] || columns[c] !== column || rows[c] !== row) continue;
        const dx = xs[c] - xs[q];
        const dy = ys[c] - ys[q];
        if (dx * dx + dy * dy > CROSSING_DISTANCE ** 2 || !(Math.abs(values[c] - values[q]) <= limit))
          continue;
        pairs[end++] = q;
        pairs[end++] = c;
      }
    }
  }
  return pairs.subarray(0, end);
}

const bucketOf = (column: number, row: number) => {
  const mixed = Math.imul(column, 0x9e3779b1) ^ Math.imul(row, 0x85ebca6b);
  return mixed ^ (mixed >>> 15);
};

/** How much each pass lies too high, found step by step: each moves half-way towards those that it crosses. */
function passOffsets(
  values: Float64Array,
  passOf: Int32Array,
  passes: number,
  pairs: Int32Array,
): Float64Array {
  // The residuals of each pass lie together. `slots` tells where each end of a pair has its own.
  const sizes = new Int32Array(passes);
  for (let i = 0; i < pairs.length; i++) sizes[passOf[pairs[i]]]++;
  const ends = startsOf(sizes);
  const slots = new Int32Array(pairs.length);
  for (let i = 0; i < pairs.length; i++) slots[i] = ends[passOf[pairs[i]]]++;

  const offsets = new Float64Array(passes);
  const residuals = new Float64Array(pairs.length);
  for (let iteration = 0; iteration < ITERATIONS; iteration++) {
    for (let i = 0; i < pairs.length; i += 2) {
      const a = pairs[i];
      const b = pairs[i + 1];
      const residual = values[a] - offsets[passOf[a]] - (values[b] - offsets[passOf[b]]);
      residuals[slots[i]] = residual;
      residuals[slots[i + 1]] = -residual;
    }
    for (let pass = 0; pass < passes; pass++) {
      if (sizes[pass] < MIN_RESIDUALS) continue;
      offsets[pass] += medianOf(residuals, ends[pass] - sizes[pass], ends[pass]) / 2;
    }
  }
  return offsets;
}
