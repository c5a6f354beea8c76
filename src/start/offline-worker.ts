/**
 * The offline worker of a browser. The app starts with it where there is no connection, and it fetches new versions while the
 * app is open: it takes over when all of one is there. The page that is open stays what it is until the user refreshes it.
 */

import { mayLeaveByItself } from "../app/leave";
import { testMode } from "../app/session";
import { noticeSessionEnd } from "../app/session-end";
import { AppUpdate } from "../app/updates";
import { attempt } from "../base/guard";
import { readText, removeKey } from "../base/store";

/** Over a weak signal a version comes in several goes. */
const EVERY = 5 * 60_000;

/** The shell keeps its pages itself. */
function keepsPages(): boolean {
  const secure = location.protocol === "https:" || location.hostname === "localhost";
  return !window.QLM_NATIVE && secure && "serviceWorker" in navigator;
}

export function startOfflineWorker(): void {
  if (!keepsPages()) return;
  // The service said that nobody is signed in; a kept page that was shown meanwhile hasn't heard it.
  navigator.serviceWorker.addEventListener("message", () => {
    removeKey("qlm-token");
    if (readText("qlm-user")) noticeSessionEnd();
  });
  const register = () => {
    navigator.serviceWorker.register("./offline.js").catch((error) => console.warn("offline pages:", error));
  };
  if (document.readyState === "complete") register();
  else window.addEventListener("load", register, { once: true });
}

export function followBuilds(): void {
  if (!keepsPages()) return;
  // While a page holds the name of its build, the worker keeps the parts that it may yet load.
  attempt("build", () => {
    void navigator.locks.request(`qlm-app-${__BUILD_ID__}`, { mode: "shared" }, () => new Promise(() => {}));
  });
  setInterval(lookForBuild, EVERY);
  window.addEventListener("online", lookForBuild);
  const workers = navigator.serviceWorker;
  let isUpdate = Boolean(workers.controller);
  workers.addEventListener("controllerchange", async () => {
    // The first worker of all brings what the page is already.
    const isFirst = !isUpdate;
    isUpdate = true;
    if (!isFirst && !(await isNewest())) await follow();
  });
}

/** The service may have shown this page before the worker had its build. */
async function isNewest(): Promise<boolean> {
  try {
    return (await (await fetch("./offline.js")).text()).includes(`"${__BUILD_ID__}"`);
  } catch {
    return false;
  }
}

async function follow(): Promise<void> {
  if (testMode() && (await mayLeaveByItself())) location.reload();
  else AppUpdate.offer();
}

export async function lookForBuild(): Promise<void> {
  try {
    // A first one that failed has left nothing behind.
    const worker = await navigator.serviceWorker.register("./offline.js");
    await worker.update();
  } catch (error) {
    console.info("new version:", error);
  }
}
