/**
 * What the live sonar costs: 60 pings a second in the running app while it records, with the picture scrolling and fish marked,
 * and the processor slowed down to that of a tablet; and the memory of a recording of three hours.
 */

import { Live } from "../src/boat/live";
import { beginSonar, sonObj, sonRec, takeSonarText } from "../src/live/sonar-recording";
import { TestWater } from "../src/live/testing";
import { startBrowser, startService, visit } from "../test/browser";
import { lakeShown, type Meter, packetsOf, SLOWER, slowDown } from "./page";

const PINGS_A_SECOND = 60;
const SECONDS = 20;
const IN_A_ROW = 2000;
const AIM = 8;

const HOURS = 3;
const RECORDED_EVERY = 140;
const SAVED_EVERY = 10_000;

// Awaited, so that the browser is closed before the memory is measured in this process.
await measurePage();
measureMemory();

async function measurePage(): Promise<void> {
  const service = await startService();
  const browser = await startBrowser();
  try {
    const { page } = await visit(browser, { serviceWorkers: "block" });
    await page.goto(`${service.address}/en.html?test`);
    await lakeShown(page);
    // Comes after loading, which thus runs at full speed, and installs the meter that runSonar
    // needs.
    await slowDown(page);
    // The function runs in the page and can't see this module's constants, so all it needs travels
    // in this object.
    const run = { packets: somePackets(), rate: PINGS_A_SECOND, seconds: SECONDS, inARow: IN_A_ROW };
    const { frames, pings, width, fish, aPing } = await page.evaluate(runSonar, run);
    const mean = frames.reduce((sum, time) => sum + time, 0) / frames.length;
    const worst = Math.max(...frames);
    console.log(`\nLive sonar, processor slowed down ${SLOWER} times\n`);
    console.log(`pings in ${SECONDS} s                 ${pings}, picture ${width} wide, ${fish} fish marked`);
    console.log(`work a frame, mean            ${mean.toFixed(1)} ms   aim ≤ ${AIM}`);
    console.log(`work a frame, worst           ${worst.toFixed(1)} ms`);
    console.log(`a ping, without the picture   ${aPing.toFixed(0)} µs, ${(1e6 / aPing).toFixed(0)} a second`);
  } finally {
    await browser.close();
    await service.stop();
  }
}

/** Half a minute of water with a fish every three seconds. */
function somePackets(): string[] {
  // The fish come at 2, 5 and so on up to 29 seconds, each 0.1 deeper than the last, from 1.2 to
  // 2.1.
  const fish = Array.from({ length: 10 }, (_, i) => ({
    at: 2 + 3 * i,
    depth: 1.2 + 0.1 * i,
    strength: 2500,
  }));
  const water = new TestWater({ samples: 1500, pingsPerSecond: PINGS_A_SECOND, speed: 1.2, weed: 0.3 }, fish);
  return packetsOf(water, 30 * PINGS_A_SECOND);
}

function measureMemory(): void {
  const water = new TestWater({ samples: 2000 });
  // Made beforehand and used in turn, so that making them counts neither in the time nor in the
  // growth of memory.
  const pings = Array.from({ length: 50 }, () => Float32Array.from(water.next()));
  Object.assign(Live, { on: true, preview: false, last: { la: 48, lo: 17, d: 3 } });
  beginSonar();
  const before = memory();
  let text = 0;
  const started = performance.now();
  for (let t = 0, i = 0; t < HOURS * 3_600_000; t += RECORDED_EVERY, i++) {
    sonRec(pings[i % pings.length], 1_750_000_000_000 + t);
    // The window is as wide as one step, so exactly one ping in each ten seconds falls into it: t
    // = 0, then 10,080, then 20,020. When there is no text, nothing is added.
    if (t % SAVED_EVERY < RECORDED_EVERY) text += takeSonarText()?.size ?? 0;
  }
  // Includes taking the text, so the time per ping below carries its share of the saves.
  const time = performance.now() - started;
  const log = sonObj()!;
  const megabytes = (memory() - before) / 1e6;
  const rows = log.samples.size / 1e6;
  console.log(`\nA recording of ${HOURS} hours over 3 m of water: ${log.t.length} pings\n`);
  console.log(
    `memory                        ${megabytes.toFixed(0)} MB, ${rows.toFixed(0)} of them echoes, which lie outside of a page`,
  );
  console.log(`its file                      ${(text / 1e6).toFixed(0)} MB`);
  console.log(`recording a ping              ${((1000 * time) / log.t.length).toFixed(0)} µs`);
}

function memory(): number {
  // The contents of typed arrays lie outside the JavaScript heap, so heapUsed alone would miss
  // them.
  const { heapUsed, arrayBuffers } = process.memoryUsage();
  return heapUsed + arrayBuffers;
}

/* What follows runs in the page. */

async function runSonar(run: { packets: string[]; rate: number; seconds: number; inARow: number }) {
  const { meter } = window as unknown as { meter: Meter };
  const { QLMLive: live, __qlm: app } = window;
  // At the water no maps are fetched.
  app.MapDL.paused = true;
  window.AndroidLive = {};
  await live.record();
  let pings = 0;
  const ping = () => {
    // The position comes once a second, ahead of its ping. The count goes up only in the next
    // line, so the very first ping has a position too.
    if (pings % run.rate === 0) live.fix({ lat: 48.79, lon: 22.015 + pings / 1e7, depth: 3, speed: 4.3 });
    live.batch([[2, Date.now(), run.packets[pings++ % run.packets.length]]]);
  };
  // Warm up: the picture appears, and the browser compiles what runs often.
  for (let i = 0; i < run.rate; i++) ping();
  await new Promise((resolve) => setTimeout(resolve, 1000));

  // The pings of the warm-up are left out of the count and of the schedule below.
  const before = pings;
  const frames: number[] = [];
  const started = performance.now();
  // How many pings should have arrived by now, as a fraction: after 50 ms at 60 a second it is 3.
  const due = () => ((performance.now() - started) / 1000) * run.rate;
  while (performance.now() - started < run.seconds * 1000) {
    const time = await meter.frameAfter(() => {
      // Catches up with the clock, so a slow frame is followed by one with more pings, and the
      // rate holds however few frames are drawn.
      while (pings - before < due()) ping();
    });
    frames.push(time);
  }
  // Taken before the pings in a row, which raise the same counter and add to the history that the
  // fish are counted in.
  const counted = pings - before;
  const fish = live.hist.filter((column) => column.fish).length;

  const began = performance.now();
  // Nothing is awaited here, so no frame can be drawn in between and the picture stays out of the
  // figure. 500 ms for 2000 pings would be 250 µs each.
  for (let i = 0; i < run.inARow; i++) ping();
  const aPing = (1000 * (performance.now() - began)) / run.inARow;
  const { width } = document.querySelector<HTMLCanvasElement>("#lvEcho")!;
  await live.stop();
  return { frames, pings: counted, width, fish, aPing };
}
