/**
 * Legibility in the sun: while the light theme is on, text that is too pale for its light background is darkened. The styles have
 * dark enough colours; this corrects those that scripts set for the dark theme.
 */

/** Pictures and what lies over them keep their colours. */
const KEPT =
  "canvas, .apctl, .zoomctl, .mapnorth, .apst, .v3info, .lvwrap, #qEcho, #qMap, .boatctl, .qround, .modes, [data-tog]";
/** The light theme's page background. */
const PAGE = [233, 237, 241];
/** Darker backgrounds are left alone. */
const LIGHT_BACKGROUND = 0.45;
const LOW_CONTRAST = 3.2;
const GOOD_CONTRAST = 4.5;
/** Elements that are added within this many ms are corrected together. */
const BATCH_MS = 120;

let on = false;
let watching = false;

export const SunContrast = {
  set(wanted: boolean): void {
    on = wanted;
    if (!on) {
      SunContrast.undo();
      return;
    }
    SunContrast.fix(document.body);
    if (!watching) watch();
    watching = true;
  },

  fix(element: unknown): void {
    if (!on || !(element instanceof Element)) return;
    correct(element);
    for (const inner of element.querySelectorAll("*")) correct(inner);
  },

  undo(): void {
    for (const element of document.querySelectorAll<HTMLElement>("[data-lf]")) {
      element.style.removeProperty("color");
      if (element.dataset.lf !== "-") element.style.color = element.dataset.lf!;
      delete element.dataset.lf;
    }
  },
};

function watch(): void {
  let added: Element[] = [];
  const fixAdded = () => {
    const batch = added;
    added = [];
    for (const element of batch) if (element.isConnected) SunContrast.fix(element);
  };
  new MutationObserver((changes) => {
    if (!on) return;
    for (const { addedNodes } of changes) {
      for (const node of addedNodes) {
        if (!(node instanceof Element)) continue;
        if (!added.length) setTimeout(fixAdded, BATCH_MS);
        added.push(node);
      }
    }
  }).observe(document.body, { childList: true, subtree: true });
}

function correct(element: Element): void {
  if (!(element instanceof HTMLElement || element instanceof SVGElement) || element.closest(KEPT)) return;
  const background = backgroundOf(element);
  if (!background) return;
  const behind = luminance(background);
  if (behind < LIGHT_BACKGROUND) return;
  const colour = numbers(getComputedStyle(element).color).slice(0, 3);
  const contrast = (share: number) =>
    (behind + 0.05) / (luminance(colour.map((channel) => Math.round(channel * share))) + 0.05);
  if (colour.length < 3 || contrast(1) >= LOW_CONTRAST) return;

  let share = 1;
  while (share > 0.05 && contrast(share) < GOOD_CONTRAST) share -= 0.07;
  element.dataset.lf ??= element.style.color || "-";
  const darker = colour.map((channel) => Math.round(channel * share));
  element.style.setProperty("color", `rgb(${darker.join(", ")})`, "important");
}

/** The colour behind an element; null over a picture, where it can't be told. */
function backgroundOf(element: Element): number[] | null {
  for (let at: Element | null = element; at; at = at.parentElement) {
    const { backgroundImage, backgroundColor } = getComputedStyle(at);
    if (backgroundImage && backgroundImage !== "none") return null;
    const colour = numbers(backgroundColor);
    if (colour.length >= 3 && (colour[3] ?? 1) > 0.5) return colour;
  }
  return PAGE;
}

const numbers = (colour: string) => (colour.match(/[\d.]+/g) ?? []).map(Number);

/** Relative luminance, as the accessibility guidelines define it. */
function luminance(colour: number[]): number {
  const [red, green, blue] = colour.map((channel) => {
    const share = channel / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
