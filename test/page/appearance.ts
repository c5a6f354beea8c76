/** Tells whether the page looks different, or has stored something else, since it was remembered. */

import { isField, textOf } from "./controls";

/** Messages come by a press, but go by themselves: only a new one tells anything. */
const MESSAGES = "[role=alert], [role=status]";

let own: Element | undefined;
let before: string[] = [];
let told: string[] = [];

/** Remembers how the page looks. This control is going to be worked and doesn't count: its own thumb always moves. */
export function remember(control?: Element): void {
  if (control !== own) markup = "";
  own = control;
  before = appearance();
  told = messages();
}

/** Waits until the page looks different; false when it doesn't within this time. */
export async function changes(patience: number): Promise<boolean> {
  for (const end = performance.now() + patience; !differs(); await pause(10)) {
    if (performance.now() > end) return false;
  }
  return true;
}

/** Waits until the page looks the same for a moment; false when it doesn't in time. */
export async function rests(moment: number, patience: number): Promise<boolean> {
  for (const end = performance.now() + patience; performance.now() < end; ) {
    remember();
    await pause(moment);
    if (!differs()) return true;
  }
  return false;
}

/** Waits for this time, and until what was due by then has been drawn. */
export const pause = (time: number) =>
  new Promise((resolve) => setTimeout(() => requestAnimationFrame(() => setTimeout(resolve)), time));

const differs = () =>
  appearance().some((part, i) => part !== before[i]) || messages().some((message) => !told.includes(message));

const messages = () => [...document.querySelectorAll(MESSAGES)].map(textOf).filter(Boolean);

let copied = "";
navigator.clipboard.writeText = async (text) => {
  copied = text;
};

/** All that a user could notice, without the row of the control that is being worked. */
function appearance(): string[] {
  forget(mutations.takeRecords());
  markup ||= readMarkup();
  const fields = [...document.querySelectorAll<HTMLInputElement>("input, select, textarea")];
  const canvases = [...document.querySelectorAll("canvas")].filter((canvas) => canvas.checkVisibility());
  const rest = [
    fields.filter((field) => field !== own).map(({ value, checked }) => [value, checked]),
    canvases.map(pixelsOf),
    [...document.querySelectorAll("*")]
      .filter(({ scrollTop }) => scrollTop)
      .map(({ scrollTop }) => scrollTop),
    { ...localStorage },
    { ...sessionStorage },
    copied,
  ];
  return [markup, JSON.stringify(rest)];
}

function readMarkup(): string {
  const row = own && isField(own) ? (own.closest("label") ?? own) : null;
  let text = document.documentElement.outerHTML;
  for (const part of [row, ...document.querySelectorAll(MESSAGES)]) {
    if (part) text = text.replace(part.outerHTML, "");
  }
  return text;
}

/** Cache of what was seen last, until it changes: reading everything again and again would be most of a hand's work. */
const pictures = new WeakMap<HTMLCanvasElement, number>();
let markup = "";

const mutations = new MutationObserver(forget);
mutations.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });

function forget(records: MutationRecord[]): void {
  if (records.length) markup = "";
  // A new width or height empties a canvas.
  for (const { target } of records) if (target instanceof HTMLCanvasElement) pictures.delete(target);
}

for (const [context, ways] of [
  [CanvasRenderingContext2D, /^(clearRect|drawImage|fill|fillRect|fillText|putImageData|reset|stroke.*)$/],
  [WebGL2RenderingContext, /^(clear|draw(Arrays|Elements).*)$/],
] as const) {
  const paper = context.prototype as unknown as Record<string, (...details: unknown[]) => unknown>;
  for (const way of Object.keys(paper).filter((name) => ways.test(name) && name !== "strokeStyle")) {
    const draw = paper[way];
    paper[way] = function (this: RenderingContext, ...details) {
      pictures.delete(this.canvas as HTMLCanvasElement);
      return draw.apply(this, details);
    };
  }
}

const pens = new Map<HTMLCanvasElement, CanvasRenderingContext2D>();

/** The pixels of a canvas in one number. A quarter of its size still has a part of every pixel, and is read at once. */
function pixelsOf(canvas: HTMLCanvasElement): number {
  const known = pictures.get(canvas);
  if (known !== undefined) return known;
  const width = canvas.width >> 2;
  const height = canvas.height >> 2;
  if (!width || !height) return 0;
  const pen =
    pens.get(canvas) ?? document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;
  pens.set(canvas, pen);
  if (pen.canvas.width !== width) pen.canvas.width = width;
  if (pen.canvas.height !== height) pen.canvas.height = height;
  pen.globalCompositeOperation = "copy";
  pen.imageSmoothingQuality = "medium";
  pen.drawImage(canvas, 0, 0, width, height);
  let sum = 0;
  for (const pixel of new Uint32Array(pen.getImageData(0, 0, width, height).data.buffer)) {
    sum = (Math.imul(sum, 31) + pixel) | 0;
  }
  pictures.set(canvas, sum);
  return sum;
}
