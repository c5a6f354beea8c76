/**
 * The text size that is chosen in the tablet's settings. The browser enlarges the page's text, but not the text on canvases: that
 * is multiplied by this factor.
 */

/** Larger figures would hide the map that they belong to. */
const MOST = 1.6;
/** The probe is as wide as so many lines of text in this font size. */
const FONT = 13;
const LINES = 10;

let size = 0;

/** 1 is the usual size. */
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

/** Enlarges the font of a canvas by the text size. */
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
