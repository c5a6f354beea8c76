/** The settings of the recorded sonar: what is kept of them, and what each draws anew. */

import { app } from "../app/state";
import { byId, query, render } from "../base/dom";
import { readText, writeText } from "../base/store";
import { addFeature } from "../map/features";
import { option } from "../map/option-values";
import { compose } from "../map/overlays";
import { update3dBoat } from "../view3d/view";
import { drawFishDepthChart } from "./fish-chart";
import { settingsHead } from "./markup";
import { drawEcho } from "./panes";
import { setUpSmoothing } from "./smoothing";
import { type EchoChoiceId, type EchoSwitchId, echo, endZoom } from "./state";
import { EchoToneCurve, toneChanged } from "./tone";
import { renderEcho } from "./window";

export function setUpEchoControls(): void {
  addSettingsCard();
  fillPanes();

  // Registered first, so that the zoom has ended when the picture is built for the new choice.
  onInput("eRange", endZoom);
  setUpSmoothing();
  for (const id of ["eGain", "eNoise", "ePal", "eView", "eRange", "eSmT", "eSmV", "eSharp"] as const) {
    onInput(id, renderEcho);
  }
  for (const id of ["eHardLine", "eFish", "optSnag"] as const) onInput(id, drawEcho);
  onInput("eFishS", () => {
    renderEcho();
    compose();
    drawFishDepthChart();
  });
  keepChoice("eBeam", "qlm-beam");
  onInput("eBeam", () => {
    drawEcho();
    compose();
    update3dBoat();
  });
  for (const id of ["ePal2", "ePal3"] as const) {
    keepChoice(id, `qlm-${id}`);
    onInput(id, renderEcho);
  }
  setUpTone();

  const changed = () => {
    renderEcho();
    drawEcho();
  };
  addFeature({ id: "xEcho2", group: "radar", order: 40, changed });
  addFeature({ id: "xFlash", group: "radar", order: 50, changed });
  addFeature({ id: "xFishD", group: "radar", order: 60, shows: "fishDCard", changed: drawFishDepthChart });
}

const onInput = (id: EchoChoiceId | EchoSwitchId | "optSnag", run: () => void) =>
  byId(id).addEventListener("input", () => run());

/** First in the side column: the cards keep their order. */
function addSettingsCard(): void {
  const card = document.createElement("div");
  card.id = "sonarSetCard";
  card.className = "card adv";
  render(settingsHead(), card);
  card.append(query(".echoctl")!);
  query(".main > aside")!.prepend(card);
}

function fillPanes(): void {
  const colours = { echo: "ePal", echo2: "ePal2", echo3: "ePal3" } as const;
  for (const id of ["echo", "echo2", "echo3"] as const) {
    const cv = byId<HTMLCanvasElement>(id);
    const main = id === "echo";
    const pal = () => option(colours[id]);
    // The pane is always filled to its edges, so the browser needn't blend it with the page.
    const ctx = cv.getContext("2d", { alpha: false })!;
    echo.panes.push({ cv, ctx, main, near: main, pal, full: null, img: null });
  }
}

/** Restores and stores a choice. A stored one that isn't offered any more is ignored. */
function keepChoice(id: EchoChoiceId, key: string): void {
  const select = byId<HTMLSelectElement>(id);
  const stored = readText(key);
  if ([...select.options].some(({ value }) => value === stored)) select.value = stored!;
  select.addEventListener("change", () => writeText(key, select.value));
}

function setUpTone(): void {
  EchoToneCurve.load();
  showTone();
  const select = byId<HTMLSelectElement>("eTone");
  select.addEventListener("change", () => EchoToneCurve.set(select.value));
  toneChanged.also(() => {
    showTone();
    if (app.grid) renderEcho();
  });
}

/** Marks the choice in the settings, and on the buttons of the boat mode. */
function showTone(): void {
  byId<HTMLSelectElement>("eTone").value = EchoToneCurve.m;
  for (const button of document.querySelectorAll<HTMLElement>("#qTone [data-k]")) {
    button.classList.toggle("on", button.dataset.k === EchoToneCurve.m);
  }
}
