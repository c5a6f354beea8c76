/** The message line under the header: what the user must know now, until a room takes it back. */

import { byId, render, type TemplateResult } from "../base/dom";

/**
 * Only the map can be full screen, and the line lies outside it: a refusal ends the full screen, so that it is seen.
 * News that can wait leaves it alone.
 */
interface MessageOptions {
  refusal?: boolean;
}

export const showMessage = (text: string, options?: MessageOptions) => show(text, options);

/** For markup that the app itself made; everything that comes from outside goes into it as text. */
export const showMarkup = (markup: TemplateResult, options?: MessageOptions) => show(markup, options);

export function hideMessage(): void {
  const line = byId("err");
  line.hidden = true;
  render("", line);
}

function show(content: string | TemplateResult, options: MessageOptions = {}): void {
  if (options.refusal && document.fullscreenElement) void document.exitFullscreen();
  const line = byId("err");
  render(content, line);
  line.hidden = false;
}
