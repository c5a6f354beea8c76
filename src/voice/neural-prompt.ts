/** The recording prompt over the whole screen: it says when to speak and when to keep quiet. */

import "./neural-prompt.css";
import { keepVisible } from "../app/dialogs";
import { html, render } from "../base/dom";
import { keepFocusInside } from "../base/focus";
import { takeKeys } from "../base/keys";
import { texts } from "../texts";

interface Prompt {
  cancel: boolean;
  /** `hot`: sound is being recorded, so the user speaks, or keeps quiet. */
  set(title: string, message: string, hot?: boolean): void;
  close(): void;
}

export function openPrompt(first: string): Prompt {
  const layer = document.createElement("div");
  layer.className = "vnov";
  layer.setAttribute("role", "dialog");
  layer.setAttribute("aria-modal", "true");
  layer.setAttribute("aria-label", first);
  const unhost = keepVisible(layer);
  const releaseKeys = takeKeys((event) => {
    if (event.key === "Escape") cancel();
    else keepFocusInside(layer, event);
  });
  const prompt: Prompt = {
    cancel: false,
    set: (title, message, hot = false) =>
      render(
        html`
          <div class="vnbox">
            <h2>${title}</h2>
            <p class=${hot ? "hot" : ""} role="status">${message}</p>
            <button type="button" @click=${cancel}>${texts.app.dialogs.cancel}</button>
          </div>
        `,
        layer,
      ),
    close() {
      if (!layer.isConnected) return;
      releaseKeys();
      unhost();
      layer.remove();
    },
  };
  const cancel = () => {
    prompt.cancel = true;
    prompt.close();
  };
  prompt.set("", first);
  layer.querySelector("button")!.focus();
  return prompt;
}
