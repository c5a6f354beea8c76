/*
 * Builds of the app are put in place while a browser holds an older one, over a line that can
 * stall, break or answer with something else. The tests compare the scripts of the open page
 * before and after, and read what the update of the offline worker ended with: "activated" for a
 * complete build, "redundant" for one that was given up. Most journeys start with a first visit
 * over the line, so that a worker and a user's page are kept before anything goes wrong. Others go
 * without a worker, or stop the service altogether.
 */
import { cpSync, mkdtempSync, readFileSync, renameSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { acceptConsent, type Service, signIn, startBrowser, startService, visit } from "./browser";
import { deploy, scripts, startWithBuilds, update, wrongFiles } from "./builds";
import { PAGES } from "./built-pages";
import { type Lie, layLine } from "./line";

test("a new build takes over whole or not at all", async () => {
  const folder = mkdtempSync(join(tmpdir(), "builds-"));
  const pages = join(folder, "pages");
  // The test moves files about and puts another build in place, so it works on a copy and leaves
  // the built pages alone.
  cpSync(PAGES, pages, { recursive: true });
  let service = await startService({ PAGES: pages });
  const browser = await startBrowser();
  // The variable is read when the test ends, so the service that was started last is stopped, not
  // the one that stands here now.
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
    rmSync(folder, { recursive: true });
  });
  const { page } = await visit(browser, { serviceWorkers: "allow", expected: /404/ });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  await page.evaluate(() => navigator.serviceWorker.ready);
  const first = await scripts(page);

  deploy("next", pages);
  // The first entry, the whole match, is skipped. The second is the file's name up to the closing
  // quote: assets/hu-1.js gives hu-1.js.
  const [, hungarian] = /assets\/(hu-[^"]+)/.exec(readFileSync(join(pages, "hu.html"), "utf8"))!;
  // One file of a language that the open page doesn't use is missing. That is enough for the whole
  // new build to be given up.
  renameSync(join(pages, "assets", hungarian), join(folder, hungarian));
  expect(await update(page)).toBe("redundant");
  // With the service stopped, the reload can only be answered from what the browser has kept,
  // which must still be the first build.
  await service.stop();
  await page.reload();
  await page.locator("#menuBtn").waitFor();
  expect(await scripts(page)).toEqual(first);

  renameSync(join(folder, hungarian), join(pages, "assets", hungarian));
  // The port stays the same because it is part of the origin. At another port the browser would
  // find neither its worker nor its stored files.
  service = await startService({ PAGES: pages, PORT: new URL(service.address).port });
  expect(await update(page)).toBe("activated");
  // The page that is still open may load more of its own build.
  const old = await page.evaluate(
    async (address) => (await fetch(address, { cache: "no-store" })).ok,
    first[0],
  );
  // With no-store the browser's own HTTP cache is passed over, so the old script has to come from
  // the worker or the service.
  expect(old).toBe(true);
  await service.stop();
  await page.reload();
  await page.locator("#menuBtn").waitFor();
  expect(await scripts(page)).not.toEqual(first);
});

/** Signs in for the first time and looks at the map once. */
async function firstVisit(page: Page, service: Service) {
  await page.goto(`${service.address}/`);
  await signIn(page, service);
  await page.waitForURL(/sk\.html/);
  await acceptConsent(page);
  // A worker is active from here on. Without this wait a test could cut the line before anything
  // is there to answer in its place.
  await page.evaluate(() => navigator.serviceWorker.ready);
}

/** Voice control is loaded with its first use. */
async function openVoiceControl(page: Page) {
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="mic"] > summary').click();
  await page.locator("#vcAdd").waitFor();
}

/**
 * The result is undefined on a page that carries no data of the service.
 */
const nameOfUser = (page: Page) => page.evaluate(() => window.QLM_SRV?.user);

/** Somebody who has the app on the device, at the end of a mobile line. */
async function atTheWater() {
  const { service, browser, ...builds } = await startWithBuilds();
  // The browser speaks to the line and the line to the service, so a test can spoil the connection
  // while the service runs on.
  const line = await layLine(service.address);
  onTestFinished(line.close);
  const { page } = await visit(browser, {
    serviceWorkers: "allow",
    expected: /ERR_|Failed to fetch|50\d|40\d/,
  });
  // The line's address replaces the service's own, so the sign-in and the worker belong to the
  // origin that the tests open later.
  await firstVisit(page, { ...service, address: line.address });
  /** How long each page that was opened has waited for the offline worker's answer, in ms. */
  const waits: number[] = [];
  page.on("response", (answer) => {
    const request = answer.request();
    // Only requests for whole pages count. The time runs from the start of the request to the
    // first byte of its answer.
    if (request.isNavigationRequest()) waits.push(request.timing().responseStart);
  });
  const opensAtOnce = async () => {
    await page.locator("#menuBtn").waitFor();
    // splice empties the list as it reads it, so a slow page is judged once and doesn't burden the
    // next check.
    expect(Math.max(...waits.splice(0))).toBeLessThan(AT_ONCE);
  };
  return { page, line, service, opensAtOnce, ...builds };
}

/** Long enough for the offline worker to give up on a stalled line, and too short for its longer waits, in ms. */
const AT_ONCE = 6000;

test("after an update the app on the device opens over a signal that stalls, with a new sign-in, and without any", async () => {
  const { page, line, service, deploy, opensAtOnce } = await atTheWater();
  const first = await scripts(page);
  deploy("next");
  // The pages still come.
  line.silent = /assets|lib/;
  // The reload is over as soon as the page begins to come. Waiting for its load event would mean
  // waiting for files that may stall.
  await page.reload({ waitUntil: "commit" });
  await opensAtOnce();
  // The new build's files never arrived, so the page must still run with the first one's.
  expect(await scripts(page)).toEqual(first);

  await page.goto(`${line.address}/app`);
  await page.locator("#out").click();
  await page.locator('a[href^="auth"]').first().waitFor();
  await page.goto(`${line.address}/`, { waitUntil: "commit" });
  await signIn(page, service);
  await opensAtOnce();
  const user = await nameOfUser(page);
  expect(user).toBeTruthy();

  // First the line takes requests and leaves them without an answer, then there is no line at all.
  // The first is harder to notice, because no error comes.
  for (const weather of ["silent", "none"]) {
    if (weather === "silent") line.silent = /./;
    else line.to = null;
    await page.goto(`${line.address}/`, { waitUntil: "commit" });
    await opensAtOnce();
    expect(await nameOfUser(page)).toBe(user);
  }
});

test("what is saved after a sign-in over a signal that stalls reaches the account", async () => {
  const { page, line, service } = await atTheWater();
  await page.goto(`${line.address}/app`);
  await page.locator("#out").click();
  await page.locator('a[href^="auth"]').first().waitFor();
  await page.goto(`${line.address}/`, { waitUntil: "commit" });
  // The sign-in page is already there. From now on pages stall, so the one that follows the
  // sign-in can't come from the service in time.
  line.silent = /html/;
  await signIn(page, service);
  await page.locator("#zCoord").click();
  await page.locator(".qdin").fill("48.789100, 22.012000");
  // The signal returns before the place is confirmed, so the saving itself finds a working line.
  line.silent = null;
  await page.locator(".qdok").click();
  // Having the pins on the device isn't enough: qlm-pd has to be gone as well.
  await page.waitForFunction(() => localStorage.getItem("qlm-pins") && !localStorage.getItem("qlm-pd"));
});

test("a new build comes in pieces, and the page that is open keeps its own until it is refreshed", async () => {
  const { page, line, service, deploy } = await atTheWater();
  const first = await scripts(page);
  // Reading empties the line's record, so each call gives the files asked for since the call
  // before.
  const pieces = () => line.asked.splice(0).filter((url) => /assets|lib/.test(url));

  deploy("next");
  // What was asked for earlier is thrown away, so that the count begins with this update.
  pieces();
  line.silent = /assets.start-/;
  // The update isn't awaited yet: it hangs on the stalled file until the line is cut below.
  const broken = update(page);
  const isStalled = () => line.asked.some((url) => line.silent?.test(url));
  await expect.poll(isStalled).toBe(true);
  line.to = null;
  expect(await broken).toBe("redundant");
  const asked = pieces();
  // The file that stalls is the last one that was asked for, and the others count as having
  // arrived.
  const stalled = asked.at(-1);
  const came = asked.filter((url) => url !== stalled);
  expect(came.length).toBeGreaterThan(3);

  Object.assign(line, { to: service.address, silent: null });
  expect(await update(page)).toBe("activated");
  const rest = pieces();
  expect(rest).toContain(stalled);
  // The second attempt must ask for the stalled file again, but for none that came the first time.
  expect(rest.filter((url) => came.includes(url))).toEqual([]);

  // The open page is now two builds behind. Its voice control hasn't been loaded yet and, with the
  // line cut, has to come from the pieces kept for the first build.
  deploy("third");
  expect(await update(page)).toBe("activated");
  line.to = null;
  await openVoiceControl(page);
  await page.locator("#wuGo").click();
  await expect.poll(() => scripts(page)).not.toEqual(first);
  await page.locator("#menuBtn").waitFor();
});

/**
 * It is spread into several lies below, so the same web page arrives in place of a script, a
 * worker or the app's own page.
 */
const PORTAL = {
  type: "text/html",
  body: "<!doctype html><head><script>top.portal = 1</script></head><script src='./assets/index-1.js'></script>",
};

test("whatever a line answers instead of the service, the app opens, and the next good answer brings the new build", async () => {
  const { page, line, service, folder, deploy, opensAtOnce } = await atTheWater();
  const first = await scripts(page);
  const user = await nameOfUser(page);
  const opens = async (expected: string[]) => {
    // The app is opened twice after each lie: while the line still gives its answers, and with no
    // line at all. Both times the scripts and the user must be the expected ones.
    for (const to of [service.address, null]) {
      line.to = to;
      await page.reload({ waitUntil: "commit" });
      await opensAtOnce();
      expect(await scripts(page)).toEqual(expected);
      expect(await nameOfUser(page)).toBe(user);
    }
    // The browser looks for a new build with each page: what has begun to come must not go on with other answers.
    const comes = () => page.evaluate(async () => Boolean((await navigator.serviceWorker.ready).installing));
    await expect.poll(comes).toBe(false);
    // The line was cut in the second round, and the next update needs it again.
    line.to = service.address;
  };
  deploy("next");
  const files = /assets|lib/;
  // Each lie names the addresses it is told about, and its body is either fixed or made from the
  // true answer. Of a file of 200 bytes, "half a file" passes on the first 100. The old file is
  // read from the disk, by putting the folder of the built pages in place of the line's address.
  const lies: Record<string, Lie> = {
    "a page for each file": { about: files, ...PORTAL },
    "half a file": { about: files, body: (truth) => truth.subarray(0, truth.length / 2) },
    "half a worker": { about: /offline/, body: (truth) => truth.subarray(0, -100) },
    "an old file": { about: /start-.*js/, body: () => readFileSync(first[0].replace(line.address, PAGES)) },
    "a refusal": { about: /html/, status: 403, ...PORTAL },
    "a foreign page": { about: /html/, ...PORTAL },
  };
  for (const [name, lie] of Object.entries(lies)) {
    line.lie = lie;
    // An update may end as redundant or fail outright, and both are fine as long as the new build
    // isn't taken. The name tells which lie a failure belongs to.
    expect(await update(page).catch(() => "refused"), name).toMatch(/redundant|refused/);
    await opens(first);
  }

  line.lie = null;
  // After all those attempts the first honest answers must be enough, with nothing wrong left
  // among the kept files.
  expect(await update(page)).toBe("activated");
  expect(await wrongFiles(page, folder)).toEqual([]);
  await page.reload();
  const next = await scripts(page);
  expect(next).not.toEqual(first);
  await opens(next);
});

test("a wrong script that the browser has kept doesn't stay in the way of a page that nothing else keeps", async () => {
  const { service, browser } = await startWithBuilds();
  const line = await layLine(service.address);
  onTestFinished(line.close);
  // Workers aren't allowed in this visit, so only the browser's own cache can hold on to the wrong
  // script.
  const { page } = await visit(browser, { expected: /MIME/ });
  line.lie = { about: /start-.*js/, ...PORTAL };
  await page.goto(`${line.address}/en.html`);
  expect(await page.locator(".lgpage").count()).toBe(0);
  line.lie = null;
  // An ordinary reload has to be enough: the consent can be given only when the right script has
  // come and runs.
  await page.reload();
  await acceptConsent(page);
});

test("a return to the build before brings all of it, also while pages are opened, and its present user", async () => {
  const { page, line, folder, deploy, goBack, opensAtOnce } = await atTheWater();
  const first = await scripts(page);
  const user = await nameOfUser(page);
  deploy("next");
  expect(await update(page)).toBe("activated");
  await page.reload();
  expect(await scripts(page)).not.toEqual(first);

  // Versions that know nothing of this copy leave it as it is when somebody else signs in.
  await page.evaluate(async () => {
    // The copy is written by hand with another user's name. If the build that returns took it over
    // as it is, the last check would find Somebody else.
    const copy = await caches.open("qlm-app.account");
    // Without the approval that the service tells of, a page soon reloads itself, and breaks off the journey's reload.
    const account = "<script>window.QLM_SRV={user:'Somebody else',approved:true}</script>";
    await copy.put("sk.html", new Response(account));
  });
  // The worker is busy as long as a page's answer is on its way.
  line.silent = /en.html/;
  const other = await page.context().newPage();
  await other.goto(`${line.address}/en.html`);
  // An idle worker would give way as soon as the browser finds the build by itself.
  goBack();
  // The result is awaited only further down, because the new worker can't take over while the old
  // one is still busy.
  const updated = update(page);
  // Only its result counts, and none comes when the page is closed before.
  updated.catch(() => {});
  const isWaiting = () => page.evaluate(async () => Boolean((await navigator.serviceWorker.ready).waiting));
  // The new worker is installed and waits. Only now are pages reloaded, so that this happens in
  // the middle of the change.
  await expect.poll(isWaiting).toBe(true);
  await other.reload();
  await page.waitForTimeout(500);
  // With the line answering again the old worker can finish, and the one that waits gets its turn.
  line.silent = null;
  expect(await updated).toBe("activated");
  await other.close();
  expect(await wrongFiles(page, folder)).toEqual([]);
  // Without a line, the scripts and the user's name can come only from what the returned build has
  // kept.
  line.to = null;
  await page.reload();
  await opensAtOnce();
  expect(await scripts(page)).toEqual(first);
  expect(await nameOfUser(page)).toBe(user);
});

test("where the app is built, the first reload shows a change", async () => {
  const { service, browser, folder, deploy } = await startWithBuilds({ SHOW_NEWEST: "1" });
  const { page } = await visit(browser, { serviceWorkers: "allow" });
  await firstVisit(page, service);
  const first = await scripts(page);
  deploy("next");
  // No update is asked for before this reload, unlike in the other tests: the changed build has to
  // show at once.
  await page.reload();
  expect(await scripts(page)).not.toEqual(first);
  // The browser may take a minute to look for the new offline worker by itself.
  await update(page);
  await expect.poll(() => wrongFiles(page, folder)).toEqual([]);
  // The offline worker takes over now; its build is the one that the page has already.
  await page.waitForTimeout(1000);
  // The page already runs the newest build, so it must not offer it when the worker changes.
  expect(await page.locator("#webUpd").count()).toBe(0);
});

test("where nothing is kept, a page whose parts are gone offers the new build", async () => {
  const { service, browser, deploy } = await startWithBuilds();
  const { page } = await visit(browser, { expected: /404|Failed to fetch/ });
  await page.goto(`${service.address}/en.html`);
  await acceptConsent(page);
  const first = await scripts(page);
  deploy("next");

  await page.locator("#menuBtn").click();
  // openVoiceControl can't be used here, since it waits for a part that fails to load. After the
  // refresh below it has to work.
  await page.locator('[data-ic="mic"] > summary').click();
  await page.locator("#err", { hasText: "The app has a new version." }).waitFor();
  await page.locator("#wuGo").click();
  await expect.poll(() => scripts(page)).not.toEqual(first);
  await openVoiceControl(page);
});

test("after one visit the start address and every language work without a connection", async () => {
  const service = await startService();
  const browser = await startBrowser();
  onTestFinished(() => browser.close());
  const { page } = await visit(browser, { serviceWorkers: "allow", expected: /a=(state|list|shared)/ });
  await firstVisit(page, service);
  const user = await nameOfUser(page);
  // The guide's pictures are kept for the languages that were used.
  await page.goto(`${service.address}/de.html`);
  const pictures = () =>
    page.evaluate(async () => {
      // The files of all caches are put into one list. A match adds its text, such as navod.de,
      // and any other address adds nothing. Sorting makes the result independent of the order in
      // which the files came.
      const builds = await Promise.all((await caches.keys()).map((name) => caches.open(name)));
      const kept = (await Promise.all(builds.map((build) => build.keys()))).flat();
      return kept.flatMap(({ url }) => /navod\.\w+/.exec(url) ?? []).sort();
    });
  await expect.poll(pictures).toEqual(["navod.de", "navod.sk"]);
  await service.stop();

  await page.goto(`${service.address}/`);
  await page.waitForURL(/sk\.html/);
  // Only the Slovak and German pages were opened while the service ran. The others have to come
  // from what was kept without a visit, still with the user's name.
  for (const language of ["en", "cs", "hu", "de", "sk"]) {
    await page.locator("#menuBtn").click();
    await page.locator('[data-ic="smartphone"] > summary').click();
    await page.locator(`#hdrLang [data-lang="${language}"]`).click();
    await page.locator(`html[lang="${language}"] #menuBtn`).waitFor();
    expect(await nameOfUser(page)).toBe(user);
  }
  await openVoiceControl(page);
});

test("a kept page never hides that a session has ended, nor outlives its account", async () => {
  const friend = { email: "friend@veldorka.sk", password: "long enough", name: "Friend" };
  const service = await startService();
  const browser = await startBrowser();
  onTestFinished(async () => {
    await browser.close();
    await service.stop();
  });
  await fetch(`${service.address}/auth?mode=register`, { method: "POST", body: JSON.stringify(friend) });
  const { context, page } = await visit(browser, {
    serviceWorkers: "allow",
    expected: /a=(state|list|shared)/,
  });
  const token = () => page.evaluate(() => localStorage.getItem("qlm-token"));
  await firstVisit(page, service);
  const user = await nameOfUser(page);

  // The worker waits half a second for the service.
  let delay = 1500;
  // The handler reads delay with each request, so setting it to 0 further down speeds up the same
  // route.
  await context.route(/html$/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, delay));
    await route.continue();
  });
  // The session is ended from outside the browser, so the page still holds its token and can learn
  // of the end only from the service.
  await fetch(`${service.address}/token?a=logout`, {
    method: "POST",
    headers: { "X-QLM-Token": (await token()) ?? "" },
  });
  await page.reload();
  // The answer takes 1.5 seconds, longer than the worker waits, so the kept page with the user's
  // name is shown first. The token must go once the truth arrives.
  expect(await nameOfUser(page)).toBe(user);
  await expect.poll(token).toBeNull();

  await page.goto(`${service.address}/`);
  await signIn(page, { ...service, admin: friend });
  await page.waitForURL(/sk\.html/);
  // The service is still slow here, so a page kept for the first user would be at hand. It must
  // not be shown to the friend.
  expect(await nameOfUser(page)).toBe(friend.name);

  delay = 0;
  await page.goto(`${service.address}/app`);
  await page.locator("#out").click();
  await page.locator('a[href^="auth"]').first().waitFor();
  const start = `${service.address}/sk.html`;
  // The page must be in a cache again before the service stops. Otherwise the check below would
  // fail for want of a page and say nothing about the name in it.
  await expect
    .poll(() => page.evaluate(async (address) => Boolean(await caches.match(address)), start))
    .toBe(true);
  await service.stop();
  await page.goto(start);
  await page.locator("#menuBtn").waitFor();
  expect(await nameOfUser(page)).toBeUndefined();
});
