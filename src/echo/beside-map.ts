/** The recorded sonar beside the map: the splitter between the two, and pictures as large as the panes. */

import { pageRearranged } from "../app/layout";
import { query } from "../base/dom";
import { attempt } from "../base/guard";
import { readText, writeText } from "../base/store";
import { clamp } from "../map/view";
import { drawEcho } from "./panes";
import { echo } from "./state";
import { renderEcho } from "./window";

/** Share of the width that the map has. */
const LEAST_SHARE = 0.2;
const HALF = 0.5;
/** A pane that is being resized gets its new picture when it has rested for so long, in ms. */
const SETTLE = 60;
/** A pane's picture is built when the pane is this near to the visible part of the page. */
const NEAR = "400px";

export function setUpBesideMap(): void {
  followPanes();
  setUpSplitter();
}

/** Builds the pictures anew when a pane is resized, shown or scrolled into sight. */
function followPanes(): void {
  let settled = 0;
  const buildSoon = () => {
    clearTimeout(settled);
    settled = window.setTimeout(renderEcho, SETTLE);
  };
  const sizes = new ResizeObserver(() => {
    drawEcho();
    buildSoon();
  });
  const sight = new IntersectionObserver(
    (changes) => {
      for (const { target, isIntersecting } of changes) {
        const pane = echo.panes.find(({ cv }) => cv === target);
        if (pane) pane.near = isIntersecting;
        if (isIntersecting && !pane?.main) {
          // An empty canvas is black.
          drawEcho();
          buildSoon();
        }
      }
    },
    { rootMargin: NEAR },
  );
  for (const { cv } of echo.panes) {
    sizes.observe(cv);
    sight.observe(cv);
  }
}

function setUpSplitter(): void {
  const bar = query(".echosplit")!;
  let share = setSplit(Number(readText("qlm-split")) || HALF);
  let settled = 0;
  bar.addEventListener("pointerdown", ({ pointerId }) => {
    attempt("pointer capture", () => bar.setPointerCapture(pointerId));
    bar.classList.add("on");
  });
  bar.addEventListener("pointermove", ({ clientX }) => {
    if (!bar.classList.contains("on")) return;
    const { left, width } = query(".main")!.getBoundingClientRect();
    share = setSplit((clientX - left) / width);
    clearTimeout(settled);
    settled = window.setTimeout(pageRearranged, SETTLE);
  });
  const release = () => {
    if (!bar.classList.contains("on")) return;
    bar.classList.remove("on");
    clearTimeout(settled);
    pageRearranged();
    writeText("qlm-split", String(share));
  };
  bar.addEventListener("pointerup", release);
  bar.addEventListener("pointercancel", release);
}

/** Gives the map this share of the width, and returns what it got. */
function setSplit(share: number): number {
  const map = clamp(share, LEAST_SHARE, 1 - LEAST_SHARE);
  const { style } = query(".main")!;
  style.setProperty("--map", `${map}fr`);
  style.setProperty("--sonar", `${1 - map}fr`);
  return map;
}
