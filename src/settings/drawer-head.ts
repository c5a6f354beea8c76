/** The head of the menu: the autopilot and the news side by side, and the guides in a group of their own. */

import { byId, query } from "../base/dom";
import { addDrawerGroup } from "../map/drawer";
import { texts } from "../texts";

/** Call it once all of these buttons exist. */
export function arrangeDrawerHead(): void {
  const autopilot = byId("autoBtn");
  const news = query("#newsBtn");
  if (news) {
    const row = document.createElement("div");
    row.className = "drw-top";
    autopilot.before(row);
    row.append(autopilot, news);
  }
  const group = addDrawerGroup({ key: "book-open", title: texts.settings.guides, order: 20 });
  group.querySelector(".opts")!.append(query(".drw-help")!);
}
