/** What the user must know of the picked files: each text once, with the files that it is true for. */

import { showMarkup } from "../app/message";
import { html, nothing } from "../base/dom";
import { texts } from "../texts";

export class Report {
  private readonly files = new Map<string, string[]>();
  private readonly lines: string[] = [];
  private refusal = false;

  constructor(private readonly several: boolean) {}

  /** An empty text is left out. */
  add({ name }: File, text: string, refusal: boolean): void {
    if (!text) return;
    this.refusal ||= refusal;
    this.files.set(text, [...(this.files.get(text) ?? []), name]);
  }

  unread({ name }: File, reason: string, left: File[]): void {
    this.refusal = true;
    this.lines.push(`${name}: ${reason}`);
    if (left.length) this.lines.push(texts.library.leftOut(left.map((file) => file.name).join(", ")));
  }

  /** Returns the function that removes the message. */
  show(): () => void {
    const told = [...this.files].map(([text, names]) =>
      this.several ? `${names.join(", ")}: ${text}` : text,
    );
    const lines = [...told, ...this.lines];
    if (!lines.length) return () => {};
    return showMarkup(html`${lines.map((line, i) => html`${i ? html`<br />` : nothing}${line}`)}`, {
      refusal: this.refusal,
    });
  }
}
