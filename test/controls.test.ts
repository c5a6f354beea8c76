/**
 * Works every control that is on the page, or comes onto it by a press, as a hand would. New screens are found without a
 * change here.
 */

import { rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { strFromU8, strToU8, zipSync } from "fflate";
import { afterAll, beforeAll, expect, test } from "vitest";
import { sampleSurvey } from "../sample/survey";
import { lakeShown, type Visit, visit } from "./browser";
import { type Expectation, type Found, Hand } from "./hand";
import type { Control } from "./page";
import { browser, service, startTogether } from "./together";

/** The few controls with nothing to show, with nothing before another was pressed, or with a slow answer. */
const SPECIAL: Record<string, Expectation> = {
  "#pSpeed": { silent: "counts while the replay runs" },
  'button "Close message" in #notices': { silent: "messages also go by themselves" },
  "#apSim": { answers: 1500 },
  "#apSimK": { silent: "counts while the simulated boat sails" },
  "#apSimReal": { silent: "counts while the simulated boat sails" },
  "#anTest": { silent: "the tablet speaks" },
  'button "Try" in #anEv': { silent: "the tablet speaks" },
  "#anVoice": { silent: "the tablet speaks" },
  "#o3Ex": { silent: "a 3-D picture can't be read between its frames" },
  "#o3Follow": { silent: "a 3-D picture can't be read between its frames" },
  "#o3Mark": { silent: "a 3-D picture can't be read between its frames" },
  "#o3Reset": { silent: "a 3-D picture can't be read between its frames" },
  "#o3Water": { silent: "a 3-D picture can't be read between its frames" },
  "#goL": { silent: "counts when the boat is sent" },
  "#goR": { silent: "counts when the boat is sent" },
  "#goH": { silent: "counts when the boat is sent" },
  'switch "Hopper released" in #anEv': {
    silent: "only one type of boat has it",
  },
  'field "Hopper released" in #anEv': {
    silent: "only one type of boat has it",
  },
  "#qMilB": { silent: "asks the boat, and none is connected" },
  "#autoSpace": { silent: "spaces the lanes of a drawn area, and none is drawn" },
  "#apCenter": { silent: "the map follows until a finger moves it" },
  "#apNorth": { silent: "the map lies to the north until fingers turn it" },
  "#zFit": { first: "#zIn" },
  'button "1. The main screen" in #navod': { first: 'button "2. Windows at the side" in #navod' },
  "#optExag": { silent: "the relief may lie behind the 3-D view" },
};

/** This many pages share the work. */
const HANDS = 4;
const MOST = 1000;
/** Where a canvas is tapped: at a free point, and at the marker of the own spot. */
const TAPS = [
  [0.4, 0.6],
  [0.62, 0.4],
] as const;
/** Height of a marker's head above its point, in pixels. */
const MARKER_HEAD = 26;

const scan = join(tmpdir(), `controls-${process.pid}.zip`);
beforeAll(() => writeFileSync(scan, surveyOfTwoTrips()));
startTogether({ TEST_ZIP: scan });
afterAll(() => rmSync(scan, { force: true }));

/**
 * Two trips; the pause between them ends just before the first fish. This survey's fish are strong enough to be found, and
 * so is its snag.
 */
function surveyOfTwoTrips(): Uint8Array {
  const { bathymetry, sonar, fish } = sampleSurvey({ minutes: 3, seed: 7 });
  const end = fish[0].t - 5000;
  const rows = strFromU8(bathymetry).split("\n");
  const recorded = rows.filter((row) => {
    const t = Number(row.split(",").at(-1));
    return !(end - 40_000 < t && t < end);
  });
  return zipSync({ "bathymetry.csv": strToU8(recorded.join("\n")), "sonar.csv": sonar }, { level: 1 });
}

/** The sample lake with a swim and an own spot. */
async function openLake(): Promise<Visit> {
  const visited = await visit(browser);
  const { page } = visited;
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const map = page.locator("#map");
  const box = (await map.boundingBox())!;
  const [, [left, top]] = TAPS;
  for (const [x, y, action] of [
    [0.5, 0.5, "My swim here"],
    [left, top, "Save spot"],
  ] as const) {
    await map.click({ position: { x: box.width * x, y: box.height * y + MARKER_HEAD } });
    await page.locator("#mpop button", { hasText: action }).click();
  }
  return visited;
}

test("every control answers a hand, has a name and shows the focus", { timeout: 1_200_000 }, async () => {
  const known = new Set<string>();
  const waiting: Found[] = [];
  const faults: string[] = [];
  /** Hands that may still find more. */
  let busy = 0;

  const add = (controls: Control[], openedBy: Found | null) => {
    const before = waiting.length;
    for (const control of controls) {
      if (known.has(control.key)) continue;
      known.add(control.key);
      if (control.worked) continue;
      const places = control.kind === "canvas" ? TAPS : [undefined];
      waiting.push(...places.map((at) => ({ ...control, openedBy, at })));
    }
    if (known.size > MOST) throw new Error("Some control brings new ones without end.");
    return waiting.length > before;
  };

  /** The next control, as near as possible to the layer in front: what opened it tells where that is. */
  const take = (layer: Found | null) => {
    for (let at = layer; at; at = at.openedBy) {
      const near = waiting.findIndex(({ openedBy }) => openedBy === at);
      if (near >= 0) return waiting.splice(near, 1)[0];
    }
    return waiting.shift();
  };

  async function workAtOwnPage() {
    busy++;
    const { page, errors } = await openLake();
    const hand = new Hand(page, () => lakeShown(page));
    await hand.begin();
    add(await hand.list(), null);
    busy--;
    while (waiting.length || busy) {
      const control = take(hand.layer);
      if (!control) {
        await sleep(20);
        continue;
      }
      busy++;
      const problems = await hand.work(control, SPECIAL[control.key]);
      if (!control.name && control.kind !== "canvas") problems.push("has no name");
      const brought = add(await hand.list(SPECIAL[control.key]), control);
      hand.layer = brought ? control : control.openedBy;
      if (!brought) await hand.tidy(control);
      problems.push(...errors.splice(0));
      faults.push(...problems.map((problem) => `${described(control)}: ${problem}`));
      busy--;
    }
  }
  await Promise.all(Array.from({ length: HANDS }, workAtOwnPage));
  expect(faults.sort()).toEqual([]);
});

/** A control as the list of faults names it, with the presses that lead to it. */
function described({ key, name, openedBy }: Found): string {
  const way: string[] = [];
  for (let at = openedBy; at; at = at.openedBy) way.unshift(at.name || at.key);
  const label = key.startsWith("#") ? `${key} "${name}"` : key;
  return way.length ? `${label} (${way.join(" → ")})` : label;
}
