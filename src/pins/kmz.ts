/** The current map mode as a coloured picture over the globe, with the pins. */

import { withPart } from "../app/parts";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { addFeature } from "../map/features";
import { texts } from "../texts";

export function setUpKmz(): void {
  const save = () =>
    withPart(
      () => import("./kmz-file"),
      ({ exportKmz }) => exportKmz(),
    );
  const button = html`
    <button id="kmzBtn" class="kmzbtn" type="button" @click=${save}>${icon("download")} ${texts.pins.downloadKmz}</button>
  `;
  addFeature({ id: "xKmz", group: "download", order: 40, control: button, shows: "kmzBtn" });
}
