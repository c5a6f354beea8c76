/** A day at the water, from the arrival without a connection to the evening's upload and the second tablet. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ShellStandIn } from "../shell/main";
import type { LivePacket } from "../src/live/feed";
import { framePacket, TestWater } from "../src/live/testing";
import { enter, type Visit, visit } from "./browser";
import { browser, service, startTogether } from "./together";

declare global {
  interface Window {
    __shell: ShellStandIn;
  }
}

startTogether();

/**
 * Given to the browser as the tablet's position and, spread into the arguments of launch, to the
 * page as the place where the boat starts.
 */
const SHORE = { latitude: 48.1, longitude: 17.1, accuracy: 5 };

/** A tablet at the shore, signed in at home. */
async function tablet(): Promise<Visit> {
  const visitor = await visit(browser, {
    hasTouch: true,
    geolocation: SHORE,
    permissions: ["geolocation"],
  });
  const { context, page } = visitor;
  // An init script runs before the page's own scripts at each navigation, so window.__shell is
  // there again after the reload in the journey.
  await context.addInitScript({ path: "build/shell.js" });
  await enter(page, service);
  return visitor;
}

const water = new TestWater({ samples: 1000, depth: 2.5 });
/**
 * Twenty frames are made beforehand and sent in turn, over and over: the page can't call
 * TestWater, it gets only what can be passed as data.
 */
const pings = Array.from({ length: 20 }, () => framePacket(Array.from(water.next(), Math.round)));

/** The boat lies before the shore, and its sonar tells where it is and what is below. */
const launch = (page: Page) =>
  page.evaluate(
    ({ pings, latitude, longitude }) => {
      const { boat } = window.__shell;
      // 0.00005 degrees of latitude are about 5.5 metres, so the boat lies just north of the
      // tablet.
      Object.assign(boat.state, { lat: latitude + 0.00005, lon: longitude });
      boat.pace = 12;
      window.Auto.pace = 12;
      // NMEA wants degrees and minutes in one number: 48.1 becomes 48 and 0.1 × 60 = 6, padded to
      // "06.00000", together "4806.00000". Longitude needs three digits for its degrees, so a "0"
      // is put before it below; that fits only from 10 to 99 degrees east.
      const angle = (degrees: number) =>
        `${Math.floor(degrees)}${((degrees % 1) * 60).toFixed(5).padStart(8, "0")}`;
      let i = 0;
      setInterval(() => {
        const t = Date.now();
        const { lat, lon } = boat.state;
        // Between 2 and 3 metres, and tied to the latitude alone, so the same place has the same
        // depth whenever the boat returns.
        const depth = 2.5 + Math.sin(lat * 30_000) / 2;
        const position = `$GPGGA,1,${angle(lat)},N,0${angle(lon)},E,1,9,1,100,M`;
        const packets: LivePacket[] = [[1, t, pings[i++ % pings.length]]];
        // The line above has already raised i, so every third tick, 300 ms apart, brings a
        // position and depth. They go in front of the ping of the same moment.
        if (i % 3 === 0) packets.unshift([0, t, `${position}\r\n$SDDBT,,f,${depth.toFixed(2)},M,,F\r\n`]);
        window.__shell.sendLive(packets);
      }, 100);
      window.__shell.joinWifi("sulvato 1");
    },
    { pings, ...SHORE },
  );

/** The area that is offered takes a quarter of an hour; pulled by its corner it becomes small. */
async function shrinkArea(page: Page): Promise<void> {
  // The map's own pixels plus the corner of its element give the window's pixels, which the mouse
  // needs. The corner b is pulled to a point only 40 by 25 units from a.
  const [from, to] = await page.evaluate(() => {
    const { QLMAutoMap: map, Auto } = window;
    const { a, b } = Auto.rect!;
    const { left, top } = document.querySelector("#apMap")!.getBoundingClientRect();
    const at = (x: number, y: number) => {
      const [u, v] = map.toS(x, y);
      return [left + u, top + v];
    };
    return [at(b![0], b![1]), at(a[0] + 40, a[1] + 25)];
  });
  await page.mouse.move(from[0], from[1]);
  await page.mouse.down();
  // Several steps give the page moves in between, as a real drag does, instead of one jump.
  await page.mouse.move(to[0], to[1], { steps: 5 });
  await page.mouse.up();
}

/** Holds a finger on the boat's map, so far from its middle. */
async function hold(page: Page, [x, y]: readonly [number, number]): Promise<void> {
  const { x: left, y: top, width, height } = (await page.locator("#apMap").boundingBox())!;
  await page.mouse.move(left + width / 2 + x, top + height / 2 + y);
  await page.mouse.down();
  // The finger stays down until the menu is there, so no time for a long press has to be known
  // here.
  await page.locator("#apMenu").waitFor();
  await page.mouse.up();
}

async function mark(page: Page, kind: string, at: readonly [number, number]): Promise<void> {
  await hold(page, at);
  await page.locator("#apMenu").getByRole("button", { name: kind }).tap();
}

test("a lake is surveyed, a spot fed, and the evening's second tablet has it all", async () => {
  const { context, page } = await tablet();
  await page.locator("#menuBtn").tap();
  await page.locator('[data-ic="smartphone"] > summary').tap();
  await page.locator("label", { has: page.locator("#xSync") }).tap();
  await page.keyboard.press("Escape");
  // The tablet has the pages; on the boat's Wi-Fi only the account is out of reach.
  const account = /\/(api|token)\?/;
  // Only addresses with a query after api or token are cut off; everything else still loads. The
  // same pattern is needed again to lift this.
  await context.route(account, (route) => route.abort("internetdisconnected"));
  await page.reload();
  await page.waitForFunction(() => "QLMLive" in window);
  // The boat mode opens by itself.
  await launch(page);
  await page.locator("#qAuto").tap();
  await page.locator("#apState", { hasText: "Home OK" }).waitFor();
  await page.getByRole("button", { name: "Bottom map", exact: true }).tap();
  await shrinkArea(page);
  await page.locator("#apBarOk").tap();
  await page.locator(".qdok").tap();

  // Stopping has to come in the middle of the mission, so it waits for point 3, 4 or 5. The text
  // counts even while it is hidden.
  await page.locator("#qProg", { hasText: /point [3-5]\// }).waitFor({ state: "attached" });
  // The map grows while the boat sails.
  await page.waitForFunction(() => window.QLMLive.scan);
  await page.locator("#qRec", { hasText: "STOP" }).tap();
  // A locator looks for its element only when it is used, so it can be made before the offer to
  // finish appears.
  const rest = page.locator("#autoResume", { hasText: "Finish the mission" });
  await page.locator("#qAuto").tap();
  await rest.tap();
  await page.locator(".qdok").tap();
  await page.locator("#autoMsg", { hasText: "Scan finished and saved" }).waitFor();
  await page.locator("#qAuto").tap();

  await mark(page, "Feeding", [-60, -60]);
  await mark(page, "Snag", [60, -60]);
  await hold(page, [-60, -91]);
  await page.locator("#apMenu").getByRole("button", { name: "Send boat here" }).tap();
  await page.locator('#apGo label:has([value="home"])').tap();
  await page.locator("#goSend").tap();
  await page.locator(".qdok").tap();
  // Watching starts before the wait for the return and is awaited after it, so a value above zero
  // that lasts only for part of the trip isn't missed.
  const released = page.waitForFunction(() => window.__shell.boat.state.fl > 0);
  await page.locator("#apToast", { hasText: "The boat is home" }).waitFor();
  await released;

  // The account must be within reach before the page hears that it is online, or the uploads would
  // fail again.
  await context.unroute(account);
  await page.evaluate(() => {
    window.__shell.joinWifi("home");
    // The evening comes half an hour later.
    const jobs = JSON.parse(localStorage["qlm-upq"]);
    // Each waiting job keeps its contents and only its earliest time becomes 0, which has long
    // passed.
    localStorage["qlm-upq"] = JSON.stringify(jobs.map((job: object) => ({ ...job, after: 0 })));
    window.dispatchEvent(new Event("online"));
  });
  // Done when the list of jobs is empty and nothing is left under the second key either; before
  // that the other tablet could find too little.
  await page.waitForFunction(() => localStorage["qlm-upq"] === "[]" && !localStorage["qlm-pd"]);

  const { page: other } = await tablet();
  await other.locator("#err", { hasText: "2 spots · 1 scan" }).waitFor();
  // The rows may come later than the message, so the count is asked for again until it fits.
  await expect.poll(() => other.locator("#scans .scanrow").count()).toBe(1);
  expect(await other.locator("#pins .pinrow").count()).toBe(2);
  // Asks the service itself, so the count doesn't rest on what the page draws.
  const kept = await other.evaluate(async () => (await (await fetch("api?a=list")).json()).scans.length);
  expect(kept).toBe(1);
});
