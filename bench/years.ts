/**
 * What the app is like after three years: 150 scans of the angler's own and 60 of a friend in the lists, ten of them on the map
 * at once, one six hours long, and 500 spots. On an upright tablet with two device pixels a pixel, and slowed down like one.
 */

import { execFileSync } from "node:child_process";
import type { Page } from "playwright-core";
import { HOME_LAKE, type KeptScan, keptScans, spots } from "../sample/years";
import {
  acceptConsent,
  type Service,
  SIZES,
  signIn,
  startBrowser,
  startService,
  visit,
} from "../test/browser";
import { type Frames, line, report, SLOWER } from "./page";

/**
 * The scans on the map; `mapShown` waits for this number, and the last measurement clicks as many
 * times to remove them.
 */
const SHOWN = 10;
const SPOTS = 500;
const RUNS = 5;
const AIM = "≤ 100";
/** All scans of the account and their sonar. */
const LOADING = 180_000;

type User = Service["admin"];

const service = await startService();
const browser = await startBrowser();
try {
  const friend = addFriend(service);
  await keep(service, friend, keptScans(60, 0, 2));
  // The friend gives the admin access to the scans, so the request carries the friend's token.
  // This comes before the app is opened, which then finds the shared scans from the start.
  await ask(service, await tokenOf(service, friend), "api?a=share_add", { who: service.admin.email });
  await keep(service, service.admin, keptScans(150, SHOWN));

  const page = await arrive(service);
  console.log(`\nAfter three years, processor slowed down ${SLOWER} times\n`);
  console.log(
    `${SHOWN} scans and ${SPOTS} spots on the map after ${((await mapShown(page)) / 1000).toFixed(1)} s`,
  );
  const [heap, buffers] = await memory(page);

  console.log("\nLongest time without a free page, ms\n");
  console.log(line("", "median", "worst", "aim"));
  // An even number of clicks, so a scan that is hidden and shown in turn is back on the map for
  // the measurements that follow.
  report("hide a scan, and show it", await page.evaluate(runClicks, { on: ["#sc1"], runs: 2 * RUNS }), AIM);
  const modes = ["relief", "depth"].map((mode) => `.modes [data-mode="${mode}"]`);
  report("another mode of the map", await page.evaluate(runClicks, { on: modes, runs: 2 * RUNS }), AIM);
  report("lift the finger after a drag", await page.evaluate(runDrags, RUNS), AIM);
  // Stands last because it uses up the scans that the others need. The selector finds the first
  // row's button each time, and the next row moves up after a removal.
  report("remove a scan", await page.evaluate(runClicks, { on: [".scanrow button"], runs: SHOWN }), AIM);
  const [heapAfter, buffersAfter] = await memory(page);
  console.log(
    `\nMemory with all scans, and without: heap ${heap} → ${heapAfter} MB, data ${buffers} → ${buffersAfter} MB`,
  );
} finally {
  await browser.close();
  await service.stop();
}

function addFriend({ folder }: Service): User {
  const email = "friend@lake.example";
  // Runs the account tool on the service's own data folder, so that the running service knows the
  // new user. A failing tool throws here.
  const said = execFileSync(process.execPath, ["build/account.js", "add", email], {
    env: { ...process.env, DATA: folder },
    encoding: "utf8",
  });
  // The password is read from what the tool prints; other wording there would make this throw.
  return { email, password: /Password: (\S+)/.exec(said)![1] };
}

async function ask(to: Service, token: string, path: string, body: object | Uint8Array<ArrayBuffer>) {
  // Bytes are sent as they are, other bodies as JSON with the matching header.
  const isFile = body instanceof Uint8Array;
  const answer = await fetch(`${to.address}/${path}`, {
    method: "POST",
    headers: { "X-QLM-Token": token, ...(!isFile && { "Content-Type": "application/json" }) },
    body: isFile ? body : JSON.stringify(body),
  });
  // Stops the benchmark with the service's own words, since lists with scans missing would give
  // numbers that look better.
  if (!answer.ok) throw new Error(`${path}: ${answer.status} ${await answer.text()}`);
  return answer.json();
}

async function tokenOf(to: Service, user: User): Promise<string> {
  // Nobody has a token before the login, so an empty one is sent.
  return (await ask(to, "", "token?a=login", { ...user, device: "Bench" })).token;
}

/** Uploads the scans into the user's account. */
async function keep(to: Service, user: User, scans: KeptScan[]): Promise<void> {
  const token = await tokenOf(to, user);
  for (const {
    start,
    minutes,
    lake: [lat, lon],
    bytes,
  } of scans) {
    // The duration goes out in milliseconds: six hours are 360 minutes, or 21,600,000.
    const query = new URLSearchParams({
      ...{ a: "upload", name: "", created: `${start}` },
      ...{ dur: `${minutes * 60_000}`, lat: `${lat}`, lon: `${lon}` },
    });
    // One upload at a time, and the bytes are asked for only when it is their turn, so the scans
    // needn't all lie in memory together.
    await ask(to, token, `api?${query}`, bytes());
  }
}

/** Opens the app at the home lake, with all scans of it switched on. */
async function arrive(at: Service): Promise<Page> {
  const [latitude, longitude] = HOME_LAKE;
  const { context, page } = await visit(browser, {
    viewport: SIZES.upright,
    deviceScaleFactor: 2,
    geolocation: { latitude, longitude, accuracy: 5 },
    permissions: ["geolocation"],
  });
  // Stays in force for later navigations of this page, so `untilCalm` is there in the app too,
  // after the sign-in has led to it.
  await page.addInitScript(watchPage);
  await page.goto(`${at.address}/index.html`);
  const place = {
    id: "s1",
    name: "Home",
    lat: latitude,
    lon: longitude,
    t0: 1,
    t1: 1,
    scans: [],
    rect: null,
  };
  // The values are strings already, as local storage keeps nothing else.
  const stored = {
    "qlm-sess": JSON.stringify({ list: [place], cur: "s1" }),
    "qlm-scanload": "all",
    "qlm-pins": JSON.stringify(spots(SPOTS).map((spot) => ({ ...spot, s: "s1" }))),
    "qlm-swim": JSON.stringify({ la: latitude - 0.0002, lo: longitude + 0.001 }),
  };
  await page.evaluate((stored) => Object.assign(localStorage, stored), stored);
  await page.locator("#lang button", { hasText: "EN" }).click();
  await signIn(page, at);
  await page.waitForURL(/en\.html/);
  const session = await context.newCDPSession(page);
  // Only now, so that filling the storage and signing in go at full speed while the app's work
  // with the scans is slowed down.
  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWER });
  await acceptConsent(page);
  return page;
}

async function mapShown(page: Page): Promise<number> {
  // Not awaited here, so that the time limit below can run beside it.
  const shown = page.evaluate(async (scans) => {
    const began = performance.now();
    const said = () => document.querySelector("#src")?.textContent;
    while (!said()?.includes(`${scans} scan`)) await new Promise((resolve) => setTimeout(resolve, 50));
    // Taken before the wait for the sonar, so the printed time is that of the depths.
    const took = performance.now() - began;
    // Their sonar comes after the depths.
    const hasSonar = () =>
      [...document.querySelectorAll("#scans .scanrow")].every((row) => row.textContent?.includes("sonar"));
    while (!hasSonar()) await new Promise((resolve) => setTimeout(resolve, 50));
    // Also clears the longest task, or the loading would be charged to the first click.
    await (window as unknown as Watch).untilCalm();
    return took;
  }, SHOWN);
  const late = new Promise<never>((_, reject) => {
    // `unref` lets the process end without waiting three minutes for a timer that is no longer
    // needed.
    setTimeout(() => reject(new Error("The scans didn't come onto the map.")), LOADING).unref();
  });
  return Promise.race([shown, late]);
}

/** Memory of the page in MB: objects, and the data that they point to. */
async function memory(page: Page): Promise<[heap: string, buffers: string]> {
  const session = await page.context().newCDPSession(page);
  // Collected first, so that both sizes hold only what is still in use.
  await session.send("HeapProfiler.collectGarbage");
  const { usedSize, backingStorageSize } = await session.send("Runtime.getHeapUsage");
  return [(usedSize / 1e6).toFixed(0), (backingStorageSize / 1e6).toFixed(0)];
}

/* What follows runs in the page. */

interface Watch {
  /** Waits until the page has had nothing long to do for a while, and gives its longest task since the last call. */
  untilCalm(): Promise<number>;
}

function watchPage(): void {
  // Declared inside, because the function is sent to the page without the constants around it.
  const CALM = 1500;
  let longest = 0;
  let last = 0;
  // Browsers report tasks from 50 ms on, so a result of 0 means that none was that long.
  new PerformanceObserver((tasks) => {
    for (const { startTime, duration } of tasks.getEntries()) {
      longest = Math.max(longest, duration);
      last = startTime + duration;
    }
  }).observe({ type: "longtask" });
  const watch: Watch = {
    async untilCalm() {
      const from = performance.now();
      // Counts from the call or from the end of the last long task, whichever is later. A call at
      // 10,000 ms with a task that ends at 10,400 returns at about 11,900; without any task it
      // still waits 1.5 s, time enough for work that starts late.
      const isBusy = () => performance.now() - Math.max(from, last) < CALM;
      while (isBusy()) await new Promise((resolve) => setTimeout(resolve, 100));
      // Read and cleared together, so each call answers for the time since the one before.
      const found = longest;
      longest = 0;
      return found;
    },
  };
  Object.assign(window, watch);
}

/** Clicks on each of these elements in turn. */
async function runClicks({ on, runs }: { on: string[]; runs: number }): Promise<Frames> {
  const { untilCalm } = window as unknown as Watch;
  const blocked: Frames = [];
  for (let k = 0; k < runs; k++) {
    // With two selectors the clicks alternate, with one they all go to it. It is looked up anew
    // each time, as the page may have rebuilt the element.
    document.querySelector<HTMLElement>(on[k % on.length])!.click();
    blocked.push(await untilCalm());
  }
  return blocked;
}

async function runDrags(runs: number): Promise<Frames> {
  const { untilCalm } = window as unknown as Watch;
  const map = document.querySelector<HTMLElement>("#map")!;
  const box = map.parentElement!.getBoundingClientRect();
  // Pointers made by script are unknown to the browser, and the real method would throw for them.
  map.setPointerCapture = () => {};
  const fire = (type: string, moved: number) => {
    const [clientX, clientY] = [box.left + box.width / 2 + moved, box.top + box.height / 2];
    map.dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX, clientY, bubbles: true }));
  };
  // The first touch after the start also opens the sound.
  fire("pointerdown", 0);
  fire("pointerup", 0);
  // Discards what that first touch cost, so that it doesn't weigh on the first drag.
  await untilCalm();
  const blocked: Frames = [];
  for (let k = 0; k < runs; k++) {
    // Drags go 80 pixels to the right and to the left in turn, so the map doesn't wander off from
    // the scans.
    const way = k % 2 ? -4 : 4;
    fire("pointerdown", 0);
    for (let step = 1; step <= 20; step++) {
      fire("pointermove", step * way);
      // One move a frame, as from a finger; sent all at once they would leave the map no chance to
      // draw between them.
      await new Promise(requestAnimationFrame);
    }
    fire("pointerup", 20 * way);
    // The longest task from the touch until the page is calm again, with the work that lifting the
    // finger sets off.
    blocked.push(await untilCalm());
  }
  return blocked;
}
