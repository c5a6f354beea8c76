/** The maps of the page behind the boat mode rest with its sonar. */

import { isBehind } from "../app/page-behind";
import { compose, drawLegend, drawMap } from "../map/operations";

export function setUpPageBehind(): void {
  for (const draw of [drawMap, compose, drawLegend]) {
    draw.around((run) => {
      if (!isBehind(draw)) run();
    });
  }
}
