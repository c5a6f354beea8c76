/** The boat's own map under the fingers, with a boat on the water. */

import type { CDPSession, Page } from "playwright-core";
import { expect, test } from "vitest";
import { lakeShown, nextPress, SIZES, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

type Point = readonly [x: number, y: number];

/** The map with the simulated boat, and hands for it. */
async function openBoatMap(size: keyof typeof SIZES, theme: "dark" | "light") {
  const { context, page } = await visit(browser, {
    viewport: SIZES[size],
    hasTouch: true,
  });
  await page.addInitScript((theme) => localStorage.setItem("qlm-theme", theme), theme);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.locator("#hdrAuto").tap();
  await page.locator("#qAuto").tap();
  await page.locator(".apmore summary").tap();
  await page.locator("#apSim").tap();
  await page.locator("#apState", { hasText: "In water" }).waitFor();
  await page.locator("#qAuto").tap();
  const box = (await page.locator("#apMap").boundingBox())!;
  return {
    page,
    middle: [box.width / 2, box.height / 2] as Point,
    hand: new Fingers(page, await context.newCDPSession(page), [box.x, box.y]),
  };
}

/** Real touches on the map. */
class Fingers {
  constructor(
    private readonly page: Page,
    private readonly session: CDPSession,
    private readonly corner: Point,
  ) {}

  private touch(type: "touchStart" | "touchMove" | "touchEnd", points: readonly Point[]) {
    const touchPoints = points.map(([x, y], id) => ({ x: x + this.corner[0], y: y + this.corner[1], id }));
    return this.session.send("Input.dispatchTouchEvent", { type, touchPoints });
  }

  /** Puts the fingers on the map; what lay over it may still be closing after the last tap. */
  private async press(points: readonly Point[]): Promise<void> {
    for (const [x, y] of points)
      await this.page.waitForFunction(
        ([x, y]) => document.elementFromPoint(x, y)?.id === "apMap",
        [x + this.corner[0], y + this.corner[1]],
      );
    await this.touch("touchStart", points);
  }

  /** Moves the fingers through these steps; each step has one point for each finger. */
  async drag(...way: (readonly Point[])[]): Promise<void> {
    await this.press(way[0]);
    for (const points of way.slice(1)) await this.touch("touchMove", points);
    await this.touch("touchEnd", []);
  }

  /** Holds a finger until the menu is there, and takes a press. */
  async hold(point: Point): Promise<void> {
    await this.press([point]);
    await this.page.locator("#apMenu").waitFor();
    await this.touch("touchEnd", []);
    await this.page.locator("#apMenu:not(.unread)").waitFor();
  }
}

const camera = (page: Page) =>
  page.evaluate(() => {
    const { follow, mpp, rot, cx, cy } = window.QLMAutoMap;
    return { follow, mpp, rot, cx, cy };
  });

const picture = (page: Page) =>
  page.evaluate(() => document.querySelector<HTMLCanvasElement>("#apMap")!.toDataURL());

/** The map shows what was pressed: it is painted in a frame that comes up to 66 ms later by the page's own timer. */
const painted = (page: Page) =>
  page.evaluate(
    () => new Promise<void>((done) => setTimeout(() => requestAnimationFrame(() => done()), 100)),
  );

test.each([
  ["tablet", "dark"],
  ["upright", "light"],
] as const)(
  "%s, %s: the map follows the boat until a finger moves it; two zoom and turn it",
  async (size, theme) => {
    const {
      page,
      hand,
      middle: [x, y],
    } = await openBoatMap(size, theme);
    expect((await camera(page)).follow).toBe(true);
    await hand.drag([[x, y + 150]], [[x + 20, y + 150]], [[x + 80, y + 150]]);
    const panned = await camera(page);
    expect(panned.follow).toBe(false);

    await hand.drag(
      [
        [x - 50, y],
        [x + 50, y],
      ],
      [
        [x - 50, y - 50],
        [x + 50, y + 50],
      ],
      [
        [x, y - 100],
        [x, y + 100],
      ],
    );
    const turned = await camera(page);
    expect([turned.mpp, turned.rot]).toEqual([expect.closeTo(panned.mpp / 2), expect.closeTo(-Math.PI / 2)]);
    // The browser takes a tap that comes sooner than a hand could for a part of the turn.
    await page.waitForTimeout(200);
    await page.locator("#apNorth").tap();
    await page.locator("#apCenter").tap();
    expect(await camera(page)).toMatchObject({ rot: 0, follow: true });
  },
);

test("a scan area is pulled by a corner and a side, moved and turned, and its lanes follow", async () => {
  const {
    page,
    hand,
    middle: [x, y],
  } = await openBoatMap("tablet", "dark");
  await page.evaluate(() => {
    const { QLMAutoMap: map, Auto } = window;
    map.mpp = 0.5;
    map.setFollow(false);
    const { cx, cy } = map;
    Auto.rect = { th: 0, a: [cx - 50, cy - 40], b: [cx + 50, cy + 40] };
    Auto.gen();
  });
  const area = () =>
    page.evaluate(() => {
      const {
        QLMAutoMap: { cx, cy },
        Auto: { rect, wps },
      } = window;
      const { th, a, b } = rect!;
      const shape = [a[0] - cx, a[1] - cy, b![0] - cx, b![1] - cy].map(Math.round);
      return { shape, th: Math.round(th * 100) / 100, lanes: wps.length };
    });
  const before = await area();
  expect(before).toMatchObject({ shape: [-50, -40, 50, 40], th: 0 });
  await hand.drag([[x + 100, y - 80]], [[x + 110, y - 90]], [[x + 140, y - 120]]);
  const larger = await area();
  expect(larger.shape).toEqual([-50, -40, 70, 60]);
  expect(larger.lanes).toBeGreaterThan(before.lanes);
  await hand.drag([[x - 100, y - 20]], [[x - 90, y - 20]], [[x - 60, y + 10]]);
  expect((await area()).shape).toEqual([-30, -40, 70, 60]);
  await hand.drag([[x + 20, y + 20]], [[x, y + 20]], [[x - 20, y + 40]]);
  expect((await area()).shape).toEqual([-50, -50, 50, 50]);
  await hand.drag([[x, y + 138]], [[x + 60, y + 100]], [[x + 138, y]]);
  expect((await area()).th).toBe(-1.57);
});

test("a held finger marks a spot; its menu changes, shows and deletes it", async () => {
  const {
    page,
    hand,
    middle: [x, y],
  } = await openBoatMap("tablet", "light");
  await page.evaluate(() => window.QLMAutoMap.setFollow(false));
  const menu = page.locator("#apMenu");
  const entry = (name: string) => menu.getByRole("button", { name });
  const spots = () =>
    page.evaluate(() =>
      JSON.parse(localStorage.getItem("qlm-pins") ?? "[]").map((pin: { k: string; note: string }) => [
        pin.k,
        pin.note,
      ]),
    );
  const at: Point = [x - 120, y + 100];

  await hand.hold(at);
  for (const button of await menu.getByRole("button").all()) {
    expect((await button.boundingBox())!.height).toBeGreaterThanOrEqual(44);
  }
  // A press beside the menu only closes it.
  await hand.drag([[x - 200, y - 100]], [[x - 150, y - 100]]);
  await menu.waitFor({ state: "hidden" });
  await hand.hold(at);
  await entry("Feeding").tap();
  expect(await spots()).toEqual([["krmenie", "Feeding"]]);

  const openSpot = async () => {
    await hand.drag([[at[0], at[1] - 31]]);
    await menu.waitFor();
  };
  await openSpot();
  await entry("Change icon").tap();
  await entry("Snag").tap();
  expect(await spots()).toEqual([["skebla", "Snag / obstacle"]]);
  await openSpot();
  await entry("Delete point").tap();
  await page.locator(".qdno").tap();
  expect(await spots()).toHaveLength(1);

  await openSpot();
  await entry("Send boat here").tap();
  await page.locator("#goInfo", { hasText: "Snag" }).waitFor();
  await page.locator("#goCancel").tap();

  await openSpot();
  await entry("Open in the map").tap();
  await page.locator("#qv").waitFor({ state: "hidden" });
  await page.locator("#hdrAuto").tap();
  await openSpot();
  await entry("Delete point").tap();
  await page.locator(".qdok").tap();
  await expect.poll(spots).toEqual([]);

  await hand.hold(at);
  await entry("Point from coordinates").tap();
  await page.locator(".qdin").fill("48.1, 19.5");
  await page.locator(".qdok").tap();
  await expect.poll(spots).toEqual([["gps", "GPS point"]]);
});

test("each layer is switched on and off by its button; depths and hardness exclude each other", async () => {
  const { page } = await openBoatMap("upright", "dark");
  const on = () => page.locator(".apctl > .on").evaluateAll((buttons) => buttons.map(({ id }) => id));
  expect(await on()).toEqual(["apDepth", "apLines"]);
  await page.evaluate(() => {
    const { AM: map, RideLog } = window.__qlm;
    const way = Array.from({ length: 20 }, (_, i): [number, number] => [map.cx + 3 * i, map.cy - 3 * i]);
    map.trail = way;
    const start = Date.now() - 60_000;
    RideLog.a = way.map(([x, y], i) => {
      const { lat, lon } = map.ll(x + 20, y);
      return [start + 2000 * i, lat, lon, i % 4];
    });
  });
  const seen = new Set<string>();
  const press = async (button: string, expected: string[]) => {
    await page.locator(button).tap();
    expect(await on()).toEqual(expected);
    await painted(page);
    await expect.poll(async () => seen.has(await picture(page))).toBe(false);
    seen.add(await picture(page));
  };
  await press("#apHard", ["apHard", "apLines"]);
  await nextPress(page);
  await press("#apHard", ["apLines"]);
  await press("#apDepth", ["apDepth", "apLines"]);
  await press("#apLines", ["apDepth"]);
  await press("#apLink", ["apDepth", "apLink"]);
});
