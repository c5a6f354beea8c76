/** The live survey's panel: what the boat measures now, and the buttons that open it and end the measurement. */

import { showAccessNotice } from "../app/access";
import { pageDrawing } from "../app/page-drawing";
import { hasAccess } from "../app/session";
import { byId, setText } from "../base/dom";
import { readText, writeText } from "../base/store";
import { figure, U, unitsChanged } from "../base/units";
import { Auto } from "../boat/auto";
import { isScanning } from "../boat/course";
import { Live } from "../boat/live";
import { stopBoat } from "../boat/stop";
import { noteNews, showDepthGauge } from "./depth-gauge";
import { measurementBegins, measurementEnded } from "./news";
import { startMeasuring, stopMeasuring } from "./recording";

const CLOSED = "qlm-lvclosed";
/** Figures that change faster can't be read, in ms. */
const PAUSE = 100;
/** The button that ends a survey appears where the one that begins it was: a press within so many ms is a double tap. */
const JUST_BEGUN = 700;

const LivePanelToggle = {
  /** The angler has closed the panel: it stays closed, also in later measurements. */
  closed: (): boolean => readText(CLOSED) === "1",

  set(closed: boolean): void {
    writeText(CLOSED, closed ? "1" : "");
    LivePanelToggle.mark();
  },

  /** Shows or hides the panel, and says so on its button. */
  mark(): void {
    const shown = Live.on && !LivePanelToggle.closed();
    byId("livePanel").hidden = !shown;
    // It stays when the panel is closed. A preview has nothing to save, and goes on while the boat is connected.
    byId("liveStop").hidden = !Live.recording;
    byId("hdrLive").classList.toggle("on", shown);
    byId("hdrLive").ariaPressed = String(shown);
  },
};

let timer = 0;
let begun = Number.NEGATIVE_INFINITY;

export function setUpLivePanel(): void {
  unitsChanged.also(showFigures);
  measurementBegins.also(() => {
    LivePanelToggle.mark();
    byId("lvHint").hidden = Boolean(window.AndroidLive) || Live.sim || "QLM_LIVEDBG" in window;
    showFigures();
  });
  measurementEnded.also(() => {
    LivePanelToggle.mark();
    showDepthGauge();
  });
  byId("hdrLive").addEventListener("click", toggle);
  byId("liveX").addEventListener("click", () => LivePanelToggle.set(true));
  byId("liveStop").addEventListener("click", ({ detail, timeStamp }) => {
    if (Auto.connected && isScanning()) stopBoat();
    else if (!detail || timeStamp - begun > JUST_BEGUN) void stopMeasuring();
  });
}

/** Shows the latest figures in a moment. */
export function renderLivePanel(): void {
  if (timer) return;
  timer = window.setTimeout(() => requestAnimationFrame(showFigures), PAUSE);
  noteNews();
}

function toggle({ timeStamp }: Event): void {
  if (!hasAccess()) {
    showAccessNotice();
    return;
  }
  LivePanelToggle.set(Live.on && !byId("livePanel").hidden);
  if (Live.on) return;
  begun = timeStamp;
  startMeasuring(false);
}

export function showFigures(): void {
  timer = 0;
  showOnPage();
  showDepthGauge();
}

const showOnPage = pageDrawing("live: figures", () => {
  const { last, rows } = Live;
  const show = (id: string, value = Number.NaN, text: (value: number) => string) =>
    setText(byId(id), Number.isFinite(value) ? text(value) : "—");
  show("lvDepth", last?.d, (depth) => U.d(depth, 2));
  show("lvTemp", last?.temp, (degrees) => U.t(degrees, 1));
  show("lvSpd", last?.spd, (speed) => `${figure(speed, 1)} km/h`);
  setText(byId("lvPts"), String(rows.length));
  setText(byId("lvFix"), last?.fix ? `${last.sats ?? "?"} sat` : "…");
  setText(byId("lvBeam"), `${Auto.beam}°`);
});
