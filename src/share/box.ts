/** The drawer's box "Share map". */

import { selectRow, switchRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { icon } from "../base/icons";
import { writeFlag, writeText } from "../base/store";
import { addDrawerItem, menuOpen, menuOpened } from "../map/drawer";
import { texts } from "../texts";
import { QLMExport } from "./exports";
import { cont, fmt, nums, type PictureFormat, stored, title } from "./settings";

/**
 * This limits typing alone: a value that `showStored` sets from code isn't cut to it.
 */
const LONGEST_TITLE = 40;

export function setUpShareBox(): void {
  const words = texts.share.box;
  const { png, video, pdfOut } = QLMExport;
  const formats = Object.entries(words.formats) as [PictureFormat, string][];
  // The drawer closes before the work starts, and the promise can be dropped because `run` reports
  // failures itself.
  const start = (work: () => Promise<unknown>) => () => {
    menuOpen(false);
    void QLMExport.run(work);
  };
  // Saves at each keystroke, so the title is stored before a button below starts an export.
  const keep = ({ currentTarget }: Event) =>
    writeText(stored.title, (currentTarget as HTMLInputElement).value);
  const item = addDrawerItem({
    group: "smartphone",
    order: 12,
    content: html`
      <b>${words.heading}</b>
      <label class="shcol">
        <span>${words.title}</span>
        <input
          id="shTitle"
          type="text"
          maxlength=${LONGEST_TITLE}
          placeholder=${words.example}
          @input=${keep}
        />
      </label>
      ${selectRow("shFmt", words.shape, formats)}
      ${switchRow("shCont", words.contours)} ${switchRow("shNum", words.numbers)}
      <button id="shPng" class="kmzbtn" type="button" @click=${start(png)}>${icon("image")} ${words.picture}</button>
      <button id="shVid" class="kmzbtn" type="button" @click=${start(() => video())}>${icon("video")} ${words.film}</button>
      <button id="shPdf" class="kmzbtn" type="button" @click=${start(pdfOut)}>${icon("file-text")} ${words.print}</button>
      <p id="shHint" class="hint">${words.hint}</p>
    `,
  });
  // `setBoxDisabled` in the exports finds the buttons through this id; under another one they
  // would stay clickable during an export.
  item.id = "qexp";
  // Change events bubble, so one listener serves the three controls. The title field sends them
  // too, but matches no id here because `keep` has stored it already.
  item.addEventListener("change", ({ target }) => {
    const { id, value, checked } = target as HTMLInputElement;
    if (id === "shFmt") writeText(stored.fmt, value);
    if (id === "shCont") writeFlag(stored.cont, checked);
    if (id === "shNum") writeFlag(stored.nums, checked);
  });
  // The drawer may open long after this setup, so the stored values are read now and again at each
  // opening.
  showStored();
  menuOpened.also(showStored);
}

function showStored(): void {
  byId<HTMLInputElement>("shTitle").value = title();
  byId<HTMLSelectElement>("shFmt").value = fmt();
  byId<HTMLInputElement>("shCont").checked = cont();
  byId<HTMLInputElement>("shNum").checked = nums();
}
