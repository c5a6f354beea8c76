/** Ways to leave or reload the page: while a boat is connected the angler is asked first, and nothing is lost on the way. */

import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ShellStandIn } from "../shell/main";
import { enter, visit } from "./browser";
import { browser, service, startTogether } from "./together";

declare global {
  interface Window {
    __shell: ShellStandIn;
    /** Set on the page by a test: missing once the page was loaded anew. */
    stays?: true;
  }
}

startTogether({ SHELL_STANDIN: "1" });

const group = '[data-ic="smartphone"]';

async function openMenu(page: Page): Promise<void> {
  if (await page.locator("#drawer").isHidden()) await page.locator("#menuBtn").tap();
  if (!(await page.locator(`${group}[open]`).count())) await page.locator(`${group} > summary`).tap();
}

async function pressInLegal(page: Page, name: string): Promise<void> {
  await openMenu(page);
  await page.locator("#lgOpen").tap();
  await page.getByRole("button", { name }).tap();
}

const comesBack = "the app reloads and reconnects the boat by itself";
const stopIsGone = "without the app you couldn't stop the boat";

const ways: [name: string, told: string, go: (page: Page) => Promise<void>][] = [
  ["a new version", comesBack, (page) => page.locator("#wuGo").tap()],
  [
    "another language",
    comesBack,
    async (page) => {
      await openMenu(page);
      await page.locator('#hdrLang [data-lang="hu"]').tap();
    },
  ],
  [
    "signing out",
    "You can't sign out now",
    async (page) => {
      await openMenu(page);
      await page.locator("#qlmLogout").tap();
    },
  ],
  [
    "deleting what the voice has taught",
    comesBack,
    async (page) => {
      await pressInLegal(page, "Delete voice data");
      await page.locator(".qdok", { hasText: "Delete" }).tap();
    },
  ],
  ["withdrawing the consent", stopIsGone, (page) => pressInLegal(page, "Withdraw consent")],
  ["deleting all data", stopIsGone, (page) => pressInLegal(page, "Delete all data on the device")],
];

test("while a boat is connected the page stays until the angler has decided; afterwards he can sign out", async () => {
  const { page } = await visit(browser, { hasTouch: true, expected: /401/ });
  await enter(page, service);
  await page.evaluate(() => {
    window.stays = true;
    window.__shell.update.ready = "2";
    window.__shell.joinWifi("sulvato 1");
  });
  await page.locator("#qStop").waitFor();
  await page.locator("#qClose").tap();
  await page.locator("#wuGo").waitFor();

  for (const [name, told, go] of ways) {
    await go(page);
    const question = page.locator(".qdlg", { hasText: told });
    await question.waitFor();
    await question.locator("button").first().tap();
    await question.waitFor({ state: "detached" });
    expect([name, await page.evaluate(() => window.stays)]).toEqual([name, true]);
    if (await page.locator(".lgpage").count()) await page.locator(".lgpage .pri").tap();
  }

  // Nor does the page leave by itself when the account doesn't know the tablet any more.
  await page.evaluate(async () => {
    const token = localStorage.getItem("qlm-token") ?? "";
    await fetch(new URL("token?a=logout", location.href).href, {
      method: "POST",
      headers: { "X-QLM-Token": token },
    });
    await fetch("api?a=access_me");
  });
  await page.getByText("Your sign-in has ended.").waitFor();
  expect(await page.evaluate(() => [window.stays, window.Auto.connected])).toEqual([true, true]);

  await page.evaluate(() => window.__shell.joinWifi("home"));
  await openMenu(page);
  await page.locator("#qlmLogout").tap();
  await page.locator(".qdok", { hasText: "Sign out" }).tap();
  await page.waitForURL(/index\.html/);
});
