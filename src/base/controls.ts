/** Markup of the controls that all folders share. */

import "./controls.css";
import { html, nothing, type TemplateResult } from "./dom";

/** An on/off row; the whole row takes the tap. */
export const switchRow = (id: string, label: string, on = false, tip = "") => html`
  <label class="switch" title=${tip}><span>${label}</span><input type="checkbox" id=${id} ?checked=${on} /></label>
`;

/** Value and text of each choice. */
export type Choices = readonly (readonly [string | number, string])[];

export const options = (choices: Choices, chosen?: string | number): TemplateResult[] =>
  choices.map(([value, text]) => html`<option value=${value} ?selected=${value === chosen}>${text}</option>`);

export const selectRow = (id: string, label: string, choices: Choices, chosen?: string | number) => html`
  <label class="shrow"><span>${label}</span><select id=${id}>${options(choices, chosen)}</select></label>
`;

export interface Range {
  min: number;
  max: number;
  step: number;
  value: number;
  /** Formats the figure beside the slider; without it the plain number is shown. */
  show?: (value: number) => string;
  /** Id of the figure. */
  figure?: string;
}

/** A slider with its figure, which follows the thumb. The caller handles the value itself. */
export const sliderRow = (id: string, label: string, range: Range) => {
  const show = range.show ?? String;
  const follow = (event: Event) => {
    const slider = event.currentTarget as HTMLInputElement;
    slider.previousElementSibling!.textContent = show(slider.valueAsNumber);
  };
  return html`
    <label class="slider" for=${id}>
      <span>${label}</span><output id=${range.figure ?? nothing} .textContent=${show(range.value)}></output>
      <input type="range" id=${id} min=${range.min} max=${range.max} step=${range.step} value=${range.value} @input=${follow} />
    </label>
  `;
};
