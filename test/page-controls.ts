/** What a page tells of its controls. `readControls` runs in the browser, so it can use nothing from outside itself. */

export type Kind = "button" | "switch" | "select" | "slider" | "field" | "canvas";

export interface Control {
  /** Its id, or else its kind, name and position: the same at the next start of the page. */
  key: string;
  kind: Kind;
  /** As a screen reader says it. */
  name: string;
  /** The control was worked last: a button that says "Copied" now isn't a new one. */
  worked: boolean;
}

/** Where a hand finds a control, and what it finds there. */
export interface Hold {
  /** Its middle. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** The control slides in with its menu: nobody can aim at it yet. */
  moving: boolean;
  /** Of a slider, select or field. */
  value: string;
  /** Where a slider stands on its way from 0 to 1, or the number of a select's choice. */
  at: number;
  /** The next press undoes this one. */
  toggles: boolean;
  /** Another choice of its group, while this one is chosen and a press changes nothing. */
  rival: string | null;
}

/** Why a control can't be pressed; `gone` when it isn't shown at all. */
export interface Missed {
  reason: string;
  gone?: boolean;
}

export type PageControls = ReturnType<typeof readControls>;

export function readControls() {
  const CONTROLS = "button, a[href], summary, input, select, textarea, canvas, [role=button], [role=switch]";
  type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

  const isField = (element: Element): element is Field => element.matches("input, select, textarea");
  const labelOf = (element: Element) => (isField(element) ? element.labels?.[0] : null);
  const textOf = (element: Element | null | undefined) => {
    const copy = element?.cloneNode(true) as Element | undefined;
    for (const inner of copy?.querySelectorAll("input, select, textarea, output") ?? []) inner.remove();
    return copy?.textContent?.replace(/\s+/g, " ").trim() ?? "";
  };

  function nameOf(element: Element): string {
    const named = element.getAttribute("aria-labelledby")?.split(/\s+/) ?? [];
    return (
      named.map((id) => textOf(document.getElementById(id))).join(" ") ||
      element.ariaLabel ||
      textOf(labelOf(element)) ||
      (isField(element) ? "" : textOf(element)) ||
      element.getAttribute("title") ||
      element.getAttribute("placeholder") ||
      ""
    );
  }

  function kindOf(element: Element): Kind {
    if (element instanceof HTMLCanvasElement) return "canvas";
    if (element instanceof HTMLSelectElement) return "select";
    if (element instanceof HTMLTextAreaElement) return "field";
    if (!(element instanceof HTMLInputElement)) return "button";
    if (element.type === "range") return "slider";
    if (element.type === "checkbox") return "switch";
    return ["radio", "file", "button", "submit"].includes(element.type) ? "button" : "field";
  }

  function placeOf(element: Element): string {
    for (let at = element.parentElement; at; at = at.parentElement) {
      const name = at.id ? `#${at.id}` : at.ariaLabel || textOf(at.querySelector(":scope > :is(h1, h2, h3)"));
      if (name) return name;
    }
    return "the page";
  }

  /** Without the count or state that may follow the name: they change. */
  function firstText(element: Element): string {
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const text = texts.currentNode.textContent?.trim();
      if (text) return text;
    }
    return "";
  }

  function keyOf(element: Element): string {
    if (element.id) return `#${element.id}`;
    const name =
      isField(element) || element.ariaLabel ? nameOf(element) : firstText(element) || nameOf(element);
    return `${kindOf(element)} "${name}" in ${placeOf(element)}`;
  }

  const shown = (selector = CONTROLS) =>
    [...document.querySelectorAll<HTMLElement>(selector)].filter(
      (element) =>
        element.checkVisibility({ visibilityProperty: true }) &&
        !element.matches(":disabled, [inert], [inert] *") &&
        getComputedStyle(element).pointerEvents !== "none",
    );
  const find = (key: string) =>
    shown(key.startsWith("#") ? key : CONTROLS).find((element) => keyOf(element) === key);

  function positionOf(element: Element): number {
    if (element instanceof HTMLSelectElement) return element.selectedIndex;
    if (!(element instanceof HTMLInputElement) || element.type !== "range") return 0;
    const min = Number(element.min);
    return (element.valueAsNumber - min) / (Number(element.max || 100) - min);
  }

  /** The other choices of a group of which one is chosen. */
  const othersOf = (element: Element) =>
    element.ariaPressed
      ? [...element.parentElement!.querySelectorAll("[aria-pressed]")].filter(
          (other) => other !== element && other.checkVisibility(),
        )
      : [];

  /** Cache of what was seen last, until it changes: reading everything again and again would be most of a hand's work. */
  const pictures = new WeakMap<HTMLCanvasElement, number>();
  let markup = "";

  const changes = new MutationObserver(forget);
  changes.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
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

  /** Layers over the page, which may cover what lies behind them. */
  const LAYERS =
    ".fwin, .menu, #mpop, #v3d, #qv, .qside, #drawer, dialog, .qdlg, .qhome, #navod, #sessDlg, #apGo, .newsdlg, .tour-tip, .wiz, .hintb, #webUpd, .lgpage, .vco, .vnov, .vcd, #notices";
  /** The page scrolls under these. */
  const BARS = ".frail, #hdrAuto, #liveStop";
  /** Half the width of a finger's tip. */
  const TIP = 21;

  /** All that lies over a control where a finger would touch it; null when a part of it isn't on the screen. */
  function coversOf(target: Element): Element[] | null {
    const { left, top, width, height } = target.getBoundingClientRect();
    const reachX = Math.min(TIP, width / 2 - 1);
    const reachY = Math.min(TIP, height / 2 - 1);
    const covers: Element[] = [];
    for (const [dx, dy] of [
      [0, 0],
      [-reachX, 0],
      [reachX, 0],
      [0, -reachY],
      [0, reachY],
    ]) {
      const hits = document.elementsFromPoint(left + width / 2 + dx, top + height / 2 + dy);
      const own = hits.findIndex((hit) => target.contains(hit));
      if (own < 0) return null;
      covers.push(...hits.slice(0, own));
    }
    return covers;
  }

  /** Looks at a control that the user has scrolled to; what can't be scrolled by hand stays where it is. */
  function inSight<T>(target: Element, look: () => T): T | null {
    const parts: [part: Element, left: number, top: number][] = [];
    for (let part = target.parentElement; part; part = part.parentElement)
      parts.push([part, part.scrollLeft, part.scrollTop]);
    target.scrollIntoView({ block: "center", inline: "center", behavior: "instant" });
    const isCut = parts.some(
      ([part, left, top]) =>
        part !== document.documentElement &&
        getComputedStyle(part).overflow === "hidden" &&
        (part.scrollLeft !== left || part.scrollTop !== top),
    );
    const seen = isCut ? null : look();
    for (const [part, left, top] of parts) part.scrollTo({ left, top, behavior: "instant" });
    return seen;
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

  let copied = "";
  navigator.clipboard.writeText = async (text) => {
    copied = text;
  };

  /** All that a user could notice, without the row of the control that is being worked: its own thumb always moves. */
  function appearance(): string[] {
    forget(changes.takeRecords());
    if (!markup) {
      markup = document.documentElement.outerHTML;
      const row = own && isField(own) ? (own.closest("label") ?? own) : null;
      for (const part of [row, ...document.querySelectorAll(MESSAGES)]) {
        if (part) markup = markup.replace(part.outerHTML, "");
      }
    }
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

  /** The styles that a focus ring can be made of. */
  function styleOf(element: Element): string {
    return [element, labelOf(element), element.parentElement]
      .flatMap((part) =>
        part ? [null, "::before", "::after"].map((inner) => getComputedStyle(part, inner)) : [],
      )
      .map((style) => [style.outline, style.boxShadow, style.border, style.background, style.color])
      .join();
  }

  /** Messages come by a press, but go by themselves: only a new one tells anything. */
  const MESSAGES = "[role=alert], [role=status]";
  const messages = () => [...document.querySelectorAll(MESSAGES)].map(textOf).filter(Boolean);

  let worked: Element | undefined;
  let own: Element | undefined;
  let before: string[] = [];
  let told: string[] = [];

  /** This control is going to be worked and doesn't count. */
  function remember(control: Element | undefined): void {
    if (control !== own) markup = "";
    own = control;
    before = appearance();
    told = messages();
  }

  const differs = () =>
    appearance().some((part, i) => part !== before[i]) ||
    messages().some((message) => !told.includes(message));

  /** The target and time of the last press. A second press soon after it must reach nothing else, except for STOP. */
  let pressed = { target: null as Element | null, time: 0 };
  let second: Element | null = null;
  const SOON = 120;
  const listen = ({ target, detail, timeStamp }: MouseEvent) => {
    if (!(target instanceof Element) || !detail) return;
    const hit = target.closest("label") ?? target.closest(CONTROLS) ?? target;
    if (hit !== pressed.target && hit !== labelOf(hit) && !hit.closest("[data-pass]")) second = hit;
    pressed = { target: hit, time: timeStamp };
  };
  document.addEventListener("click", listen, true);

  /** Waits for this time, and until what was due by then has been drawn. */
  const pause = (time: number) =>
    new Promise((resolve) => setTimeout(() => requestAnimationFrame(() => setTimeout(resolve)), time));

  /** Waits until a dialog that has just opened takes presses: it ignores them until somebody could have read it. */
  async function read(): Promise<void> {
    while (document.querySelector(".unread")) await pause(10);
  }

  return {
    async list(): Promise<Control[]> {
      await read();
      return shown().map((element) => ({
        key: keyOf(element),
        kind: kindOf(element),
        name: nameOf(element),
        worked: element === worked,
      }));
    },

    /** Brings a control into sight and looks whether a finger would hit it. */
    async hold(key: string): Promise<Hold | Missed> {
      await read();
      // A real hand takes longer between two presses: make the app forget the last one, or this would be a second tap.
      window.dispatchEvent(new PointerEvent("pointerup", { isPrimary: true, clientX: -innerWidth }));
      const element = find(key);
      if (!element) return { reason: "isn't there any more", gone: true };
      const kind = kindOf(element);
      const target = (kind === "switch" || kind === "button" ? labelOf(element) : null) ?? element;
      target.scrollIntoView({ block: "center", behavior: "instant" });
      const { left, top, width, height } = target.getBoundingClientRect();
      const x = left + width / 2;
      const y = top + height / 2;
      const hit = document.elementFromPoint(x, y);
      if (!hit) return { reason: "can't be scrolled into sight" };
      if (!target.contains(hit)) {
        return { reason: `lies under <${hit.localName} id="${hit.id}" class="${hit.className}">` };
      }
      const others = othersOf(element);
      const rival = element.ariaPressed === "true" && others[0];
      return {
        x,
        y,
        width,
        height,
        moving: document.getAnimations().some(({ playState, effect }) => {
          const moved = effect instanceof KeyframeEffect && effect.target?.contains(target);
          return playState === "running" && moved && effect.getComputedTiming().endTime !== Infinity;
        }),
        value: isField(element) ? element.value : "",
        at: positionOf(element),
        toggles: kind === "switch" || (element.ariaPressed !== null && !others.length),
        rival: rival ? keyOf(rival) : null,
      };
    },

    /** The shown controls that a finger can't press on the whole width of its tip, and why. */
    outOfReach(): string[] {
      const faults: string[] = [];
      const front = document.querySelector("dialog:modal") ?? document.fullscreenElement;
      for (const element of document.querySelectorAll<HTMLElement>(CONTROLS)) {
        const label = labelOf(element);
        const target = label?.checkVisibility({ visibilityProperty: true }) ? label : element;
        const isShown = target.checkVisibility({ visibilityProperty: true });
        const isOnlyPicture =
          kindOf(element) === "canvas" || getComputedStyle(target).pointerEvents === "none";
        if (!isShown || isOnlyPicture || front?.contains(target) === false) continue;
        const layer = target.closest(LAYERS);
        let covers = coversOf(target);
        // The control may be farther down in its list, or under that list's foot.
        if (!covers || covers.some((cover) => layer?.contains(cover) || cover.closest(BARS))) {
          covers = inSight(target, () => coversOf(target));
        }
        if (!covers) faults.push(`${keyOf(element)} lies outside the window`);
        else if (
          covers.length &&
          !covers.some((cover) => cover.closest(LAYERS) !== layer && cover.closest(LAYERS))
        )
          faults.push(`${keyOf(element)} lies under ${keyOf(covers[0])}`);
      }
      return faults;
    },

    /** The button that closes what is in front; a card of the page itself isn't. */
    closing(): string | null {
      const button = shown().findLast((element) => {
        const { left, top, width, height } = element.getBoundingClientRect();
        const hit = document.elementFromPoint(left + width / 2, top + height / 2);
        const closes = /^(close\b(?! message)|zavrieť)/i.test(nameOf(element));
        return closes && !element.closest("main") && element.contains(hit);
      });
      return button ? keyOf(button) : null;
    },

    focus: (key: string) => find(key)?.focus({ preventScroll: true }),

    /** Whether the focus makes a difference. The last thing pressed must have been a key. */
    showsFocus(key: string): boolean {
      const element = find(key);
      element?.blur();
      const without = element && styleOf(element);
      element?.focus({ preventScroll: true });
      return !element || document.activeElement !== element || styleOf(element) !== without;
    },

    /** When a wet thumb taps there again; null when it would reach what it has pressed. */
    tapsAgain(x: number, y: number): number | null {
      second = null;
      const isThere = pressed.target?.contains(document.elementFromPoint(x, y)) ?? true;
      return isThere ? null : performance.timeOrigin + pressed.time + SOON;
    },

    secondHeard: () => second && keyOf(second),

    look(key: string): void {
      remember(find(key));
      worked = own ?? worked;
    },

    /** Waits until the page looks different; false when it doesn't within this time. */
    async changes(patience: number): Promise<boolean> {
      for (const end = performance.now() + patience; !differs(); await pause(10)) {
        if (performance.now() > end) return false;
      }
      return true;
    },

    /** Waits until the page looks the same for a moment; false when it doesn't in time. */
    async rests(moment: number, patience: number): Promise<boolean> {
      for (const end = performance.now() + patience; performance.now() < end; ) {
        remember(undefined);
        await pause(moment);
        if (!differs()) return true;
      }
      return false;
    },
  };
}
