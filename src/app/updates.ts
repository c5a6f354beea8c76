/**
 * New versions: the native shell downloads them, in a browser the offline worker does. The app tells of them and reloads
 * into them.
 */

import { sleep } from "../base/breathe";
import "./updates.css";
import { copyText } from "../base/clipboard";
import { steadyNow } from "../base/clock";
import { html, query, render } from "../base/dom";
import { letRead } from "../base/glance";
import { attempt } from "../base/guard";
import { readText, writeText } from "../base/store";
import { texts } from "../texts";
import { QDlg } from "./dialogs";
import { leave, mayReload } from "./leave";
import { packageAddress, packageOffered } from "./package";
import { operatorSite } from "./settings";
import { toast } from "./toast";

const FIRST = 4000;
const EVERY = 20_000;
/** The app itself asks for a check at most once in this many ms. */
const CHECK_PAUSE = 60_000;
const PURGE_LIMIT = 1000;
const RELOAD_LIMIT = 8000;
const TOAST = 9000;

const shell = () => window.AndroidShell;
const notice = (text: string) => toast(text, TOAST);

/** The app is about to be loaded again. */
let refreshing = false;

export const AppUpdate = {
  /** The version announced last. */
  ver: "",
  /** The user chose later. */
  mini: false,
  el: null as HTMLElement | null,
  st: "",
  toasted: false,
  tChk: Number.NEGATIVE_INFINITY,
  _apkT: false,

  line(state: string): string {
    const { lines } = texts.app.updates;
    return Object.hasOwn(lines, state) ? lines[state as keyof typeof lines] : "";
  },

  /** Above the version in the drawer, and at the end of the boat-mode settings. */
  paint(text: string, warn: boolean): void {
    const version = document.getElementById("drwVer");
    const settings = document.getElementById("qSettings");
    paintLine(version?.parentElement, text, warn, version);
    paintLine(settings, text, warn, null);
  },

  /** A package that can't take the sign-in is outdated, whatever its number. */
  oldApk(): boolean {
    if (!shell() || typeof shell()?.setToken === "function") return false;
    void packageOffered().then((offered) => offered && tellOfPackage());
    return true;
  },

  async apkGo(): Promise<void> {
    const words = texts.app.updates;
    if (!(await QDlg.confirm(words.packageSteps, { title: words.apkTitle, ok: words.apkOk }))) return;
    const address = packageAddress();
    const opened = attempt("shell: open the package", () => {
      if (!shell()?.openUrl) return false;
      shell()?.openUrl?.(address);
      return true;
    });
    if (opened) return;
    const site = operatorSite().replace(/^https?:\/\//, "");
    notice((await copyText(address)) ? words.copied : `${words.openInBrowser} ${site}qlm-rize-dur/appka`);
  },

  poll(): void {
    if (!shell()?.updateReady) return;
    attempt("updates", () => {
      AppUpdate.oldApk();
      const ready = shell()?.updateReady?.() || "";
      if (ready && ready !== AppUpdate.ver) {
        AppUpdate.ver = ready;
        AppUpdate.offer();
      }
      const [state, count] = (shell()?.updateStatus?.() ?? `${AppUpdate.st}|`).split("|");
      AppUpdate.st = state;
      const stuck = state === "offline" || state === "failed";
      AppUpdate.paint(AppUpdate.line(ready ? "ready" : state), stuck);
      const tries = Number.parseFloat(count ?? "");
      if (state === "offline" && !AppUpdate.toasted && (tries < 0 || tries >= 6)) {
        AppUpdate.toasted = true;
        notice(texts.app.updates.noInternet);
      }
      if (stuck && steadyNow() - AppUpdate.tChk > CHECK_PAUSE) {
        AppUpdate.tChk = steadyNow();
        shell()?.checkUpdate?.();
      }
    });
  },

  /** Another version is ready, also for a user who has put off the last one. */
  offer(): void {
    AppUpdate.mini = false;
    AppUpdate.show();
    letRead(AppUpdate.el!);
  },

  show(): void {
    AppUpdate.el ??= Object.assign(document.createElement("div"), { id: "webUpd" });
    const { el, mini } = AppUpdate;
    const rail = mini ? query(".frail") : null;
    if (rail) rail.prepend(el);
    else document.body.append(el);
    const later = () => {
      AppUpdate.mini = true;
      AppUpdate.show();
    };
    render(
      html`
        <b id="wuT" ?hidden=${mini}>${texts.app.updates.versionReady}</b>
        <span>
          <button id="wuGo" class="pri" type="button" ?disabled=${refreshing} @click=${AppUpdate.go}>
            ${refreshLabel()}
          </button>
          <button id="wuLater" type="button" ?hidden=${mini} @click=${later}>${texts.app.updates.later}</button>
        </span>
      `,
      el,
    );
  },

  async go(): Promise<void> {
    refreshing = true;
    AppUpdate.show();
    if (!(await mayReload())) {
      endRefresh();
      return;
    }
    if (!shell()) {
      // Without an offline worker, a reload without a connection would lose the page.
      if (navigator.serviceWorker?.controller || (await answers())) {
        await leave(() => location.reload());
        // The browser asks when something would be lost, and the angler may have chosen to stay.
        setTimeout(endRefresh, RELOAD_LIMIT);
      } else refreshFailed(texts.app.updates.noInternet);
      return;
    }
    await Promise.race([purge(), sleep(PURGE_LIMIT)]);
    await leave(() => {
      if (attempt("shell: reload", () => shell()?.reloadNow?.())) setTimeout(refreshFailed, RELOAD_LIMIT);
      else refreshFailed();
    });
  },
};

/** A newer package than this shell: a box in the drawer, and a notice once a day. */
function tellOfPackage(): void {
  const words = texts.app.updates;
  const version = document.getElementById("drwVer");
  if (version && !document.getElementById("apkOld")) {
    const box = document.createElement("div");
    box.id = "apkOld";
    render(
      html`<b>${words.oldTitle}</b>
        <button class="pri" type="button" @click=${AppUpdate.apkGo}>${words.oldGet}</button>`,
      box,
    );
    version.before(box);
  }
  const today = new Date().toISOString().slice(0, 10);
  if (!AppUpdate._apkT && readText("qlm-apkold") !== today) {
    AppUpdate._apkT = true;
    writeText("qlm-apkold", today);
    notice(words.oldToast);
  }
}

function refreshLabel(): string {
  if (refreshing) return texts.app.updates.refreshing;
  return AppUpdate.mini ? texts.app.updates.refreshNew : texts.app.updates.refresh;
}

function endRefresh(): void {
  refreshing = false;
  AppUpdate.show();
}

function refreshFailed(reason = texts.app.updates.failed): void {
  endRefresh();
  notice(reason);
}

const answers = () =>
  fetch(location.href, { method: "HEAD", cache: "no-store" }).then(
    ({ ok }) => ok,
    () => false,
  );

/** Deletes the stored pages, but not the stored maps: these may be needed where there is no internet. */
async function purge(): Promise<void> {
  try {
    const workers = (await navigator.serviceWorker?.getRegistrations()) ?? [];
    await Promise.all(workers.map((worker) => worker.unregister()));
    const pages = (await caches.keys()).filter((name) => name.startsWith("qlm-app"));
    await Promise.all(pages.map((name) => caches.delete(name)));
  } catch (error) {
    console.warn("refresh:", error);
  }
}

function paintLine(
  box: HTMLElement | null | undefined,
  text: string,
  warn: boolean,
  before: Element | null,
): void {
  if (!box) return;
  const line =
    box.querySelector<HTMLElement>(":scope > .updSt") ??
    Object.assign(document.createElement("p"), { className: "qs-ver updSt" });
  if (!line.parentElement) box.insertBefore(line, before);
  line.textContent = text;
  line.classList.toggle("warn", warn);
}

export function setUpUpdates(): void {
  setTimeout(AppUpdate.poll, FIRST);
  setInterval(AppUpdate.poll, EVERY);
}
