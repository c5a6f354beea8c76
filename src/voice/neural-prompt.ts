/** The recording prompt over the whole screen: it says when to speak and when to keep quiet. */

import "./neural-prompt.css";
import { html, render } from "../base/dom";
import { openLayer } from "../base/layer";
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
      closeLayer();
      layer.remove();
    },
  };
  const cancel = () => {
    prompt.cancel = true;
    prompt.close();
  };
  prompt.set("", first);
  const closeLayer = openLayer(layer, {
    onEscape: cancel,
    focus: () => layer.querySelector("button")!.focus(),
    isModal: true,
    staysVisible: true,
  });
  return prompt;
}
