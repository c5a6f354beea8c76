/**
 * New versions in a browser: the offline worker fetches them while the app is open, and takes over when all of one is there.
 * The page that is open stays what it is until the user refreshes it.
 */

import { mayLeaveByItself } from "../app/leave";
import { testMode } from "../app/session";
import { AppUpdate } from "../app/updates";
import { attempt } from "../base/guard";
import { keepsPages } from "./bridge";

/** Over a weak signal a version comes in several goes. */
const EVERY = 5 * 60_000;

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
  workers.addEventListener("controllerchange", () => {
    // The first worker of all brings what the page is already.
    if (isUpdate) void follow();
    isUpdate = true;
  });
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
