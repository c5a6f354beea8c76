/** Which sounds the boat's events have. */

import { selectRow } from "../base/controls";
import { byId, html } from "../base/dom";
import { writeText } from "../base/store";
import { soundKeys } from "../boat/sounds";
import { type BeepEvent, QLMBeep } from "../boat/tones";
import { addDrawerGroup, addDrawerItem, menuOpened } from "../map/drawer";
import { texts } from "../texts";

/**
 * Gives each of two boat events a row in the drawer where its sound is chosen. A choice is stored
 * under the event's own key and then passed to QLMBeep.tone. The select gets its current value
 * from QLMBeep.pick whenever the menu opens, so it isn't preset here.
 */
export function setUpSounds(): void {
  const group = addDrawerGroup({ key: "volume-2", title: texts.settings.soundsTitle, order: 80 });
  const choices = soundKeys.map((key) => [key, texts.settings.sounds[key]] as const);
  const events: BeepEvent[] = ["drop", "home"];
  events.forEach((event, order) => {
    const id = `snd-${event}`;
    const row = html`<div class="shcol">${selectRow(id, texts.settings.soundOf[event], choices)}</div>`;
    addDrawerItem({ group, order, content: row });
    // The select can be looked up only now, after addDrawerItem has taken the row.
    const select = byId<HTMLSelectElement>(id);
    const key = `qlm-snd-${event}`;
    select.addEventListener("change", () => {
      writeText(key, select.value);
      QLMBeep.tone(select.value);
    });
    menuOpened.also(() => {
      select.value = QLMBeep.pick(event);
    });
  });
}
