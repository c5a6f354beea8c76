/** How a section of the legal texts is written down, and how it reads on the page. */

import { legalSite, operatorContact } from "../app/settings";
import { html, type TemplateResult } from "../base/dom";
import type { LegalSection } from "../texts/index";

/** The operator's contact and web pages are settings of the build. */
const operator: Record<string, string> = {
  contact: operatorContact(),
  site: legalSite(),
};

export const sectionsMarkup = (sections: LegalSection[]): TemplateResult[] =>
  sections.map(
    ([title, ...parts]) => html`
      <h4>${title}</h4>
      ${parts.map((part) =>
        typeof part === "string"
          ? html`<p>${rich(part)}</p>`
          : html`<ul>${part.map((item) => html`<li>${rich(item)}</li>`)}</ul>`,
      )}
    `,
  );

const rich = (text: string) =>
  text
    .replace(/\{(\w+)\}/g, (_, name: string) => operator[name] ?? "")
    .split("**")
    .map((run, i) => (i % 2 ? html`<b>${run}</b>` : run));
