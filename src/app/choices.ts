/**
 * The browser's own list of choices covers the whole screen of a tablet, and no press reaches the page while it is open.
 * Where STOP must be in reach, a question offers the choices instead.
 */

import { boatNeedsPage, QDlg } from "./dialogs";

export function setUpChoices(): void {
  const openByPress = (event: MouseEvent) => {
    if (event.button === 0) open(event);
  };
  const openByKey = (event: KeyboardEvent) => {
    if (["Enter", " ", "F4"].includes(event.key)) open(event);
  };
  window.addEventListener("mousedown", openByPress, true);
  window.addEventListener("keydown", openByKey, true);
}

function open(event: Event): void {
  const { target } = event;
  if (!(target instanceof HTMLSelectElement) || target.disabled || !boatNeedsPage()) return;
  event.preventDefault();
  void choose(target);
}

async function choose(select: HTMLSelectElement): Promise<void> {
  const choices = [...select.options].map(({ value, text }) => [value, text] as const);
  const answer = await QDlg.ask({ title: nameOf(select), input: select.value, choices });
  if (answer === null || answer === select.value) return;
  select.value = String(answer);
  for (const type of ["input", "change"]) select.dispatchEvent(new Event(type, { bubbles: true }));
}

function nameOf(select: HTMLSelectElement): string {
  const label = select.labels[0]?.cloneNode(true) as Element | undefined;
  label?.querySelector("select")?.remove();
  return select.ariaLabel ?? label?.textContent?.trim() ?? "";
}
