/** What the journeys share: the built service on a folder of its own, and a browser that notices every error. */

import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from "playwright-core";
import { findChromium } from "../scripts/browser.mjs";
import { TILE_CACHE } from "../src/map/tiles";
import { tileFor } from "./tiles";

export const SIZES = {
  tablet: { width: 1280, height: 800 },
  upright: { width: 800, height: 1280 },
  phone: { width: 390, height: 844 },
};

export interface Service {
  address: string;
  /** E-mail and password of the administrator that the first start made. */
  admin: { email: string; password: string };
  folder: string;
  stop(): Promise<void>;
  /** Ends it in the middle of whatever it is doing; its folder stays. */
  kill(): Promise<void>;
}

const running = new Set<ChildProcess>();
process.once("exit", () => {
  for (const child of running) child.kill("SIGKILL");
});
// So the tests' runner ends a journey, also one that has got stuck.
process.once("SIGTERM", () => process.exit());

/** Nothing that a journey has started outlives it, also when the journey itself is ended from outside. */
export function endsWithJourney<T extends ChildProcess>(child: T): T {
  running.add(child);
  child.once("exit", () => running.delete(child));
  return child;
}

/** Starts the built service. With a folder it goes on with the data of an earlier one. */
export async function startService(settings: Record<string, string> = {}, folder?: string): Promise<Service> {
  const data = folder ?? mkdtempSync(join(tmpdir(), "journey-"));
  const service = spawn(process.execPath, ["build/service.js"], {
    env: { ...process.env, PORT: "0", DATA: data, ...settings },
    stdio: ["ignore", "pipe", "inherit"],
  });
  endsWithJourney(service);
  const said = await firstWords(service);
  const address = /http:\/\/\S+?(?=\/?\s)/.exec(said)?.[0];
  if (!address) throw new Error(`The service gave no address:\n${said}`);
  return {
    address: address.replace("127.0.0.1", "localhost"),
    admin: {
      email: /\S+@\S+/.exec(said)?.[0] ?? "",
      password: /password:?\s+(\S+)/i.exec(said)?.[1] ?? "",
    },
    folder: data,
    async stop() {
      await end(service, "SIGTERM");
      if (!folder) rmSync(data, { recursive: true, force: true });
    },
    kill: () => end(service, "SIGKILL"),
  };
}

export async function end(child: ChildProcess, signal: NodeJS.Signals = "SIGTERM"): Promise<void> {
  if (child.exitCode !== null || child.signalCode !== null) return;
  child.kill(signal);
  await once(child, "exit");
}

async function firstWords({ stdout }: ChildProcess): Promise<string> {
  let said = "";
  // The service may say more later, so its output stays open.
  for await (const part of stdout!.iterator({ destroyOnReturn: false })) {
    said += part;
    if (!/http:\/\/\S+\s/.test(said)) continue;
    stdout!.resume();
    return said;
  }
  throw new Error(`The service ended:\n${said}`);
}

/** The address bar's lists cost every new page seconds of work, though there is no address bar. */
const NO_POPUPS = "--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup";
/** Nothing outside the service is reached. To catch each request on its way would cost the pages their cache. */
const NOTHING_OUTSIDE = "--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost";

export const startBrowser = (...more: string[]): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium() ?? undefined,
    args: ["--disable-background-networking", NO_POPUPS, NOTHING_OUTSIDE, ...more],
  });

export interface Visit {
  context: BrowserContext;
  page: Page;
  /** Uncaught errors and errors in the console, all pages of the visit together. */
  errors: string[];
}

export interface VisitOptions extends BrowserContextOptions {
  /** Errors that belong to the journey, such as a refused sign-in. */
  expected?: RegExp;
  /** Meets the app as it greets its new users. All others go straight to the page, with everything on it. */
  newcomer?: true;
  /** The pages ask for each map tile outside, where the journey can answer them. */
  tilesOutside?: true;
}

const ANY_TILE = tileFor(new URL("https://tiles.example/17/1/1"))!;

/**
 * Runs in the page. It fetches a thousand tiles ahead: to get each through the journey's process and into a real store is
 * most of what a visit would cost.
 */
function answerTiles([picture, cache]: [string, string]): void {
  const bytes = Uint8Array.from(atob(picture), (letter) => letter.charCodeAt(0));
  const tile = () => new Response(bytes, { headers: { "Content-Type": "image/png" } });
  const kept = new Set<string>();
  const store = {
    match: async (address: string) => (kept.has(address) ? tile() : undefined),
    put: async (address: string) => void kept.add(address),
  };
  const { fetch } = window;
  window.fetch = async (address, options) => {
    if (!navigator.onLine || !/\/\d+\/\d+\/\d+(\.png)?$/.test(String(address)))
      return fetch(address, options);
    // Each comes in a task of its own, as from outside.
    const { port1, port2 } = new MessageChannel();
    await new Promise((resolve) => {
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
    return tile();
  };
  if (!("caches" in window)) return;
  // It would ask outside; without it the page does its work.
  const { Worker } = window;
  window.Worker = class extends Worker {
    constructor(address: string | URL, options?: WorkerOptions) {
      if (/\/tile\.worker/.test(String(address))) throw new Error("The page stores the tiles.");
      super(address, options);
    }
  };
  const open = caches.open.bind(caches);
  caches.open = async (name) => (name === cache ? (store as unknown as Cache) : open(name));
}

/** Runs in the page: what the oldest iPad that the app serves (Safari 16.4) doesn't know is missing here, too. */
function growOlder(): void {
  const missing: [object, string][] = [
    [window, "requestIdleCallback"],
    [AbortSignal, "any"],
    [URL, "canParse"],
    [URL, "parse"],
    [Blob.prototype, "bytes"],
    [Response.prototype, "bytes"],
    [CanvasRenderingContext2D.prototype, "reset"],
  ];
  for (const [owner, name] of missing) Reflect.deleteProperty(owner, name);
}

/** What hasn't come by then never comes, however busy the machine is, in ms. */
const PATIENCE = 60_000;

/** Runs in the page: with a clock that the journey moves, an event gets its time when somebody first asks for it. */
function timePresses(): void {
  for (const type of ["pointerdown", "pointerup"])
    window.addEventListener(type, ({ timeStamp }) => timeStamp, true);
}

const visits: Visit[] = [];

/** Ends the visits of a test and gives the errors that their pages reported. */
export async function endVisits(): Promise<string[]> {
  const ended = visits.splice(0);
  await Promise.all(ended.map(({ context }) => context.close()));
  return ended.flatMap(({ errors }) => errors);
}

/**
 * A visitor with an empty browser, for one test. Nothing outside the service is reached; map tiles of any host are
 * answered here, everything else finds no connection. The pages aren't kept for offline use unless service workers are
 * allowed.
 */
export async function visit(
  browser: Browser,
  { expected, newcomer, tilesOutside, ...options }: VisitOptions = {},
): Promise<Visit> {
  const context = await browser.newContext({
    viewport: SIZES.tablet,
    locale: "en-GB",
    serviceWorkers: "block",
    ...options,
  });
  context.setDefaultTimeout(PATIENCE);
  await context.addInitScript(growOlder);
  await context.addInitScript(timePresses);
  if (!tilesOutside)
    await context.addInitScript(answerTiles, [ANY_TILE.toString("base64"), TILE_CACHE] as [string, string]);
  if (!newcomer) {
    await context.addInitScript(() => {
      if (location.protocol !== "http:") return;
      localStorage["qlm-home-skip"] ??= "1";
      localStorage["qlm-ui"] ??= "adv";
    });
  }
  const errors: string[] = [];
  const note = (error: string) => {
    if (!expected?.test(error)) errors.push(error);
  };
  context.on("weberror", (error) => note(error.error().stack || error.error().message));
  context.on("console", (message) => {
    const text = message.text();
    // A step of the start that fails leaves the others running, with a warning.
    const isError = message.type() === "error" || text.startsWith("start: ");
    if (isError && !/ERR_(INTERNET_DISCONNECTED|NAME_NOT_RESOLVED)/.test(text)) {
      note(`${text} ${message.location().url}`);
    }
  });
  const visit = { context, page: await context.newPage(), errors };
  visits.push(visit);
  return visit;
}

/** Signs in on the sign-in page, which must be open, as the administrator. */
export async function signIn(page: Page, { admin }: Service): Promise<void> {
  await page.locator("#em").fill(admin.email);
  await page.locator("#pw").fill(admin.password);
  await page.locator("#go").click();
}

/** Goes through the consent gate as a new user. */
export async function acceptConsent(page: Page): Promise<void> {
  await page.locator(".lgchecks input").first().waitFor();
  for (const box of await page.locator(".lgchecks input").all()) await box.check();
  await page.locator(".lgbt .pri").click();
}

/** From the sign-in page into the English edition, as a new user of this tablet. */
export async function enter(page: Page, service: Service, search = ""): Promise<void> {
  await page.goto(`${service.address}/index.html${search}`);
  await page.locator("#lang button", { hasText: "EN" }).click();
  await signIn(page, service);
  await page.waitForURL(/en\.html/);
  await acceptConsent(page);
}

/** Opens or closes the floating window of a card by its button in the rail, whose caption this is. */
export async function toggleWindow(page: Page, caption: string): Promise<void> {
  await nextPress(page);
  await page.locator(".frb", { hasText: caption }).click();
}

/** Presses a button under "More" of the autopilot's panel. */
export async function pressInPanel(page: Page, button: string): Promise<void> {
  await nextPress(page);
  if (await page.locator("#qv").isHidden()) await page.locator("#hdrAuto").click();
  if (await page.locator("#qPanel").isHidden()) await page.locator("#qAuto").click();
  if (await page.locator(button).isHidden()) await page.locator(".apmore > summary").click();
  await page.locator(button).click();
}

/** The page says it: in its message, or below one that still stands. */
export const told = (page: Page, text: string | RegExp) =>
  page.locator("#err, .toast", { hasText: text }).first().waitFor();

/**
 * A finger has been elsewhere since the last press. What a journey presses soon after it, in the same place, would be the second
 * tap of a wet thumb otherwise.
 */
export const nextPress = (page: Page) =>
  page.evaluate(() =>
    window.dispatchEvent(new PointerEvent("pointerup", { clientX: -innerWidth, isPrimary: true })),
  );

/**
 * What the page was going to do within this time, in ms, is done. The page counts it itself: on a busy machine its timers are
 * late, but keep their order.
 */
export const pageWaits = (page: Page, time: number) =>
  page.evaluate((time) => new Promise<void>((resolve) => setTimeout(resolve, time)), time);

/** The first map stands; before that nothing can be done with it. */
export async function lakeShown(page: Page): Promise<void> {
  await page.locator("#stats div").first().waitFor({ state: "attached" });
  await page.locator("#loadDlg:not([open])").waitFor({ state: "attached" });
  await page.locator("#lastMap").waitFor({ state: "hidden" });
  await contractLoaded(page);
}

/** What can be called from outside follows when the page has time. */
const contractLoaded = (page: Page) => page.waitForFunction(() => "gen" in window.Auto);
