/** The boat mode with a boat on the water: every control sends what it says, and STOP is always in reach. */

import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, beforeAll, expect, test } from "vitest";
import { surveyZip } from "../sample/survey";
import { lakeShown, nextPress, pageWaits, SIZES, visit } from "./browser";
import { browser, service, startTogether } from "./together";

declare global {
  interface Window {
    /** The frames that went out. */
    sent: string[];
    /** Whether a scan was being read when the last touch came, and how many orders left with it. */
    touched: { isReading: boolean; sent: number };
  }
}

const folder = mkdtempSync(join(tmpdir(), "boat-"));
/** A scan that takes seconds to read. */
const long = join(folder, "later.zip");
beforeAll(() => writeFileSync(long, surveyZip({ minutes: 60, start: Date.UTC(2026, 5, 1, 5) })));
startTogether();
afterAll(() => rmSync(folder, { recursive: true, force: true }));

async function openLake(size: keyof typeof SIZES): Promise<Page> {
  const { page } = await visit(browser, {
    viewport: SIZES[size],
    hasTouch: true,
  });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  return page;
}

/** Floats the simulated boat, which gets its home where it lies, and notes what the app sends to it. */
async function floatBoat(page: Page): Promise<void> {
  await page.locator("#hdrAuto").tap();
  await page.locator("#qAuto").tap();
  await page.locator(".apmore summary").tap();
  await page.locator("#apSim").tap();
  await page.locator("#apState", { hasText: "Home OK" }).waitFor();
  await page.locator("#pbtnB:enabled").waitFor();
  await page.evaluate(() => {
    window.sent = [];
    const link = window.DozirizArer!;
    const send = link.send!;
    link.send = (hex) => {
      window.sent.push(hex);
      send(hex);
    };
    // The app's own listener was added first, so its orders have left by now.
    const note = () => {
      window.touched = {
        isReading: document.querySelector(".toast") !== null,
        sent: window.sent.filter((hex) => hex.startsWith("16ac")).length,
      };
    };
    window.addEventListener("pointerdown", note, true);
  });
}

/** What the boat has got since the last call, without the questions that the app asks it all the time. */
async function received(page: Page): Promise<string[]> {
  const frames = await page.evaluate(() => window.sent.splice(0));
  return frames
    .map((hex) => `${hex.slice(2, 4)} ${hex.slice(6, -4)}`)
    .filter((frame) => !/^(ab|ad|db) /.test(frame));
}

/** A switch that keeps the boat where it is takes the next press after this time, in ms. */
const JUST_CHANGED = 750;

const STOP = ["ac 0b00", "ac 0c01", "ac 0401"];

test.each(["tablet", "upright", "phone"] as const)(
  "%s: the boat gets exactly what each control says, and the page behind stays as it was",
  async (size) => {
    const page = await openLake(size);
    await page.locator("#zIn").tap();
    const behind = () => page.evaluate(() => [scrollY, JSON.stringify({ ...window.QLMView(), S: null })]);
    await floatBoat(page);
    const before = await behind();
    const message = (text: string | RegExp) => page.locator("#autoMsg", { hasText: text }).waitFor();
    const expectFrames = async (control: string, frames: string[], text: string | RegExp) => {
      await message(text);
      expect([control, ...(await received(page))]).toEqual([control, ...frames]);
    };
    const press = async (control: string, frames: string[], text: string) => {
      await nextPress(page);
      await page.locator(`#autoPanel ${control}`).tap();
      await expectFrames(control, frames, text);
    };

    await press("[data-act=HOLD]", ["ac 0401"], "Hold position – on (AC 04 01)");
    // A press that comes sooner would count as the second tap of a finger that wanted the boat to hold.
    await page.locator("[data-act=HOLD].on").waitFor();
    await pageWaits(page, JUST_CHANGED);
    await press("[data-act=HOLD]", ["ac 0400"], "Hold position – off");
    await press("[data-act=STEALTH]", ["ac 0f01"], "Stealth (invisible) – on");
    await press("[data-act=LEDS]", ["ac 1d00"], "Lights – off");
    await press("#apSonar", ["05 00"], "turning off");
    // The boat confirms last, and its message would replace that of the next press.
    await press("#hopBtnL", ["ac 0801"], "Dropped: left hopper");
    await press("#hopBtnR", ["ac 0901"], "Dropped: right hopper");
    await press("#hopBtnH", ["ac 0a01"], "Dropped: hooks");
    await press("#autoPause", ["ac 0c01"], "Pause – on");
    await page.locator("#autoPause", { hasText: "Continue" }).waitFor();
    await pageWaits(page, JUST_CHANGED);
    await press("#autoPause", ["ac 0c00"], "Continue – sent");

    await page.locator("[data-act=HOME]").tap();
    await page.locator(".qdok", { hasText: "Send" }).tap();
    // The boat lies at home already, and soon says so.
    await expectFrames("HOME", ["ac 0b01"], /Return home – sent|🏠/);

    await page.locator("#pbtnA").selectOption({ label: "Save spot" });
    await page.locator("#pbtnMsg", { hasText: "button A = Save spot" }).waitFor();
    await page.locator("#autoBeam").selectOption("20");
    await page.locator("#boatTypeSeg [data-bt=doroz]").tap();
    await page.locator("#hopBtnL").waitFor({ state: "hidden" });
    await page.locator("#qSet").tap();
    await page.locator("#qBeamSeg [data-k='7']").tap();
    expect(await received(page)).toEqual(["a5 03000105", "0b 05", "0b 06"]);

    await page.locator("#qAuto").tap();
    await page.locator("#autoStop").tap();
    await page.locator("#apToast", { hasText: "holding position" }).waitFor({ state: "attached" });
    expect((await received(page)).slice(0, 3)).toEqual(STOP);

    await page.locator("#autoDisc").tap();
    await page.locator(".qdok").tap();
    await page.locator("#apState", { hasText: "Boat not connected" }).waitFor();
    await page.locator("#qClose").tap();
    expect(await behind()).toEqual(before);
  },
);

test.each(["tablet", "phone"] as const)("%s: nothing covers STOP or takes its press", async (size) => {
  const page = await openLake(size);
  await floatBoat(page);
  const stops = async (where: string) => {
    await received(page);
    await page.locator("#qStop").tap();
    await expect.poll(() => received(page), { message: where }).toContain(STOP[0]);
  };
  await stops("over the panel");
  // STOP also closes a question that is open.
  const question = page.locator(".qdlg");
  await page.locator("[data-act=HOME]").tap();
  await question.waitFor();
  await stops("over a question");
  await question.waitFor({ state: "detached" });
  await page.locator("[data-act=HOME]").tap();
  const before = page.viewportSize()!;
  await page.setViewportSize({ width: 844, height: 390 });
  await page.locator(".qdtx").evaluate((words) => words.append("\nWhat there is to know.".repeat(12)));
  await stops("over a long question, on a phone on its side");
  await question.waitFor({ state: "detached" });
  await page.setViewportSize(before);
  await page.locator("#apWx").tap();
  await page.locator("#sessDlg").waitFor();
  await stops("over the weather");
  await page.locator("#qMap").tap();
  await page.locator("#sessDlg").waitFor({ state: "hidden" });
  await page.locator("#qSet").tap();
  await stops("over the settings");
  // The first press beside the settings only closes them.
  await page.locator("#qClose").tap();
  await page.locator("#qSettings").waitFor({ state: "hidden" });
  await stops("over the bare screen");
  await page.locator("#qClose").tap();
  await page.locator("#fdOpen").tap();
  await page.evaluate(() => [false, true].forEach(window.QLMBoat.onConnect));
  await stops("when the link is back");
  expect(await page.locator("#fdDlg").isVisible()).toBe(false);

  // From the page, STOP shows before the map and the sonar do, and works at once.
  await page.locator("#qClose").tap();
  await page.locator("#qv").waitFor({ state: "hidden" });
  await received(page);
  const isAlone = await page.evaluate(() => {
    document.querySelector<HTMLElement>("#hdrAuto")!.click();
    const { x, y, width, height } = document.querySelector("#qStop")!.getBoundingClientRect();
    const seen = document.elementFromPoint(x + width / 2, y + height / 2)!;
    seen.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    return !document.querySelector("#qMap > .apbox");
  });
  expect(isAlone).toBe(true);
  await expect.poll(() => received(page)).toContain(STOP[0]);
  await page.locator("#qMap > .apbox").waitFor();
});

/**
 * What the page may do at one go, as a share of the workers' time for the whole scan: that tells how fast the machine is. On a
 * usual one it is 50 ms.
 */
const LONGEST_TASK = 1 / 25;

interface Task {
  name: string;
  pid: number;
  tid: number;
  args: { name?: string };
  /** Processor time in µs; whatever else the machine does meanwhile isn't in it. */
  tdur?: number;
}

test("STOP leaves with the touch, and a scan that comes onto the map never keeps a touch waiting", async () => {
  const page = await openLake("tablet");
  await floatBoat(page);
  const { x, y, width, height } = (await page.locator("#qStop").boundingBox())!;
  await browser.startTracing(page, { categories: ["disabled-by-default-devtools.timeline", "__metadata"] });
  const toasts = page.locator(".toast");
  await expect.poll(() => toasts.count()).toBe(0);
  await page.locator("#csv").setInputFiles(long);
  await toasts.waitFor();
  await page.touchscreen.tap(x + width / 2, y + height / 2);
  expect(await page.evaluate(() => window.touched)).toEqual({ isReading: true, sent: 1 });
  const orders = () => page.evaluate(() => window.sent.filter((hex) => hex.startsWith("16ac")).length);
  await expect.poll(orders).toBeGreaterThanOrEqual(STOP.length);
  expect((await received(page)).slice(0, 3)).toEqual(STOP);
  await expect.poll(() => toasts.count()).toBe(0);

  const { traceEvents }: { traceEvents: Task[] } = JSON.parse(String(await browser.stopTracing()));
  const threadOf = ({ pid, tid }: Task) => `${pid} ${tid}`;
  /** The processor time of each task in these threads. */
  const tasksIn = (name: string) => {
    const threads = new Set(traceEvents.filter(({ args }) => args.name === name).map(threadOf));
    const tasks = traceEvents.filter((task) => task.name === "RunTask" && threads.has(threadOf(task)));
    return tasks.map(({ tdur = 0 }) => tdur);
  };
  const reading = tasksIn("DedicatedWorker thread").reduce((sum, time) => sum + time, 0);
  const tasks = tasksIn("CrRendererMain");
  expect(tasks.length).toBeGreaterThan(100);
  expect(Math.max(...tasks) / reading).toBeLessThan(LONGEST_TASK);
});
