/**
 * The first trip guide: a small panel that takes a new user from home to the first scan on the water, and ticks off by itself
 * what is done.
 */

import { closeApp } from "../app/close";
import { QDlg } from "../app/dialogs";
import { isUnsaved } from "../app/leave";
import { showMessage } from "../app/message";
import { hasAccess, testMode } from "../app/session";
import { mayFetchTilesAhead } from "../app/settings";
import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import { fetchMapsByHand, MapDL } from "../automap/offline-map";
import { onlyStored } from "../automap/offline-plan";
import { render } from "../base/dom";
import type { LatLon } from "../base/geo";
import { letRead } from "../base/glance";
import { attempt } from "../base/guard";
import { asRecord, readJson, writeJson } from "../base/store";
import { keepTogether } from "../base/unbroken";
import { Auto } from "../boat/auto";
import { isAway, isScanning } from "../boat/course";
import { Live } from "../boat/live";
import { measurementEnded } from "../live/news";
import { stopMeasuring } from "../live/recording";
import { menuOpen } from "../map/drawer";
import { QLMQV } from "../panel/boat-mode";
import { openBoatMode } from "../panel/panel";
import { texts } from "../texts";
import { addGuideButton } from "./guide-button";
import { LAST_STEP, row, type WizardAction, type WizardStatus, wizardStep } from "./wizard-steps";

const KEY = "qlm-wizard";
const REFRESH = 2500;
/** A started guide comes back after this many ms: the second step asks for a restart of the app. */
const RETURN = 6000;

interface WizardProgress {
  step?: number;
  done?: boolean;
}

let panel: HTMLElement | null = null;
const unknown = { online: false, maps: false };
/** The last known values of what takes a while to find out. */
let surroundings: Pick<WizardStatus, "online" | "maps"> = unknown;
let isAsking = false;
/** Keys of the recordings made since the page was opened. */
const recorded = new Set<string>();

export const FirstTripWizard = {
  k: KEY,
  _t: 0,

  st: (): WizardProgress => readJson(KEY, asRecord, {}),
  put: (progress: WizardProgress): boolean => writeJson(KEY, progress),
  step: (): number => Math.min(LAST_STEP, Math.max(1, Math.round(Number(FirstTripWizard.st().step)) || 1)),

  go(step: number): void {
    FirstTripWizard.put({ ...FirstTripWizard.st(), step });
    void FirstTripWizard.render();
  },

  finish(): void {
    FirstTripWizard.put({ ...FirstTripWizard.st(), done: true });
    FirstTripWizard.close();
  },

  close(): void {
    clearInterval(FirstTripWizard._t);
    panel?.remove();
    panel = null;
    surroundings = unknown;
  },

  row,

  async state(): Promise<WizardStatus> {
    const { fix } = Tablet;
    const [online, maps] = await Promise.all([MapDL.online(), fix !== null && hasMaps(fix)]);
    return { ...present(), online, maps };
  },

  /** Shows at once what is known, and again when the answers have come. */
  async render(): Promise<void> {
    paint();
    // On the boat's Wi-Fi the internet takes long to say no, and the later steps don't need it.
    if (!panel || isAsking || FirstTripWizard.step() !== 1) return;
    isAsking = true;
    const { online, maps } = await FirstTripWizard.state();
    isAsking = false;
    surroundings = { online, maps };
    paint();
  },

  open(step = 0): void {
    if (step) FirstTripWizard.put({ ...FirstTripWizard.st(), step });
    if (!panel) {
      panel = document.createElement("section");
      panel.id = "wiz";
      panel.className = "wiz";
      panel.tabIndex = -1;
      panel.ariaLabel = texts.settings.wizard.title;
      panel.addEventListener("click", press);
      document.body.append(panel);
      FirstTripWizard._t = window.setInterval(() => void FirstTripWizard.render(), REFRESH);
    }
    void FirstTripWizard.render();
  },
};

export function setUpWizard(): void {
  if (testMode() || !hasAccess()) return;
  measurementEnded.also(() => {
    if (Live.key) recorded.add(Live.key);
  });
  addGuideButton("wizBtn", "map-pinned", texts.settings.wizard.title, () => {
    menuOpen(false);
    FirstTripWizard.put({ ...FirstTripWizard.st(), done: false });
    FirstTripWizard.open(1);
    panel?.focus({ preventScroll: true });
  });
  setTimeout(comeBack, RETURN);
}

function comeBack(): void {
  if (FirstTripWizard.st().done || FirstTripWizard.step() <= 1) return;
  FirstTripWizard.open();
  if (panel) letRead(panel);
}

function paint(): void {
  if (!panel) return;
  const hadFocus = panel.querySelector(".wizbt")?.contains(document.activeElement);
  render(wizardStep(FirstTripWizard.step(), { ...present(), ...surroundings }), panel);
  keepTogether(panel);
  // A new step has other buttons, so the focused one may be gone.
  if (hadFocus && !panel.contains(document.activeElement)) panel.focus({ preventScroll: true });
}

/** What the app knows without a request. */
const present = () => ({
  gps: Tablet.fix !== null,
  run: MapDL.run,
  conn: Auto.connected,
  home: Boolean(Auto.st?.home) || Auto.homePt !== null,
  scan: isScanning() || app.scans.some(({ live, key }) => live || (key !== undefined && recorded.has(key))),
});

/** The tiles themselves count: the browser may have deleted what the record of them still names. */
async function hasMaps({ lat, lon }: LatLon): Promise<boolean> {
  const { ov } = await onlyStored(MapDL.st()).catch(() => ({ ov: undefined }));
  return (ov !== undefined || !mayFetchTilesAhead()) && MapDL.haveDetail(lat, lon);
}

const actions: Record<WizardAction, () => void> = {
  close: () => FirstTripWizard.close(),
  async dl() {
    const running = fetchMapsByHand();
    void FirstTripWizard.render();
    await running;
    void FirstTripWizard.render();
  },
  back: () => FirstTripWizard.go(FirstTripWizard.step() - 1),
  next: () => FirstTripWizard.go(Math.min(LAST_STEP, FirstTripWizard.step() + 1)),
  exit: () => void exit(),
  auto: () => attempt("autopilot", openAutopilot),
  fin: () => FirstTripWizard.finish(),
};

function press({ target }: MouseEvent): void {
  const button = (target as Element).closest<HTMLButtonElement>("[data-w]");
  if (button && !button.disabled) actions[button.dataset.w as WizardAction]();
}

/** Opens the boat mode, or its autopilot panel if the boat mode is open already. */
function openAutopilot(): void {
  if (QLMQV.open) QLMQV.side("#qPanel");
  else openBoatMode();
}

/** Closes the app once the recording is saved. If it can't be saved, a message says so and the app stays. */
async function exit(): Promise<void> {
  const words = texts.settings.wizard;
  // A boat on its way needs the app.
  if (isAway()) return void QDlg.alert(words.onMission);
  if (!(await QDlg.confirm(words.exitAsk, { ok: words.exitOk, icon: "power" }))) return;
  if (isAway()) return void QDlg.alert(words.onMission);
  try {
    // This also waits for a recording that has just ended and is being saved.
    await stopMeasuring();
  } catch (error) {
    console.warn("recording:", error);
    showMessage(texts.live.notSaved, { refusal: true });
    return;
  }
  if (isUnsaved()) return;
  FirstTripWizard.go(LAST_STEP);
  closeApp();
}
