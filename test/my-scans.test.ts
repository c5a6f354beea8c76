/*
 * Recordings are put on a simulated tablet, and their way is followed through the list of scans,
 * the account on the service and the map. Each tablet is a visit of its own, so two of them with
 * the same owner share only what the account holds. The tests open the list, press buttons in its
 * rows and compare the labels beside the map. Requests are cut off, held back or refused on the
 * way to show what the app says and keeps when an answer fails. The last test adds a second
 * account, which is approved by a command on the service's data folder.
 */
import { execFileSync } from "node:child_process";
import type { Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import { enter, told, type Visit, visit } from "./browser";
import { keep, recording } from "./recordings";
import { browser, service, startTogether } from "./together";

startTogether();

/**
 * The owner takes the place of the administrator in the service's data, so the same sign-in serves
 * any account. Two calls without an owner give two tablets of one account.
 */
async function tablet(owner = service.admin): Promise<Visit> {
  const visitor = await visit(browser, { expected: /40[34]|ERR_FAILED/ });
  const { page } = visitor;
  await enter(page, { ...service, admin: owner });
  return visitor;
}

/**
 * An open list is closed first, so this can be called in any state and the list is opened anew
 * each time.
 */
async function openScans(page: Page): Promise<void> {
  if (await page.locator("#fdDlg").isVisible()) await page.locator("#fdClose").click();
  await page.locator("#fdOpen").click();
}

const onTablet = (page: Page, text: string) => page.locator("#fdBody .recordings .myscan", { hasText: text });
const inAccount = (page: Page) => page.locator("#fdBody .account .myscan");
/**
 * Without exact, a name matches as a part and in any case, so "Load" would also find the "Upload"
 * button.
 */
const press = (row: ReturnType<typeof onTablet>, name: string) =>
  row.getByRole("button", { name, exact: true }).click();
const accept = (page: Page) => page.locator(".qdok").click();
/**
 * The labels are read at once, without waiting for any. Where the map may still change, mapOf
 * repeats this until the expectation holds.
 */
const onMap = async (page: Page) =>
  (await page.locator("#scans .scanrow label").allTextContents()).map((text) => text.trim());
const mapOf = (page: Page) => expect.poll(() => onMap(page));

/**
 * Months count from 0, so 4 is May, which gives the 17/05/2026 that the rows show.
 */
const MORNING = Date.UTC(2026, 4, 17, 5);
const HOUR = 3_600_000;
const LAKE = [48.5, 17.5] as const;

test("a recording says where it lies, also after another tablet has deleted it from the account", async () => {
  const { context, page } = await tablet();
  await keep(page, [
    recording(MORNING, { minutes: 1 }),
    recording(MORNING + HOUR, { minutes: 1, simulated: true }),
  ]);
  await context.setOffline(true);
  await openScans(page);
  await onTablet(page, "simulation · on this tablet only").waitFor();
  await press(onTablet(page, "#1"), "Upload");
  await told(page, "There is no internet now");
  // Upload isn't pressed again: the press made without internet has to take effect once the
  // connection is back.
  await context.setOffline(false);
  await onTablet(page, "☁ in the cloud").waitFor();

  const { page: other } = await tablet();
  // A new tablet opens the account's last scan by itself.
  await mapOf(other).toEqual([expect.stringContaining("17/05/2026")]);
  await openScans(other);
  await press(inAccount(other), "Load");
  await other.locator("#fdDlg").waitFor({ state: "hidden" });
  await openScans(other);
  await press(inAccount(other), "Delete from the server");
  await accept(other);
  await other.getByText("Nothing yet.").waitFor();
  await mapOf(other).toEqual([]);

  // Its list still has the scan.
  await press(inAccount(page), "Load");
  await told(page, /Failed to load: .* – deleted from your account$/);
  await page.getByText("Nothing yet.").waitFor();
  await onTablet(page, "#1").getByText("on this tablet only").waitFor();
  // The copy in the account is gone, but the tablet's own recording must still load. Its label
  // begins with the number that it has on this tablet.
  await press(onTablet(page, "#1"), "Load");
  await mapOf(page).toEqual([expect.stringMatching(/^#1 .* sonar$/)]);
  await openScans(page);
  await press(onTablet(page, "#1"), "Delete from this device");
  await accept(page);
  await mapOf(page).toEqual([]);
  await onTablet(page, "#1").waitFor({ state: "detached" });
});

test("no row moves under a finger when the account answers late, and the question names the scan", async () => {
  const { page } = await tablet();
  await keep(
    page,
    [0, 1, 2].map((hour) => recording(MORNING + hour * HOUR, { minutes: 1, lake: LAKE })),
  );
  // The promise's function runs at once, so answer holds the real resolve before the page can ask
  // for the list.
  let answer = () => {};
  const answers = new Promise<void>((resolve) => {
    answer = resolve;
  });
  // The route is set before the reload, so the new page's first request for the list is already
  // held back.
  await page.route(/a=list/, async (route) => {
    await answers;
    await route.continue();
  });
  // The function runs in the page and can't see the test's constants, so the place is handed over.
  // The key s1 ties the name Oak Pool to the session at that place, and the question below has to
  // show this name.
  await page.evaluate(([lat, lon]) => {
    const place = { id: "s1", name: "Peg", lat, lon, t0: 1, t1: 1, scans: [], rect: null };
    localStorage["qlm-sess"] = JSON.stringify({ list: [place], cur: "s1" });
    localStorage["qlm-lakes"] = JSON.stringify({ s1: "Oak Pool" });
  }, LAKE);
  await page.reload();
  await openScans(page);
  const bin = onTablet(page, "#2").getByRole("button", { name: "Delete from this device" });
  // The button's place is noted while the account's answer is held back, and compared after the
  // row has got its text from that answer.
  const before = await bin.boundingBox();
  answer();
  await onTablet(page, "#2").getByText("on this tablet only").waitFor();
  expect(await bin.boundingBox()).toEqual(before);
  await bin.click();
  await page
    .locator(".qdtx", { hasText: /^#2 · 17\/05\/2026 \d\d:\d\d · Oak Pool\s+Permanently delete/ })
    .waitFor();
});

test("the scans of a lake come together, without the one that can't be had, and again at the next start", async () => {
  const { page } = await tablet();
  await keep(
    page,
    [0, 1, 2].map((hour) => recording(MORNING + hour * HOUR, { minutes: 2 })),
  );
  await openScans(page);
  // Each upload is finished before the next begins, so three scans are certain to be in the
  // account when they are loaded together.
  for (const name of ["#1", "#2", "#3"]) {
    await press(onTablet(page, name), "Upload");
    await onTablet(page, name).getByText("☁ in the cloud").waitFor();
  }
  await page.locator("#fdClose").click();
  await page.locator("#menuBtn").click();
  await page.locator('[data-ic="smartphone"] > summary').click();
  await page.locator("#xLast").check();
  await page.keyboard.press("Escape");

  // The count decides the answer: the first file is refused with 404, the second goes through, and
  // the third is held until the second is on the map. Two of three scans remain.
  let asked = 0;
  const answerInTurn = async (route: Route) => {
    asked++;
    if (asked === 1) return route.fulfill({ status: 404 });
    // Each is on the map before the next one has come.
    if (asked === 3) await mapOf(page).toHaveLength(1);
    await route.continue();
  };
  // After three requests the route is used up, so the files asked for at the next starts come
  // straight from the service.
  await page.route(/a=file/, answerInTurn, { times: 3 });
  await openScans(page);
  await page.getByText("Load all (3)").click();
  await told(page, /Skipped: .* – deleted from your account$/);
  const scans = await onMap(page);
  expect(scans.length).toBe(2);
  await page.locator('.modes [data-mode="slope"]').click();
  const trips = page.locator("#pTrip");
  // The trip that isn't selected is chosen, so finding it again after a reload can't be mere
  // default.
  const shorter = (await trips.inputValue()) === "0" ? "1" : "0";
  await trips.selectOption(shorter);
  await page.locator("#pSeek").fill("700");
  for (let press = 0; press < 3; press++) await page.locator("#zIn").click();
  const left = await page.locator("#pInfo").innerText();
  const views: number[][] = [];
  // The first start shows that the state comes back. The second shows that restoring and storing
  // it again doesn't shift the view.
  for (let start = 0; start < 2; start++) {
    await page.reload();
    views.push(
      await page.evaluate(() => {
        const { VZ, VX, VY } = JSON.parse(localStorage["qlm-last"]).v;
        return [VZ, VX, VY];
      }),
    );
    await mapOf(page).toEqual(scans);
    await page.locator('.modes [data-mode="slope"][aria-pressed="true"]').waitFor();
    await expect.poll(() => page.locator("#pInfo").innerText()).toBe(left);
    expect(await trips.inputValue()).toBe(shorter);
  }
  expect(views[0][0]).toBeGreaterThan(1);
  expect(views[1]).toEqual(views[0]);

  // One of the two files fails once. That start shows a single scan, and the next one must show
  // both again, so a failed request may not strike a scan off what is remembered.
  await page.route(/a=file/, (route) => route.abort(), { times: 1 });
  await page.reload();
  await mapOf(page).toHaveLength(1);
  await page.reload();
  await mapOf(page).toHaveLength(2);
});

test("a new angler asks for access, and sees a friend's scans until the friend ends it", async () => {
  // The name contains markup on purpose. The answer further down is compared with the whole name,
  // so it must appear as text: read as HTML, the tags would vanish from it.
  const friend = { email: "friend@veldorka.sk", password: "long enough", name: "Fero <b>Malý</b>" };
  await fetch(`${service.address}/auth?mode=register`, { method: "POST", body: JSON.stringify(friend) });
  // The command runs as a process of its own on the folder of the running service, so the service
  // has to notice an approval that it didn't make itself.
  const account = (...command: string[]) =>
    String(
      execFileSync(process.execPath, ["build/account.js", ...command], {
        env: { ...process.env, DATA: service.folder },
      }),
    );
  const { page: theirs } = await tablet(friend);
  await openScans(theirs);
  await theirs.locator("#accNote").fill("From the club");
  await theirs.locator("#accReq").click();
  await theirs.locator("#accMsg", { hasText: "✓ Request sent" }).waitFor();
  expect(account()).toContain("asks for approval: From the club");
  account("approve", friend.email);
  // The wait begins before the event is sent, or a quick reload could be over before anyone
  // listens for it.
  const approved = theirs.waitForEvent("load");
  // The page may load anew before it has answered.
  await theirs.evaluate(() => document.dispatchEvent(new Event("visibilitychange"))).catch(() => {});
  await approved;

  const { context, page } = await tablet();
  await openScans(page);
  const share = async (who: string) => {
    await page.locator("#shWho").fill(who);
    await page.locator("#shAdd").click();
  };
  const answer = (text: string) => page.locator(".qdtx", { hasText: text }).waitFor();
  await share("nobody@veldorka.sk");
  await answer("There is no user with this e-mail or number.");
  await accept(page);
  await share(friend.email);
  await answer(`now visible to: ${friend.name}`);
  await accept(page);
  await openScans(theirs);
  await theirs.locator("#shList", { hasText: "Who shares with me:" }).waitFor();

  // The button must still be there after the attempt without internet, because the same steps are
  // repeated when the connection is back.
  const stop = async () => {
    await page.locator("#shList button").click();
    await accept(page);
  };
  await context.setOffline(true);
  await stop();
  await answer("still sees your scans");
  await accept(page);
  await context.setOffline(false);
  await stop();
  await page.locator("#shList", { hasText: "with anyone yet" }).waitFor();
});
