/**
 * The text size that is chosen in the tablet's settings. The browser lets the page's words grow, but not what is drawn on
 * canvases: that grows by this.
 */

/** Larger figures would hide the map that they belong to. */
const MOST = 1.6;
/** The probe: text of this size, and so many of its lines. */
const FONT = 13;
const LINES = 10;

let size = 0;

/** 1 is the usual one. */
export function textSize(): number {
  size ||= measured();
  return size;
}

function measured(): number {
  const probe = document.createElement("i");
  probe.style.cssText = `position: absolute; visibility: hidden; width: ${LINES}lh; font: ${FONT}px / 1 sans-serif`;
  document.body.append(probe);
  const width = probe.offsetWidth;
  probe.remove();
  return Math.min(MOST, Math.max(1, width / LINES / FONT));
}

const fonts = new Map<string, string>();

/** A canvas font for words that are read at the water. */
export function grownFont(font: string): string {
  if (textSize() === 1) return font;
  let grown = fonts.get(font);
  if (!grown) {
    grown = font.replace(/[\d.]+(?=px)/, (pixels) =>
      String(Math.round(Number(pixels) * textSize() * 10) / 10),
    );
    fonts.set(font, grown);
  }
  return grown;
}
