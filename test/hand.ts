/** A hand at a page of its own: it opens what leads to a control, works it with mouse and keys, and notices what happens. */

import { setTimeout as sleep } from "node:timers/promises";
import type { CDPSession, JSHandle, Page } from "playwright-core";
import type { Control, Hold, Missed } from "./page";
import type { Kind } from "./page/controls";
import { type PageControls, readControls } from "./page-controls";

/** A control with the one that brought it onto the screen; null when it was there from the start. */
export interface Found extends Control {
  openedBy: Found | null;
  /** Where a canvas is tapped, in shares of its width and height. */
  at?: readonly [number, number];
}

/** What is special about a control. */
export interface Expectation {
  /** The button that is pressed before, so that there is something to change. */
  first?: string;
  /** Why a press may show nothing, or why the control may be gone before it. */
  silent?: string;
  /** How long it takes until all that it brings is there, in ms. */
  answers?: number;
}

const TRIED: Record<Kind, string> = {
  button: "a click",
  switch: "a click on its label",
  select: "another choice",
  slider: "another value",
  field: "typing",
  canvas: "a tap",
};

/** How long a press may take to show, at first and on a fresh page: there only what never shows is a fault. */
const PATIENCE = 1500;
const LAST_PATIENCE = 20_000;
const FRESH_PAGES = 2;
/** A slider that jumps back does it within this time. */
const JUMP_BACK = 500;
/** Width of a slider's thumb. */
const THUMB = 26;
/** The page is at rest when it looks the same after this time. */
const REST = 40;
const RESTLESS = 500;
/** So often it is asked whether a press shows beyond the page. */
const STEP = 200;
/** A question over a menu over boat mode. */
const LAYERS = 3;
/** The pages of the app; the hand never leaves for another one. */
const PAGES = /\.html/;

export class Hand {
  /** What opened the layer in front; null for the page itself. */
  layer: Found | null = null;
  private controls!: JSHandle<PageControls>;
  private session: CDPSession | null = null;
  /** What doesn't show on the page: downloads, requests, new windows and addresses. */
  private beyond = 0;
  /** Where the slider or select stood that is being worked. */
  private former = 0;
  /** The page moves by itself, such as in the replay; and whether the last press has started that. */
  private restless = false;
  private started = false;
  /** How many controls there were, and whether the last press has hidden some. */
  private shown = 0;
  private fewer = false;

  /** `ready` waits until the page has loaded again. */
  constructor(
    private page: Page,
    private ready: () => Promise<void>,
  ) {
    const notice = () => {
      this.beyond++;
    };
    page.on("download", notice);
    page.on("filechooser", notice);
    page.on("popup", (other) => {
      notice();
      void other.close();
    });
    page.on("request", (request) => {
      // Only the test mode asks for the version, again and again.
      if (/localhost(?!.*__version)/.test(request.url())) notice();
    });
  }

  /** What the page has stored now belongs to every fresh one. */
  async begin(): Promise<void> {
    const saved = await this.page.evaluate(() => ({ ...localStorage }));
    await this.page.addInitScript((saved) => {
      sessionStorage.clear();
      localStorage.clear();
      Object.assign(localStorage, saved);
    }, saved);
    await this.lookAround();
  }

  private async takeFreshPage(): Promise<void> {
    await this.page.unroute(PAGES);
    await this.page.reload();
    this.restless = false;
    await this.ready();
    await this.lookAround();
  }

  private async lookAround(): Promise<void> {
    await this.page.route(PAGES, (route) => route.fulfill({ status: 204 }));
    this.controls = await readControls(this.page);
  }

  private hold = (key: string) => this.controls.evaluate((controls, key) => controls.hold(key), key);
  private rests = () =>
    this.controls.evaluate((controls, times) => controls.rests(...times), [REST, RESTLESS] as const);

  /** Works a control and tells what is wrong with it. */
  async work(control: Found, expectation: Expectation = {}): Promise<string[]> {
    // A press beside an open layer only closes it.
    if (control.openedBy !== this.layer) await (this.restless ? this.takeFreshPage() : this.closeLayer());
    const problems = new Set<string>();
    let idle = await this.attempt(control, expectation, PATIENCE, problems);
    // A map may have nothing at the place of a tap.
    if (control.kind === "canvas") return [...problems];
    // What an earlier press has left, or a busy machine, may be the reason: only fresh pages convict.
    for (let page = 0; idle && page < FRESH_PAGES; page++) {
      await this.takeFreshPage();
      idle = await this.attempt(control, expectation, LAST_PATIENCE, problems);
    }
    if (idle) problems.add(idle);
    return [...problems];
  }

  /** The controls on the page once it has come to rest. */
  async list({ answers = 0 }: Expectation = {}): Promise<Control[]> {
    await sleep(answers);
    const moved = this.restless;
    this.restless = !(await this.rests());
    this.started = this.restless && !moved;
    const controls = await this.controls.evaluate((controls) => controls.list());
    this.fewer = controls.length < this.shown;
    this.shown = controls.length;
    return controls;
  }

  /** Puts a control back, as a user does who tries things, and stops what it has started. */
  async tidy(control: Found): Promise<void> {
    const { key, kind } = control;
    // Escape would do it, but the keys of a driven browser don't reach its window.
    await this.page.evaluate(() => document.fullscreenElement && document.exitFullscreen());
    const now = await this.hold(key);
    // What removes itself from the page has taken more with it, such as the map.
    if ("gone" in now && !control.openedBy) return this.takeFreshPage();
    if ("reason" in now) return;
    if (kind === "slider") await this.drag(now, this.former);
    else if (kind === "select") await this.choose(key, now.at > this.former ? "ArrowUp" : "ArrowDown");
    else if (kind === "field") await this.erase(key);
    else if (now.toggles || this.started || this.fewer) await this.act(control, now);
    else return;
    this.restless = !(await this.rests());
  }

  /** Closes what lies over a control and opens the way to it. */
  private async reach(control: Found, patience: number): Promise<Hold | Missed> {
    const { key, openedBy } = control;
    let hold = await this.uncover(control, patience);
    if ("gone" in hold && openedBy) {
      // The first press may only have closed a layer.
      for (let press = 0; press < 2 && "gone" in hold; press++) {
        const opener = await this.reach(openedBy, patience);
        if ("reason" in opener) return opener;
        hold = await this.hold(key);
        if (!("gone" in hold) || !(await this.press(openedBy, opener))) continue;
        for (const end = Date.now() + patience; "reason" in hold && Date.now() < end; await sleep(REST)) {
          hold = await this.hold(key);
        }
      }
      hold = await this.uncover(control, patience);
    }
    while ("moving" in hold && hold.moving) {
      await sleep(REST);
      hold = await this.hold(key);
    }
    return hold;
  }

  private async uncover({ key, openedBy }: Found, patience: number): Promise<Hold | Missed> {
    let hold = await this.hold(key);
    const end = Date.now() + patience;
    // Boat mode hides the page's own controls; what can't be closed, such as the progress of loading, goes by itself.
    for (let layer = 0; "reason" in hold && !(hold.gone && openedBy) && Date.now() < end; layer++) {
      if (layer < LAYERS) await this.closeLayer();
      else await sleep(REST);
      hold = await this.hold(key);
    }
    return hold;
  }

  /** By Escape, or else by its own button. */
  private async closeLayer(): Promise<void> {
    await this.page.keyboard.press("Escape");
    const key = await this.controls.evaluate((controls) => controls.closing());
    const button = key && (await this.hold(key));
    if (button && !("reason" in button)) await this.page.mouse.click(button.x, button.y);
  }

  /** Gives the reason when nothing happens; what else is wrong joins the problems. */
  private async attempt(
    control: Found,
    expectation: Expectation,
    patience: number,
    problems: Set<string>,
    aimsUntil = Date.now() + patience,
  ): Promise<string | null> {
    const { key, kind } = control;
    const { first, silent } = expectation;
    let hold = await this.reach(control, patience);
    const before = "rival" in hold ? (hold.rival ?? first) : null;
    if (before) {
      const other = await this.hold(before);
      if (!("reason" in other)) await this.page.mouse.click(other.x, other.y);
      await this.rests();
      // A menu closes with the choice.
      hold = await this.reach(control, patience);
    }
    if ("reason" in hold) return silent && hold.gone ? null : hold.reason;
    if (kind !== "canvas" && !(await this.showsFocus(key))) problems.add("doesn't show the focus");

    await this.page.mouse.move(hold.x, hold.y);
    await this.controls.evaluate((controls, key) => controls.look(key), key);
    const beyond = this.beyond;
    this.former = hold.at;
    if (!(await this.press(control, hold))) {
      if (Date.now() > aimsUntil) return "moves away before the press";
      return this.attempt(control, expectation, patience, problems, aimsUntil);
    }
    if (kind === "canvas") return null;
    if (kind === "button") await this.tapAgain(hold, problems);
    if (kind === "slider" || kind === "field") {
      const stuck = await this.whyStuck(control, hold);
      if (stuck || kind === "field") return stuck;
    }
    if (!silent && !(await this.changes(beyond, patience))) return `${TRIED[kind]} changes nothing`;
    const after = await this.hold(key);
    if (silent && kind === "switch" && "at" in after && after.at === hold.at) return "doesn't keep its state";
    if ("rival" in after && after.rival && !(await this.showsFocus(key))) {
      problems.add("doesn't show the focus while it is chosen");
    }
    return null;
  }

  /** A wet thumb: where something else lies now, it must not hear the second tap. */
  private async tapAgain({ x, y }: Hold, problems: Set<string>): Promise<void> {
    const time = await this.controls.evaluate((controls, at) => controls.tapsAgain(...at), [x, y] as const);
    if (!time) return;
    this.session ??= await this.page.context().newCDPSession(this.page);
    // However late it comes, it tells when it was made.
    const tap = { x, y, button: "left", clickCount: 1, timestamp: time / 1000 } as const;
    for (const type of ["mousePressed", "mouseReleased"] as const)
      await this.session.send("Input.dispatchMouseEvent", { type, ...tap });
    const heard = await this.controls.evaluate((controls) => controls.secondHeard());
    if (heard) problems.add(`a second tap presses ${heard}`);
  }

  private async showsFocus(key: string): Promise<boolean> {
    // The focus is shown to those who use keys.
    await this.page.keyboard.press("Shift");
    return this.controls.evaluate((controls, key) => controls.showsFocus(key), key);
  }

  private async changes(beyond: number, patience: number): Promise<boolean> {
    for (const end = Date.now() + patience; Date.now() < end; ) {
      if (this.beyond > beyond) return true;
      if (await this.controls.evaluate((controls, step) => controls.changes(step), STEP)) return true;
    }
    return false;
  }

  /** Whether a slider or field keeps what the hand has given it. */
  private async whyStuck({ key, kind }: Found, before: Hold): Promise<string | null> {
    const value = async () => {
      await sleep(JUMP_BACK);
      const hold = await this.hold(key);
      return "value" in hold ? hold.value : "";
    };
    const first = await value();
    const tried = kind === "slider" ? "dragged" : "typed into";
    if (first === before.value) return `${tried}, it stays at "${first}"`;
    if (kind === "field") return null;
    await this.page.keyboard.press("ArrowRight");
    return (await value()) === first ? `an arrow key leaves it at "${first}"` : null;
  }

  /** Works a control; false when the press hasn't reached it, as on a page that still moves. */
  private async press(control: Found, hold: Hold): Promise<boolean> {
    await this.controls.evaluate((controls, key) => controls.aimAt(key), control.key);
    await this.act(control, hold);
    // A select is worked by key.
    return control.kind === "select" || this.controls.evaluate((controls) => controls.hasReached());
  }

  /** What a hand does with a control of its kind. */
  private async act({ key, kind, at = [0.5, 0.5] }: Found, hold: Hold): Promise<void> {
    const { mouse, keyboard } = this.page;
    if (kind === "slider") {
      await this.drag(hold, hold.at < 0.5 ? 0.75 : 0.25);
    } else if (kind === "select") {
      await this.choose(key, "ArrowDown");
      const now = await this.hold(key);
      // It stood at its last choice.
      if ("at" in now && now.at === hold.at) await this.choose(key, "ArrowUp");
    } else if (kind === "canvas") {
      await mouse.click(hold.x + hold.width * (at[0] - 0.5), hold.y + hold.height * (at[1] - 0.5));
    } else {
      await mouse.click(hold.x, hold.y);
      if (kind === "field") await keyboard.type("7");
    }
  }

  private async drag(slider: Hold, to: number): Promise<void> {
    const { mouse } = this.page;
    const thumb = (at: number) => slider.x + (slider.width - THUMB) * (at - 0.5);
    await mouse.move(thumb(slider.at), slider.y);
    await mouse.down();
    await mouse.move(thumb(to), slider.y, { steps: 4 });
    await mouse.up();
  }

  /** Or what was typed would name what comes next, such as the recorder of a voice command: no other page has that. */
  private async erase(key: string): Promise<void> {
    await this.controls.evaluate((controls, key) => controls.focus(key), key);
    await this.page.keyboard.press("Backspace");
  }

  /** By key: the list of choices is no part of the page. */
  private async choose(key: string, arrow: "ArrowUp" | "ArrowDown"): Promise<void> {
    await this.controls.evaluate((controls, key) => controls.focus(key), key);
    await this.page.keyboard.press(arrow);
  }
}
