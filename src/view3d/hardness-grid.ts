/**
 * How hard the bottom is along the boat's way, in a grid that grows with it. A box filter widens the thin line of samples
 * into a band.
 */

const CELL = 0.5;
/** Metres around a sample that the grid grows by. */
const MARGIN = 40;
/** The box around a cell reaches this many cells to each side. */
const REACH = 5;
const MOST_SAMPLES = 65_000;
/** A square kilometre, which is more than the boat can reach: a wrong position must not fill the memory. */
const MOST_CELLS = 4_000_000;

const onGrid = (metres: number) => Math.floor(metres / CELL) * CELL;

export class HardnessGrid {
  readonly cs = CELL;
  /** Sum and number of the samples in each cell, and the same over its box. */
  S: Float32Array;
  N: Uint16Array;
  S2: Float32Array | null = null;
  N2: Float32Array | null = null;
  /** Number of samples, now and at the last filtering. */
  n = 0;
  dn = 0;

  private constructor(
    public x0: number,
    public y0: number,
    public nx: number,
    public ny: number,
  ) {
    this.S = new Float32Array(nx * ny);
    this.N = new Uint16Array(nx * ny);
  }

  /** An empty grid around a point, in metres. */
  static around(x: number, y: number): HardnessGrid {
    const side = Math.ceil((2 * MARGIN) / CELL) + 2;
    return new HardnessGrid(onGrid(x - MARGIN), onGrid(y - MARGIN), side, side);
  }

  add(x: number, y: number, hardness: number): void {
    let cell = this.cellAt(x, y);
    if (cell < 0) {
      if (!this.growTo(x, y)) return;
      cell = this.cellAt(x, y);
    }
    if (this.N[cell] >= MOST_SAMPLES) return;
    this.S[cell] += hardness;
    this.N[cell]++;
    this.n++;
  }

  /** Mean of the samples around a point, as of the last filtering; NaN where there is none. */
  at(x: number, y: number): number {
    const cell = this.cellAt(x, y);
    if (cell < 0 || !this.S2 || !this.N2) return Number.NaN;
    return this.N2[cell] > 0.5 ? this.S2[cell] / this.N2[cell] : Number.NaN;
  }

  filter(): void {
    if (this.N2 && this.dn === this.n) return;
    this.S2 = boxSums(this.S, this.nx, this.ny);
    this.N2 = boxSums(this.N, this.nx, this.ny);
    this.dn = this.n;
  }

  /** −1 outside. */
  private cellAt(x: number, y: number): number {
    const column = Math.floor((x - this.x0) / CELL);
    const row = Math.floor((y - this.y0) / CELL);
    const isInside = column >= 0 && row >= 0 && column < this.nx && row < this.ny;
    return isInside ? row * this.nx + column : -1;
  }

  /** False when the grid would become too large. */
  private growTo(x: number, y: number): boolean {
    const west = Math.min(this.x0, onGrid(x - MARGIN));
    const south = Math.min(this.y0, onGrid(y - MARGIN));
    const east = Math.max(this.x0 + this.nx * CELL, x + MARGIN);
    const north = Math.max(this.y0 + this.ny * CELL, y + MARGIN);
    const nx = Math.ceil((east - west) / CELL) + 1;
    const ny = Math.ceil((north - south) / CELL) + 1;
    if (!(nx * ny <= MOST_CELLS)) return false;
    const grown = new HardnessGrid(west, south, nx, ny);
    const column = Math.round((this.x0 - west) / CELL);
    const row = Math.round((this.y0 - south) / CELL);
    for (let j = 0; j < this.ny; j++) {
      const [from, to, at] = [j * this.nx, (j + 1) * this.nx, (j + row) * nx + column];
      grown.S.set(this.S.subarray(from, to), at);
      grown.N.set(this.N.subarray(from, to), at);
    }
    Object.assign(this, { ...grown, n: this.n });
    return true;
  }
}

/** Sums over the box around each cell, along the rows and then along the columns. */
function boxSums(cells: ArrayLike<number>, nx: number, ny: number): Float32Array {
  const rows = new Float32Array(nx * ny);
  const boxes = new Float32Array(nx * ny);
  for (let row = 0; row < ny; row++) runningSums(cells, rows, row * nx, 1, nx);
  for (let column = 0; column < nx; column++) runningSums(rows, boxes, column, nx, ny);
  return boxes;
}

function runningSums(
  from: ArrayLike<number>,
  to: Float32Array,
  start: number,
  stride: number,
  length: number,
): void {
  let sum = 0;
  for (let i = -REACH; i < length; i++) {
    if (i + REACH < length) sum += from[start + (i + REACH) * stride];
    if (i - REACH > 0) sum -= from[start + (i - REACH - 1) * stride];
    if (i >= 0) to[start + i * stride] = sum;
  }
}
