/**
 * The browsers that the other journeys can't drive. Both understand the same commands; Firefox takes them over a socket of
 * its own, WebKit from a driver that speaks HTTP.
 */

import { spawn } from "node:child_process";
import { randomInt } from "node:crypto";
import { once } from "node:events";
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { connect } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Readable } from "node:stream";
import { setTimeout as sleep } from "node:timers/promises";
import { findFirefox, findWebKit } from "../scripts/browser.mjs";
import { end, endsWithJourney } from "./browser";

/** The longest wait for anything, however busy the machine is, in ms. */
const PATIENCE = 60_000;
const STEP = 50;
const SIZE = { width: 1280, height: 800 };
/** For WebKit's driver, which can't tell what it has chosen: the system gives nobody so low a port by itself. */
const PORTS = [10_000, 30_000] as const;
/** Nothing outside the service is reached: nobody listens there. */
const NOWHERE = "127.0.0.1:9";
const capabilities = {
  alwaysMatch: {
    proxy: { proxyType: "manual", httpProxy: NOWHERE, sslProxy: NOWHERE, noProxy: ["localhost"] },
  },
};

/** Each with its name for Firefox, and its address for WebKit's driver. */
const commands = {
  open: ["WebDriver:Navigate", "url"],
  run: ["WebDriver:ExecuteAsyncScript", "execute/async"],
  act: ["WebDriver:PerformActions", "actions"],
  size: ["WebDriver:SetWindowRect", "window/rect"],
  patience: ["WebDriver:SetTimeouts", "timeouts"],
} as const;

type Send = (command: keyof typeof commands, parameters: object) => Promise<unknown>;
type Started = [send: Send, close: () => Promise<void>];

export class Engine {
  private constructor(
    private readonly send: Send,
    readonly close: () => Promise<void>,
  ) {}

  static async start(name: "Firefox" | "WebKit"): Promise<Engine> {
    const start = name === "Firefox" ? startFirefox : startWebKit;
    // On a busy machine a browser sometimes doesn't start: try once more.
    const engine = new Engine(...(await start().catch(start)));
    await engine.send("patience", { script: PATIENCE, pageLoad: PATIENCE });
    await engine.send("size", SIZE);
    return engine;
  }

  open = (url: string) => this.send("open", { url });

  /** Runs a function in the page; what it needs it gets as arguments. */
  async run<A extends unknown[], R>(inPage: (...words: A) => R | Promise<R>, ...words: A): Promise<R> {
    const script = `
      const words = [...arguments], done = words.pop();
      Promise.resolve()
        .then(() => (${inPage})(...words))
        .then((value) => done({ value }), (error) => done({ error: String(error.stack || error) }));`;
    const answer = (await this.send("run", { script, args: words })) as { value: R; error?: string };
    if (answer.error) throw new Error(answer.error);
    return answer.value;
  }

  /** Waits until this is true in the page. */
  async until<A extends unknown[]>(
    what: string,
    inPage: (...words: A) => unknown,
    ...words: A
  ): Promise<void> {
    const end = Date.now() + PATIENCE;
    while (!(await this.run(inPage, ...words))) {
      if (Date.now() > end) throw new Error(`In vain: ${what}`);
      await sleep(STEP);
    }
  }

  /** A click in its middle, as soon as nothing lies over it. */
  async click(selector: string): Promise<void> {
    await this.until(`${selector} can be clicked`, middleOf, selector);
    const at = await this.run(middleOf, selector);
    const actions = [
      { type: "pointerMove", duration: 0, ...at },
      { type: "pointerDown", button: 0 },
      { type: "pointerUp", button: 0 },
    ];
    const mouse = { type: "pointer", id: "mouse", parameters: { pointerType: "mouse" }, actions };
    await this.send("act", { actions: [mouse] });
  }
}

function middleOf(selector: string): { x: number; y: number } | null {
  const element = document.querySelector(selector);
  if (!element) return null;
  element.scrollIntoView({ block: "nearest" });
  const box = element.getBoundingClientRect();
  const x = Math.round(box.x + box.width / 2);
  const y = Math.round(box.y + box.height / 2);
  return element.contains(document.elementFromPoint(x, y)) ? { x, y } : null;
}

/** Limits the wait for an answer: a browser that hangs must still be closed. */
const inTime = <T>(answer: Promise<T>): Promise<T> =>
  Promise.race([
    answer,
    sleep(PATIENCE, undefined, { ref: false }).then(() => {
      throw new Error("The browser gives no answer.");
    }),
  ]);

async function startFirefox(): Promise<Started> {
  const profile = mkdtempSync(join(tmpdir(), "firefox-"));
  // Port 0: Firefox chooses one, and writes it beside its settings.
  writeFileSync(join(profile, "user.js"), 'user_pref("marionette.port", 0);\n');
  const words = ["--headless", "--marionette", "--no-remote", "--profile", profile];
  const running = endsWithJourney(spawn(findFirefox()!, words, { stdio: "ignore" }));
  const close = async () => {
    await end(running);
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
  };
  try {
    const ask = talkTo(await portIn(join(profile, "MarionetteActivePort")));
    await ask("WebDriver:NewSession", { capabilities });
    return [(command, parameters) => ask(commands[command][0], parameters), close];
  } catch (error) {
    await close();
    throw error;
  }
}

async function portIn(file: string): Promise<number> {
  for (const end = Date.now() + PATIENCE; Date.now() < end; await sleep(STEP)) {
    const port = existsSync(file) ? Number(readFileSync(file, "utf8")) : 0;
    if (port) return port;
  }
  throw new Error("Firefox didn't start.");
}

/** Each message is its length, a colon, and JSON: a kind, a number, then a command or its answer. */
function talkTo(port: number): (name: string, parameters: object) => Promise<unknown> {
  const socket = connect(port, "127.0.0.1");
  const waiting: ((error: { message: string } | null, result: { value?: unknown } | null) => void)[] = [];
  socket.on("error", (error) => console.info("Firefox:", error.message));
  let received = Buffer.alloc(0);
  socket.on("data", (bytes) => {
    received = Buffer.concat([received, bytes]);
    for (let colon = received.indexOf(":"); colon > 0; colon = received.indexOf(":")) {
      const end = colon + 1 + Number(received.subarray(0, colon));
      if (received.length < end) return;
      const message = JSON.parse(received.toString("utf8", colon + 1, end));
      received = received.subarray(end);
      // The first message is Firefox's greeting, not an answer.
      if (Array.isArray(message)) waiting[message[1]](message[2], message[3]);
    }
  });
  return (name, parameters) => {
    const answer = new Promise((resolve, reject) => {
      const count = waiting.push((error, result) => {
        if (error) reject(new Error(`${name}: ${error.message}`));
        else resolve(result?.value);
      });
      const message = JSON.stringify([0, count - 1, name, parameters]);
      socket.write(`${Buffer.byteLength(message)}:${message}`);
    });
    return inTime(answer);
  };
}

/** WebKit can't run without a window, so it gets a screen of its own. */
async function startWebKit(): Promise<Started> {
  const { driver, screen } = findWebKit()!;
  const words = ["-displayfd", "3", "-screen", "0", "1600x1000x24", "-nolisten", "tcp"];
  const showing = endsWithJourney(spawn(screen, words, { stdio: ["ignore", "ignore", "ignore", "pipe"] }));
  const display = Number((await once(showing.stdio[3] as Readable, "data"))[0]);
  const port = randomInt(...PORTS);
  const env = { ...process.env, DISPLAY: `:${display}` };
  const running = endsWithJourney(spawn(driver, [`--port=${port}`], { stdio: "ignore", env }));
  const ask = async (path: string, parameters?: object) => {
    const order = parameters && { method: "POST", body: JSON.stringify(parameters) };
    const answer = await inTime(fetch(`http://127.0.0.1:${port}/${path}`, order));
    const { value } = (await answer.json()) as { value: { message?: string; sessionId?: string } | null };
    if (!answer.ok) throw new Error(`${path}: ${value?.message}`);
    return value;
  };
  const close = async () => {
    await end(running);
    // The browser goes with its screen.
    await end(showing);
  };
  try {
    const latest = Date.now() + PATIENCE;
    while (!(await ask("status").catch(() => null))) {
      if (running.exitCode !== null || Date.now() > latest) throw new Error("WebKit's driver didn't start.");
      await sleep(STEP);
    }
    const session = `session/${(await ask("session", { capabilities }))?.sessionId}`;
    return [(command, parameters) => ask(`${session}/${commands[command][1]}`, parameters), close];
  } catch (error) {
    await close();
    throw error;
  }
}
