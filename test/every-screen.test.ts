/** Every button in sight can be pressed, unless a window or a message lies over it, which none does over STOP. */

import type { BrowserContext } from "playwright-core";
import { expect, test } from "vitest";
import { lakeShown, nextPress, SIZES, toggleWindow, visit } from "./browser";
import { Fingers } from "./fingers";
import { readControls } from "./page-controls";
import { browser, service, startTogether } from "./together";

startTogether();

const LONG =
  "The boat stopped and holds its position. What comes next is up to you: send it home, or finish the scan.";
const { width, height } = SIZES.phone;

/** Runs in the page, with its panel at every scroll position: a message lets touches through, but would still hide STOP. */
function whatCoversStop(said: string): string[] {
  const [panel, stop, ...lines] = ["qPanel", "autoStop", "autoMsg", "err"].map(
    (id) => document.getElementById(id)!,
  );
  for (const line of lines) {
    line.append(said);
    line.hidden = false;
  }
  const covers = new Set<string>();
  for (let top = 0; top < panel.scrollHeight; top += 20) {
    panel.scrollTop = top;
    const bounds = stop.getBoundingClientRect();
    const [upper, lower] = [panel.getBoundingClientRect().top, panel.getBoundingClientRect().bottom];
    if (bounds.bottom < upper || bounds.top > lower) continue;
    for (const element of document.querySelectorAll("#autoMsg, .message, #apToast")) {
      const { left, right, top, bottom } = element.getBoundingClientRect();
      const isBeside =
        left >= bounds.right || right <= bounds.left || top >= bounds.bottom || bottom <= bounds.top;
      if (element.checkVisibility({ visibilityProperty: true }) && !isBeside) {
        covers.add(element.id || element.className);
      }
    }
  }
  for (const line of lines) line.hidden = true;
  return [...covers];
}

test.each([
  ["phone upright", SIZES.phone],
  ["phone on its side", { width: height, height: width }],
  ["low phone on its side", { width: 740, height: 360 }],
  ["small phone on its side", { width: 640, height: 360 }],
  ["low tablet", { width: 1024, height: 600 }],
])("on a %s no control lies outside the screen or under another", async (_, viewport) => {
  const { context, page } = await visit(browser, { viewport, hasTouch: true });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const controls = await readControls(page);
  const expectInReach = async (screen: string) =>
    expect(await controls.evaluate((page) => page.outOfReach()), screen).toEqual([]);

  await expectInReach("the page");
  const message = page.locator("#err");
  await message.evaluate((line) => {
    line.textContent = "The boat stopped and holds its position.";
    line.removeAttribute("hidden");
  });
  await expectInReach("the page with a message");
  await message.evaluate((line) => line.setAttribute("hidden", ""));
  await page.locator("#map").tap();
  await page.locator("#mpop").waitFor();
  await expectInReach("a point of the map");
  await page.evaluate(() => {
    const { MapDL: maps } = window.__qlm;
    maps.pill("Map of the surroundings – 40 %", 0.4);
    window.QLMHome.show();
  });
  await expectInReach("the home screen, while maps are fetched");

  await page.locator(".qhc[data-go=auto]").tap();
  await page.evaluate(() => window.QLMSim.start());
  await page.waitForFunction(() => window.QLMLive.hist.length > 40);
  await page.evaluate((text) => window.QLMAutoMap.toast(text), LONG);
  // The boat's notice may stand until the next one: nothing waits behind it.
  await message.evaluate((line) => line.removeAttribute("hidden"));
  expect(await message.isVisible()).toBe(true);
  await expectInReach("the boat mode, with a lot to say");
  // Above them are STOP and the depth.
  const header = (await page.locator("#qv > .qtop").boundingBox())!;
  const notices = (await page.locator("#notices").boundingBox())!;
  expect(notices.y).toBeGreaterThan(header.y + header.height);
  await page.locator("#qAuto").tap();
  expect(await page.evaluate(whatCoversStop, LONG)).toEqual([]);
  await page.locator("#autoClose").tap();
  const picture = (await page.locator("#lvEcho").boundingBox())!;
  const fingers = new Fingers(await context.newCDPSession(page), picture);
  await fingers.press([1 - 10 / picture.width, 0.9]);
  await page.locator("#lvMenu").waitFor();
  await fingers.lift();
  await expectInReach("a ping");
});

/** Runs in the page: the controls that a message moves when it comes or goes while each list is scrolled to its end. */
async function movedByMessage(): Promise<string[]> {
  const messages = ["err", "autoMsg"].map((id) => document.getElementById(id)!);
  const controls = [...document.querySelectorAll("button, summary, select")].filter(
    (control) => !control.closest("#notices"),
  );
  const places = () => controls.map((control) => control.getBoundingClientRect().top);
  const moved: string[] = [];
  for (const comes of [false, true]) {
    for (const message of messages) message.hidden = comes;
    for (const list of document.querySelectorAll(".fwb, .drw, #fdBody, .qside")) list.scrollTop = 9999;
    const before = places();
    for (const message of messages) message.hidden = !comes;
    // Whoever follows the messages hears of it first.
    await null;
    const after = places();
    moved.push(
      ...controls.filter((_, i) => after[i] !== before[i]).map(({ id, textContent }) => id || textContent),
    );
  }
  return moved;
}

/**
 * Runs in the page, with the panel scrolled to its end: the space between the lights, its last button in the simple mode, and what
 * the boat has answered, which stands above a message.
 */
function spaceBelowLights(said: string): number {
  document.body.classList.add("ui-simple");
  for (const id of ["autoMsg", "err"]) {
    const line = document.getElementById(id)!;
    line.textContent = said;
    line.hidden = false;
  }
  document.getElementById("qPanel")!.scrollTop = 9999;
  const edges = ["[data-act=LEDS]", "#autoMsg"].map((part) =>
    document.querySelector(part)!.getBoundingClientRect(),
  );
  return edges[1].top - edges[0].bottom;
}

test.each([
  ["phone upright", SIZES.phone],
  ["phone on its side", { width: height, height: width }],
])("on a %s a message moves nothing, and leaves titles and the map's buttons free", async (_, viewport) => {
  const { page } = await visit(browser, { viewport, hasTouch: true });
  await page.addInitScript((x) => {
    localStorage["qlm-fwin"] = JSON.stringify({ sonarSetCard: { x, y: 90 } });
  }, viewport.width - 388);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  // What the page says at first goes by itself.
  for (const said of ["#err", ".toast"]) await page.locator(said).waitFor({ state: "hidden" });
  const isFree = (control: string) => page.locator(control).tap({ trial: true, timeout: 5000 });
  await page.locator("#err").evaluate((line, text) => {
    line.textContent = text;
  }, LONG);
  await toggleWindow(page, "Sonar");
  expect(await page.evaluate(movedByMessage), "a window").toEqual([]);
  await isFree(".fwin .fwx:visible");

  // The dialog is short without an account.
  await page.addStyleTag({ content: "#fdBody { padding-top: 100vh }" });
  const expectStill = async (opens: string, closes: string) => {
    await page.locator(opens).dispatchEvent("click");
    expect(await page.evaluate(movedByMessage), opens).toEqual([]);
    await page.locator(closes).dispatchEvent("click");
  };
  await expectStill("#menuBtn", "#drwClose");
  await expectStill("#fdOpen", "#fdClose");
  await page.locator("#hdrAuto").tap();
  await expectStill("#qAuto", "#qAuto");
  await expectStill("#qSet", "#qSet");
  await page.evaluate(() => window.QLMQV.split(80));
  await isFree("#apCenter");
  await page.locator("#qAuto").dispatchEvent("click");
  expect(await page.evaluate(spaceBelowLights, "The boat stopped.")).toBeGreaterThan(0);
});

/** Runs in the page: a word that is wider than its button, or breaks in the middle. */
function squeezedWords(): string[] {
  const faults: string[] = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    const parent = node.parentElement!;
    const button = parent.closest("button");
    // Beside an icon alone it is there for those who listen.
    if (!button?.checkVisibility({ visibilityProperty: true }) || parent.clientWidth === 1) continue;
    const box = button.getBoundingClientRect();
    for (const { 0: word, index } of node.data.matchAll(/[\p{L}\p{N}]{3,}/gu)) {
      range.setStart(node, index);
      range.setEnd(node, index + word.length);
      const { left, right, height } = range.getBoundingClientRect();
      const lines = height / Number.parseFloat(getComputedStyle(parent).fontSize);
      const isBroken = lines > 1.9 && !node.data.includes("\u00AD");
      if (isBroken || left < box.left + 2 || right > box.right - 2) faults.push(word);
    }
  }
  return faults;
}

/** As Android does it: only what is measured from the font grows along. */
const growText = (context: BrowserContext) =>
  context.addInitScript(() =>
    document.addEventListener("readystatechange", () =>
      document.documentElement.style.setProperty("-webkit-text-size-adjust", "160%"),
    ),
  );

test.each(["hu", "de"])(
  "on a phone with the largest text every button has space for its words: %s",
  async (lang) => {
    const { context, page } = await visit(browser, { viewport: SIZES.phone, isMobile: true, hasTouch: true });
    await growText(context);
    await page.goto(`${service.address}/${lang}.html?test`);
    await lakeShown(page);
    const squeezed = () => page.evaluate(squeezedWords);
    await expect.poll(squeezed).toEqual([]);
    await page.locator("#hdrAuto").tap();
    await page.locator("#qSet").tap();
    expect(await squeezed()).toEqual([]);
    await page.locator("#qSettings .closing, #qSettings button").first().tap();
    await page.locator("#qAuto").tap();
    await page.locator(".apmore > summary").tap();
    await page.locator("#apScans").tap();
    await page.locator("#sessDlg").waitFor();
    expect(await squeezed()).toEqual([]);
  },
);

/** Runs in the page: what the finger would touch at the corners of the area that the boat shall scan. */
function atCorners(): string[] {
  const { AM, Auto } = window.__qlm;
  const box = document.getElementById("apMap")!.getBoundingClientRect();
  const { a, b } = Auto.rect!;
  return [a, b!, [a[0], b![1]], [b![0], a[1]]].map(([east, north]) => {
    const [x, y] = AM.toS(east, north);
    return document.elementFromPoint(box.left + x, box.top + y)?.id ?? "";
  });
}

test.each([
  ["upright", SIZES.phone],
  ["on its side", { width: height, height: width }],
])(
  "on a phone %s with the largest text a new area can be moved at each corner, and the boat's orders are whole",
  async (_, viewport) => {
    const { context, page } = await visit(browser, { viewport, isMobile: true, hasTouch: true });
    await growText(context);
    await page.goto(`${service.address}/de.html?test`);
    await lakeShown(page);
    await page.locator("#hdrAuto").tap();
    await page.evaluate(() => window.QLMSim.start());
    await page.waitForFunction(() => window.Auto.st?.home);
    await page.locator("#qMapa").tap();
    await page.locator("#apBarOk").tap({ trial: true });
    expect(await page.evaluate(atCorners)).toEqual(Array(4).fill("apMap"));
    await page.locator("#qStop").tap();
    await page.waitForFunction(() => window.Auto.st?.paused);
    await page.locator("#qAuto").tap();
    expect(await page.evaluate(squeezedWords)).toEqual([]);
  },
);

test("on a small phone a window stays in sight when it is turned, and the button that has opened it closes it", async () => {
  const { page } = await visit(browser, {
    viewport: { width: 360, height: 740 },
    isMobile: true,
    hasTouch: true,
  });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const button = page.locator(".frb", { hasText: "Map" });
  await button.tap();
  await page.locator(".fwin:visible").waitFor();
  await page.setViewportSize({ width: 740, height: 360 });
  const end = () =>
    page.locator(".fwin .fwx:visible").evaluate((button) => button.getBoundingClientRect().right);
  await expect.poll(end).toBeLessThanOrEqual(740);
  await nextPress(page);
  await button.tap();
  await page.locator(".fwin:visible").waitFor({ state: "detached" });
});

test("on a phone on its side the danger is read before the question, and an arrow tells that more follows", async () => {
  const { page } = await visit(browser, { viewport: { width: height, height: width }, hasTouch: true });
  await page.goto(`${service.address}/de.html?test`);
  await lakeShown(page);
  await page.evaluate(() => window.QLMSim.start());
  await page.waitForFunction(() => window.Auto.st?.home);
  await page.evaluate(() => {
    window.QLMSim.bat = 9;
  });
  await page.waitForFunction(() => window.Auto.bat?.boat === 9);
  await page.locator("#qMapa").tap();
  await page.locator("#apBarOk").tap();
  const words = page.locator(".qdtx");
  expect(await words.textContent()).toMatch(/^⚠️ Der Akku reicht vielleicht nicht/);
  const more = page.locator(".qdbox.more-below");
  expect(await more.count()).toBe(0);
  await words.evaluate((text) => text.append("\nWas es noch zu wissen gibt.".repeat(12)));
  await more.waitFor();
  await page.locator(".qdbox").evaluate((box) => box.scrollTo(0, box.scrollHeight));
  await more.waitFor({ state: "detached" });
});
