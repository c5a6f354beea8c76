/** Which of the maker's boats it is: a Doroz has one hopper, the others have two. */

import { query, setText } from "../base/dom";
import { readText, writeText } from "../base/store";
import { texts } from "../texts";
import { Auto, type Release } from "./auto";

const TYPE = "qlm-boat-type";

export function setUpBoatType(): void {
  const stored = readText(TYPE);
  Auto.boatType = stored === "vuzod" || stored === "doroz" ? stored : "auto";
  document.addEventListener("click", chooseType);
  showBoatType();
}

export const isDoroz = () => Auto.boatType === "doroz" || (Auto.boatType === "auto" && Auto.boatIsDoroz);

/** The words for what is released. A Doroz empties its one hopper by the command that releases the hooks on other boats. */
export const releaseWords = <Words>(release: Release, words: Record<Release | "hopper", Words>): Words =>
  words[release === "H" && isDoroz() ? "hopper" : release];

/** Shows the buttons for the boat's hoppers. The one hopper of a Doroz takes the button of the hooks. */
export function showBoatType(): void {
  const doroz = isDoroz();
  const ofTwoHoppers = "#hopBtnL, #hopBtnR, #goLLabel, #goRLabel";
  for (const element of document.querySelectorAll<HTMLElement>(ofTwoHoppers)) element.hidden = doroz;
  for (const selector of ["#hopBtnHTxt", "#goHTxt"]) {
    setText(query(selector), doroz ? texts.boat.hopper : texts.boat.releaseHooks);
  }
  if (doroz) for (const box of document.querySelectorAll<HTMLInputElement>("#goL, #goR")) box.checked = false;
  for (const button of document.querySelectorAll<HTMLElement>("[data-bt]")) {
    const chosen = button.dataset.bt === Auto.boatType;
    button.classList.toggle("on", chosen);
    button.setAttribute("aria-pressed", String(chosen));
  }
}

/** Listens on the whole page: the types are offered in two panels. */
function chooseType(event: MouseEvent): void {
  const button = event.target instanceof Element ? event.target.closest<HTMLElement>("[data-bt]") : null;
  if (!button) return;
  const type = button.dataset.bt;
  Auto.boatType = type === "vuzod" || type === "doroz" ? type : "auto";
  writeText(TYPE, Auto.boatType);
  showBoatType();
}
