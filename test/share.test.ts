/** What the angler hands on: pictures, a print and a film that other programs read, and a link to a spot. */

import { readFileSync } from "node:fs";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { acceptConsent, lakeShown, signIn, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

async function download(page: Page, start: () => Promise<unknown>) {
  const [file] = await Promise.all([page.waitForEvent("download"), start()]);
  return { name: file.suggestedFilename(), bytes: readFileSync(await file.path()) };
}

test("the map leaves as a picture, a print and a film", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const openBox = async () => {
    await page.locator("#menuBtn").click();
    const box = page.locator("#qexp");
    if (await box.isHidden()) await page.locator("[data-ic=smartphone] summary").click();
  };

  // The export has a ground of its own: that of the map stays the angler's choice, also one that he makes meanwhile.
  const ground = page.locator("#optBase");
  const choose = (base: string) =>
    ground.evaluate((select: HTMLSelectElement, base) => {
      select.value = base;
      select.dispatchEvent(new Event("input", { bubbles: true }));
      select.dispatchEvent(new Event("change", { bubbles: true }));
    }, base);
  await choose("none");
  await openBox();
  await download(page, async () => {
    await page.locator("#shPng").click();
    expect(await ground.inputValue()).toBe("none");
    await choose("osm");
  });
  expect(await ground.inputValue()).toBe("osm");

  await openBox();
  await page.locator("#shFmt").selectOption("sq");
  const picture = await download(page, () => page.locator("#shPng").click());
  expect(picture.name).toMatch(/^qlm-rize-dur-\d{8}\.png$/);
  expect([picture.bytes.readUInt32BE(16), picture.bytes.readUInt32BE(20)]).toEqual([1080, 1080]);

  await openBox();
  const print = await download(page, () => page.locator("#shPdf").click());
  expect(print.bytes.toString("latin1").match(/\/Type\/Page\/.*?MediaBox\[0 0 \d+ \d+\]/g)).toHaveLength(2);
  // The view that was opened for it is closed again.
  await page.locator("#v3d").waitFor({ state: "hidden" });

  const film = await download(page, () =>
    page.evaluate(() => {
      void window.QLMExport.run(() => window.QLMExport.video(30));
      // The tablet takes the graphics away, and gives them back.
      const canvas = document.querySelector<HTMLCanvasElement>("#v3d canvas")!;
      const graphics = canvas.getContext("webgl2")!.getExtension("WEBGL_lose_context")!;
      setTimeout(() => graphics.loseContext(), 300);
      canvas.addEventListener("webglcontextlost", () => setTimeout(() => graphics.restoreContext(), 1200));
    }),
  );
  expect(film.name).toBe("qlm-prelet-3d.mp4");
  const played = await page.evaluate(async (base64) => {
    const video = document.createElement("video");
    video.src = `data:video/mp4;base64,${base64}`;
    video.muted = true;
    await video.play();
    await new Promise((resolve) => {
      video.onended = resolve;
    });
    const { videoWidth: width, videoHeight: height } = video;
    const picture = new OffscreenCanvas(width, height).getContext("2d")!;
    picture.drawImage(video, 0, 0);
    const { data } = picture.getImageData(0, 0, width, height);
    // The water around it is blue.
    const hasBottom = data.some((red, i) => i % 4 === 0 && red > data[i + 2] + 50);
    return { seconds: video.currentTime, error: video.error, isWide: width > height, hasBottom };
  }, film.bytes.toString("base64"));
  expect(played).toEqual({ seconds: 1, error: null, isWide: true, hasBottom: true });

  // Whoever closes the view ends its film, which wouldn't come to its end here.
  await page.evaluate(() => {
    VideoEncoder.prototype.flush = () => new Promise(() => {});
  });
  await page.locator("#b3d").click();
  const button = page.locator("#o3Fly");
  await button.dispatchEvent("click");
  const shows = (text: string) => expect.poll(() => button.textContent()).toContain(text);
  await shows("Recording…");
  await page.locator("#b3d").click();
  await shows("Record fly-over");
});

test("a spot reaches a friend who has to sign in first, with its name as it was written", async () => {
  const name = 'The "deep" hole & 🐟';
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await page.waitForFunction(() => "QLM_PLACE" in window);
  const link = await page.evaluate((name) => {
    const { QLM_PLACE } = window as unknown as { QLM_PLACE: { url(...place: unknown[]): string } };
    return QLM_PLACE.url(48.1, 17.2, name, "zaber");
  }, name);
  expect(link).toMatch(/^https:\/\/.+\/\?p=48\.100000,17\.200000&n=.+&k=zaber$/);

  const { context, page: friend } = await visit(browser);
  await context.addInitScript({ path: "build/shell.js" });
  await friend.goto(`${service.address}/en.html${new URL(link).search}`);
  await friend.waitForURL(/index\.html\?p=/);
  await friend.locator("#lang button", { hasText: "EN" }).click();
  await signIn(friend, service);
  await acceptConsent(friend);
  const question = friend.locator(".qdlg", { hasText: "Someone sent you a place." });
  await question.waitFor();
  expect(await question.textContent()).toContain(name);
  expect(friend.url()).not.toContain("p=");
  await question.locator(".qdok").click();
  await friend.locator("#err", { hasText: "Place saved to your places." }).waitFor();
  const pins = await friend.evaluate(() => JSON.parse(localStorage["qlm-pins"]));
  expect(pins).toMatchObject([{ la: 48.1, lo: 17.2, note: name, k: "zaber" }]);
});
