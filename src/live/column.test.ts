/*
 * Feeds made-up pings to a `ColumnMaker` and checks the brightness of its columns and the bottom
 * read from them. A maker carries its peak, noise line and last column from ping to ping, so the
 * order of the calls matters and each test makes its own.
 */
import { expect, test } from "vitest";
import { ColumnMaker, ECHO_BINS, echoBottom, rangeOf } from "./column";
import { TestWater } from "./testing";

test("a ping covers at least a metre", () => {
  expect([rangeOf(96), rangeOf(97) > 1, rangeOf(1000)]).toEqual([1, true, expect.closeTo(11.22, 2)]);
});

test("the bottom stands out of the noise at its depth", () => {
  const water = new TestWater({ noise: 200 });
  const maker = new ColumnMaker();
  let column = new Uint8Array(ECHO_BINS);
  for (let i = 0; i < 30; i++) column = maker.make(water.next(), water.depth, 47);
  const range = rangeOf(water.ping.length);
  expect(echoBottom(column, range)).toBeCloseTo(water.depth, 1);
  const free = column.slice((1 / range) * ECHO_BINS, (2.5 / range) * ECHO_BINS);
  expect(free.filter((value) => value > 100).length / free.length).toBeLessThan(0.02);
  // Three bins of 100 add up to 300, which is below the 330 that a bottom needs.
  expect(echoBottom(new Uint8Array(ECHO_BINS).fill(100), range)).toBeNaN();
});

test("in shallow water the bubbles at the surface light up nothing below the bottom", () => {
  const water = new TestWater({ depth: 1.3 });
  const maker = new ColumnMaker();
  // Only 0.65 m of this water, from 0.4 to 1.05 m, serves to measure the noise.
  for (let i = 0; i < 200; i++) {
    const column = maker.make(water.next(), water.depth, 47);
    expect(Math.abs(echoBottom(column, rangeOf(water.ping.length)) - water.depth)).toBeLessThan(0.1);
  }
});

/** One loud sample in the middle of 800, whose echo fills two bins. */
function flash(strength: number): Float32Array {
  const ping = new Float32Array(800);
  ping[400] = strength;
  return ping;
}

test("each column keeps a fifth of the one before; the strongest echo fades as the measure of all", () => {
  const maker = new ColumnMaker();
  const brightest = (ping: Float32Array) => Math.max(...maker.make(ping, Number.NaN, 20));
  expect(brightest(flash(4000))).toBe(255);
  // What is left of 255 is 51, sharpened by 0.6.
  expect(brightest(flash(0))).toBe(81);
  for (let i = 0; i < 100; i++) maker.make(flash(0), Number.NaN, 20);
  // After 101 silent pings the peak of 4000 has faded to about 520, so 1000 is the strongest
  // again. Against 4000 it would stay darker.
  expect(brightest(flash(1000))).toBe(255);
});
