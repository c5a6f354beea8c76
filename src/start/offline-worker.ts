/**
 * The offline worker of a browser. With it the app starts without a connection. It also fetches new versions while the app is
 * open, and takes over once it has a whole one. The open page stays as it is until the user refreshes it.
 */

import { mayLeaveByItself } from "../app/leave";
import { testMode } from "../app/session";
import { noticeSessionEnd } from "../app/session-end";
import { AppUpdate } from "../app/updates";
import { attempt } from "../base/guard";
import { readText, removeKey } from "../base/store";

/** How often to look for a new version, in ms: over a weak signal it takes several attempts to fetch one. */
const EVERY = 5 * 60_000;

/** False inside the shell, which keeps its pages itself. */
function keepsPages(): boolean {
  const secure = location.protocol === "https:" || location.hostname === "localhost";
  return !window.QLM_NATIVE && secure && "serviceWorker" in navigator;
}

export function startOfflineWorker(): void {
  if (!keepsPages()) return;
  // The worker has shown a stored page, and then heard from the service that nobody is signed in.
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
  // The page holds a lock with the name of its build. Meanwhile the worker keeps the parts that the page may still load.
  attempt("build", () => {
    void navigator.locks.request(`qlm-app-${__BUILD_ID__}`, { mode: "shared" }, () => new Promise(() => {}));
  });
  setInterval(lookForBuild, EVERY);
  window.addEventListener("online", lookForBuild);
  const workers = navigator.serviceWorker;
  let hasWorker = Boolean(workers.controller);
  workers.addEventListener("controllerchange", async () => {
    // The very first worker has the same build as the page.
    const isFirst = !hasWorker;
    hasWorker = true;
    if (!isFirst && !(await isNewest())) await follow();
  });
}

/** Whether the worker's build is the page's own: the service may have shown this page before the worker had that build. */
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
    // Registers once more, because a first registration that failed has left no worker.
    const worker = await navigator.serviceWorker.register("./offline.js");
    await worker.update();
  } catch (error) {
    console.info("new version:", error);
  }
}
