/** Opens the 3-D view over the map. The renderer is loaded then, and kept for the next time. */

import { part } from "../app/parts";
import { app } from "../app/state";
import { breathe } from "../base/breathe";
import { byId, setText } from "../base/dom";
import { searchEnded } from "../echo/findings";
import { addFeature } from "../map/features";
import { legendDrawn } from "../map/legend";
import { closeMapPopup } from "../map/popups";
import { mapComesIntoSight } from "../map/show-point";
import { messageOf } from "../scan/messages";
import { texts } from "../texts";
import type { BottomView } from "./bottom-view";
import { showInfo } from "./info";

/** Null until it is first opened. */
let view: BottomView | null = null;
let loading: Promise<BottomView> | null = null;

export const bottomView = () => view;

export function setUpView3d(): void {
  legendDrawn.also(build3dScene);
  byId("optFish").addEventListener("input", build3dScene);
  searchEnded.also(build3dScene);
  mapComesIntoSight.also(() => {
    if (app.view3dOpen) void toggle3d();
  });
  addFeature({ id: "xFly", group: "box", order: 40, shows: "o3Fly" });
  addFeature({ id: "xClip", group: "box", order: 50, shows: "o3ClipRow", changed: () => view?.buildCut() });

  byId("b3d").addEventListener("click", () => {
    void toggle3d();
    if (app.view3dOpen) comeIntoSight();
  });
  byId("o3Ex").addEventListener("input", ({ currentTarget }) => {
    setText(byId("o3Exv"), `${(currentTarget as HTMLInputElement).value}×`);
    build3dScene();
  });
  for (const id of ["o3Water", "o3Mark"]) byId(id).addEventListener("change", () => build3dScene());
  byId("o3Follow").addEventListener("change", () => update3dBoat());
  byId("o3Reset").addEventListener("click", () => view?.resetCamera());
  for (const id of ["o3ClipAx", "o3Clip"]) byId(id).addEventListener("input", () => view?.buildCut());
  new ResizeObserver(() => app.view3dOpen && view?.stage.resize()).observe(byId("v3d"));
  document.addEventListener("fullscreenchange", () => {
    // Full screen may begin after the view has opened, which hides the map's button for leaving it.
    if (app.view3dOpen && document.fullscreenElement) void document.exitFullscreen();
  });
}

/** Draws the scene again while it is open. */
function build3dScene(): void {
  if (app.view3dOpen) view?.build();
}

/** Moves its boat to the replay's cursor. */
export function update3dBoat(): void {
  if (app.view3dOpen) view?.buildBoat();
}

export async function toggle3d(): Promise<void> {
  app.view3dOpen = !app.view3dOpen;
  const open = app.view3dOpen;
  const button = byId("b3d");
  button.classList.toggle("on", open);
  button.ariaPressed = String(open);
  byId("v3d").hidden = !open;
  byId("zoomctl").hidden = open;
  if (!open) {
    view?.stage.show(false);
    return;
  }
  // The 3-D view covers the tapped point.
  closeMapPopup();
  try {
    if (!view) showInfo(texts.view3d.loading);
    const opened = await loadView();
    showInfo("");
    const { stage } = opened;
    const build = () => {
      opened.build();
      opened.resetCamera();
    };
    // The first drawing takes long. It is done in steps, because a boat may have to stop meanwhile.
    for (const step of [build, () => stage.compile(), () => stage.render(), () => stage.show(true)]) {
      await breathe();
      // The angler may have closed the view meanwhile.
      if (!app.view3dOpen) return;
      step();
    }
  } catch (error) {
    console.warn("3-D view:", error);
    showInfo(messageOf(error));
  }
}

/** On a phone the button can be tapped while the view itself is out of sight. */
function comeIntoSight(): void {
  const box = byId("v3d");
  const { top, bottom } = box.getBoundingClientRect();
  if (top < 0 || bottom > window.innerHeight) box.scrollIntoView({ behavior: "smooth", block: "center" });
}

async function loadView(): Promise<BottomView> {
  if (view) return view;
  loading ??= part(() => import("./bottom-view")).then(({ BottomView }) => new BottomView(byId("v3d")));
  try {
    view = await loading;
    return view;
  } finally {
    loading = null;
  }
}
