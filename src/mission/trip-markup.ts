/** The dialog that sends the boat to a point. */

import "./trip.css";
import { options } from "../base/controls";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

export const tripDialog = () => {
  const words = texts.mission.trip;
  const { boat, mission } = texts.panel;
  const release = (id: string, text: string) => html`
    <label id="${id}Label" class="switch"><span id="${id}Txt">${text}</span><input id=${id} type="checkbox" /></label>
  `;
  return html`
    <div id="apGo" class="pnlbox" role="dialog" aria-label=${words.title} tabindex="-1" hidden>
      <h2>
        ${icon("navigation")} <span>${words.title}</span>
        <button id="goX" class="icon-only" type="button" title=${texts.app.dialogs.close} aria-label=${texts.app.dialogs.close}>${icon("x")}</button>
      </h2>
      <p id="goInfo"></p>
      <fieldset>
        <legend>${words.atTarget} <small>${words.inThisOrder}</small></legend>
        ${release("goL", boat.leftHopper)} ${release("goR", boat.rightHopper)} ${release("goH", texts.boat.releaseHooks)}
      </fieldset>
      <fieldset>
        <legend>${texts.mission.afterwards}</legend>
        <div class="seg">
          <label><input type="radio" name="goEnd" value="hold" checked />${icon("anchor")} ${words.stay}</label>
          <label><input type="radio" name="goEnd" value="home" />${icon("house")} ${words.goHome}</label>
        </div>
        <label id="goBackRow" class="shrow" hidden>
          <span>${words.goHome}</span>
          <select id="goBack">${options(Object.entries(mission.waysBack), "classic")}</select>
        </label>
      </fieldset>
      <p id="goMsg" role="alert" hidden></p>
      <div class="pnlbt">
        <button id="goSend" class="pri" type="button">${icon("navigation")} ${words.sendHere}</button>
        <button id="goCancel" type="button">${texts.app.dialogs.cancel}</button>
      </div>
    </div>
  `;
};
